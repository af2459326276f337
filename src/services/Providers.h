#pragma once

#include <filesystem>

namespace mirrowen {

class ServiceManager;

// Registers the providers of this room. Whose services are to be preferred to theirs is registered before.
// `backendFile` is for installs that share a backend; each has its own without it.
void registerProviders(ServiceManager& manager, const std::filesystem::path& backendFile = {});

}  // namespace mirrowen
