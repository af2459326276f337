#pragma once

namespace mirrowen {

class ServiceManager;

// Registers the providers of this room. Whose services are to be preferred to theirs is registered before.
void registerProviders(ServiceManager& manager);

}  // namespace mirrowen
