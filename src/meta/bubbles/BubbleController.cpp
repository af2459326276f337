#include "meta/bubbles/BubbleController.h"

#include "content/CMSService.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/map/MapCamera.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(BubbleController, AnimatedLayerElement, (m_button, m_farScale, m_answer), (Bounce))

void BubbleController::SetBubbleOwner(IBubbleOwner& owner, const BubbleDefinition& definition) {
  m_owner = &owner;
  m_definition = &definition;
}

void BubbleController::DoPlace() {
  AnimatedLayerElement::DoPlace();
  if (!m_button) m_button = object().findBelow<Button>(Inactive::Include);
}

void BubbleController::DoShow() {
  AnimatedLayerElement::DoShow();
  stopListening();
  if (!m_button) return;
  m_button->clicked.add(*this, [this] { OnButtonClicked(); });
}

void BubbleController::DoHide() {
  if (m_bounceTween) m_bounceTween->complete();
  AnimatedLayerElement::DoHide();
  stopListening();
}

void BubbleController::OnButtonClicked() {
  onClick.raise(*this);
  auto* banners = Injection::Get<ScreenBannerController>();
  if (m_answer.m_id.empty() || !banners) return;
  Bounce();
  banners->ShowMessage(object(), Loc::GetTranslatedText(m_answer));
}

void BubbleController::dragBegin(const Pointer& pointer) {
  Injection::Need<MapCamera>().pointerDown(pointer);
}
void BubbleController::drag(const Pointer& pointer) { Injection::Need<MapCamera>().drag(pointer); }
void BubbleController::dragEnd(const Pointer& pointer) { Injection::Need<MapCamera>().pointerUp(pointer); }
void BubbleController::wheelTurned(Vector2 position, Vector2 turns) {
  Injection::Need<MapCamera>().wheelTurned(position, turns);
}

void BubbleController::Bounce() {
  if (!m_button) return;
  if (m_bounceTween) m_bounceTween->complete();
  const BubbleSettings& settings = *CMS::settings()->m_metaBubbleSettings;
  const float size = settings.m_bounceSize;
  m_bounceTween = tweenPunchScale(m_button->object(),
                                  {size, size, 0},
                                  settings.m_bounceDuration,
                                  int(settings.m_bounceVibratio),
                                  settings.m_bounceElasticity);
}

}  // namespace mirrowen
