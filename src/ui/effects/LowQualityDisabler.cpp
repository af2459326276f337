#include "ui/effects/LowQualityDisabler.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "state/QualitySettings.h"

namespace mirrowen {

COMPONENT_TYPE(LowQualityDisabler, Component, (m_disableSelf, m_objectsToDisable))

void LowQualityDisabler::onEnabled() {
  const auto* quality = Injection::Get<QualitySettings>();  // a page that is shown alone has none
  if (!quality || quality->decoration.value() != 0) return;
  for (const Weak<SceneObject>& decoration : m_objectsToDisable) {
    if (decoration) decoration->setActive(false);
  }
  if (m_disableSelf) object().setActive(false);
}

}  // namespace mirrowen
