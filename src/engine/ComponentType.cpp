/*
 * Keeps the registry of component types by name, and looks up fields and methods along the chain
 * of base types.
 */
#include "engine/ComponentType.h"

namespace engine {

std::unordered_map<std::string_view, const ComponentType*>& componentTypes() {
  // Created on first use, so types can register during static initialisation in whatever order
  // their files come.
  static std::unordered_map<std::string_view, const ComponentType*> types;
  return types;
}

// False for a name already taken; the earlier type stays.
bool makeKnown(const ComponentType& type) { return componentTypes().emplace(type.name, &type).second; }

const ComponentField* ComponentType::field(std::string_view name) const {
  // The type's own fields come before those of its bases.
  for (const ComponentType* type = this; type; type = type->base) {
    for (const ComponentField& field : type->fields) {
      if (field.name == name) return &field;
    }
  }
  return nullptr;
}

const ComponentMethod* ComponentType::method(std::string_view name) const {
  for (const ComponentType* type = this; type; type = type->base) {
    for (const ComponentMethod& method : type->methods) {
      if (method.name == name) return &method;
    }
  }
  return nullptr;
}

}  // namespace engine
