/*
 * Fills the label's text on creation and again at each onLocChanged; until Loc is available, the
 * label keeps what it has.
 */
#include "ui/localisation/LocTextField.h"

#include "engine/canvas/Label.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(LocTextField, Component, (m_locText))

void LocTextField::onCreated() {
  Loc::onLocChanged.add(*this, [this] { UpdateText(); });
  UpdateText();
}

void LocTextField::UpdateText() {
  Label* label = object().find<Label>();
  if (label && Loc::isAvailable()) Loc::ApplyTranslation(*label, m_locText);
}

}  // namespace mirrowen
