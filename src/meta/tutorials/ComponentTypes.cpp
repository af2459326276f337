#include "meta/tutorials/ComponentTypes.h"

#include "meta/tutorials/TutorialConfigurable.h"

namespace mirrowen {

std::span<const ComponentType* const> tutorialTypes() {
  static constexpr const ComponentType* types[] = {&TutorialConfigurable::Type};
  return types;
}

}  // namespace mirrowen
