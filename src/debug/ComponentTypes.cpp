#include "debug/ComponentTypes.h"

#ifndef NDEBUG
#include "debug/BackendTestPopup.h"
#endif

namespace mirrowen {

std::span<const engine::ComponentType* const> debugTypes() {
#ifdef NDEBUG
  return {};
#else
  static constexpr const engine::ComponentType* types[] = {&BackendTestPopup::Type};
  return types;
#endif
}

}  // namespace mirrowen
