/*
 * Gathers the addresses of the localisation component types in a static array, so that the
 * returned span stays valid after the call.
 */
#include "ui/localisation/ComponentTypes.h"

#include "ui/localisation/LocTextField.h"
#include "ui/localisation/LocTextFieldDynamic.h"
#include "ui/localisation/TemplateLocalization.h"

namespace mirrowen {

std::span<const ComponentType* const> localisationTypes() {
  static constexpr const ComponentType* types[] = {
      &LocTextField::Type, &LocTextFieldDynamic::Type, &TemplateLocalization::Type};
  return types;
}

}  // namespace mirrowen
