/*
 * Shows short-lived celebration titles over the board. A CelebrationClip finds the controller
 * below the current gameplay screen and passes it a type and a translated title. The controller
 * makes a new element for each call, which hides itself when its animator leaves the marked state
 * and is destroyed once hidden.
 */
#include "board/hud/CelebrationController.h"

#include "board/screen/GameplayScreenController.h"
#include "engine/EnumNames.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(CelebrationElement, BaseLayerElement, (m_titleFields))
COMPONENT_TYPE(CelebrationController, BaseLayerElement, (m_defaultCelebration, m_boosterCelebration))
COMPONENT_TYPE(CelebrationClip, TimelineClip, (m_type, m_locTitle))

void CelebrationElement::Show(const std::string& title) {
  // All the labels get the same words, before the element appears.
  for (const Weak<Label>& label : m_titleFields) {
    if (label) label->m_text = title;
  }
  Show();
}

void CelebrationElement::animatorLeft(const AnimatorState& state) {
  if (state.m_mark == "celebration") Hide();
}

void CelebrationController::ShowCelebration(CelebrationType type, const std::string& title) {
  // Any type but Booster gets the default look.
  const auto& look = type == CelebrationType::Booster ? m_boosterCelebration : m_defaultCelebration;
  if (!look) {
    return Log::Error("No celebration template for CelebrationType=" +
                      std::string(enumName<CelebrationType>(int32_t(type))));
  }
  CelebrationElement* celebration = look.instantiate(object());
  celebration->Place(this);
  // Destroying waits for onHidden, so the element can finish hiding first.
  celebration->onHidden.add(*this, [celebration](IUiShowHide&) { celebration->object().destroy(); });
  celebration->Show(title);
}

void CelebrationClip::clipStarted() {
  const GameplayScreenController* screen = GameplayScreenController::Current();
  auto* controller = screen ? screen->object().findBelow<CelebrationController>() : nullptr;
  // Without a screen or a controller the clip passes silently.
  if (controller) controller->ShowCelebration(m_type, Loc::GetTranslatedText(m_locTitle));
}

}  // namespace mirrowen
