/*
 * Makes type names readable through the C++ ABI's demangler.
 */
#include "engine/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>

namespace engine {

std::string typeName(const std::type_info& type) { return demangled(type.name()); }

std::string className(const std::type_info& type) {
  const std::string name = typeName(type);
  // Without a colon, npos + 1 is 0 and the whole name stays.
  return name.substr(name.rfind(':') + 1);
}

std::string demangled(const char* symbol) {
  int status = 0;
  char* name = abi::__cxa_demangle(symbol, nullptr, nullptr, &status);
  std::string text = status == 0 ? name : symbol;
  // The demangler allocates the name with malloc; on failure it is null, which `free` accepts.
  std::free(name);
  return text;
}

}  // namespace engine
