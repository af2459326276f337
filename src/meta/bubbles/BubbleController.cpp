/*
 * Runs a bubble that points at its owner. A click raises onClick and, where an answer text is set,
 * bounces the button and shows that text as a banner. The button is listened to from DoShow until
 * DoHide.
 */
#include "meta/bubbles/BubbleController.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "content/CMSService.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/hud/ScreenBannerController.h"
#include "ui/localisation/Loc.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(BubbleController, AnimatedLayerElement, (m_button, m_farScale, m_answer, m_tips), (Bounce))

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
  // Clears first, so that showing twice without hiding doesn't make one click count twice.
  stopListening();
  if (!m_button) return;
  m_button->clicked.add(*this, [this] { OnButtonClicked(); });
}

void BubbleController::DoHide() {
  // Brings the button back to its resting scale, so the bubble isn't hidden in the middle of a
  // punch.
  if (m_bounceTween) m_bounceTween->complete();
  AnimatedLayerElement::DoHide();
  stopListening();
}

void BubbleController::OnButtonClicked() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayButtonClick();
  onClick.raise(*this);
  auto* banners = Injection::Get<ScreenBannerController>();
  if (m_answer.m_id.empty() || !banners) return;
  Bounce();
  banners->ShowMessage(object(), Loc::GetTranslatedText(m_answer));
}

void BubbleController::PointAtOwner() {
  const RectTransform& rect = needRect(object());
  const float aside = (m_ownerPlace.x - rect.m_anchoredPosition.x) / object().place.scale.x;
  // Along the lower edge as far as it is straight, and leaning from there.
  const float end = (rect.m_sizeDelta.x - rect.m_sizeDelta.y) / 2, along = std::clamp(aside, -end, end);
  // With a bubble of 200 by 100, end and down are both 50. An owner 80 aside gives along 50 and
  // lean 30: the tip turns by about 31 degrees and is stretched to about 1.17, which makes up for
  // the height lost by leaning.
  const float lean = aside - along, down = rect.m_sizeDelta.y / 2;
  for (const auto& tip : m_tips) {
    if (!tip) continue;
    needRect(*tip).m_anchoredPosition.x = along;
    tip->place.rotation = turnedBy(std::atan2(lean, down) * 180 / std::numbers::pi_v<float>);
    tip->place.scale.y = std::hypot(lean, down) / down;
  }
}

void BubbleController::Bounce() {
  if (!m_button) return;
  // A new punch must start from the resting scale, or quick clicks would add up.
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
