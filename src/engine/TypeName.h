#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// The name as the source writes it, with its namespace.
std::string typeName(const std::type_info& type);
// Without that.
std::string className(const std::type_info& type);
// The readable form of a linker's symbol; any other text stays as it is.
std::string demangled(const char* symbol);

}  // namespace engine
