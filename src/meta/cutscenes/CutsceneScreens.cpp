/*
 * Holds the behaviour of three screen layers: the skip button, the black fade and the screen
 * between two days. The overlay is a small state machine whose confirmed tap calls Skip() on its
 * runner. The fade keeps one tween at a time and remembers the length of its last fade for when it
 * hides. The day screen is filled by Setup() and closes itself when its timer runs out.
 */
#include "meta/cutscenes/CutsceneScreens.h"

#include "content/CMSService.h"
#include "content/data/settings/CutsceneSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/story/StoryProgressionNodes.h"

namespace mirrowen {

COMPONENT_TYPE(CutsceneOverlay, AnimatedLayerElement, (m_buttonRoot, m_prompt, m_confirm), (OnClickSkip))
COMPONENT_TYPE(CutsceneFade, BaseLayerElement, (m_fadeGroup))
COMPONENT_TYPE(CutsceneEndOfDayScreen, AnimatedLayerElement, (m_labelPreviousDay, m_labelNextDay, m_seconds))

void CutsceneOverlay::SetRunner(CutsceneRunner& runner) {
  m_runner = &runner;
  setState(SkipState::Prompt);
}

void CutsceneOverlay::setState(SkipState state) {
  m_skipState = state;
  setActive(m_buttonRoot, state != SkipState::Disabled);
  setActive(m_prompt, state == SkipState::Prompt);
  setActive(m_confirm, state == SkipState::Confirm);
}

void CutsceneOverlay::SetSkipEnabled(bool enabled) {
  if (!enabled) {
    // Enabling changes only a Disabled overlay, so a question already shown in Confirm isn't taken
    // back.
    setState(SkipState::Disabled);
  } else if (m_skipState == SkipState::Disabled) {
    setState(SkipState::Prompt);
  }
}

void CutsceneOverlay::OnClickSkip() {
  if (m_skipState == SkipState::Prompt) return setState(SkipState::Confirm);
  if (m_skipState != SkipState::Confirm) return;
  // Goes back to Prompt before the skip, because the cutscene may go on from a later step with the
  // same overlay.
  setState(SkipState::Prompt);
  if (m_runner) m_runner->Skip();
}

float CutsceneFade::alpha() const { return m_fadeGroup ? m_fadeGroup->m_alpha : 0; }

void CutsceneFade::SetAlpha(float alpha) {
  if (m_tween) m_tween->kill();
  if (m_fadeGroup) m_fadeGroup->m_alpha = alpha;
}

Ref<Tween> CutsceneFade::fade(float alpha, float seconds) {
  // The old tween is killed so that two don't write the alpha at once. The new one starts from the
  // present alpha, which avoids a jump.
  if (m_tween) m_tween->kill();
  m_tween = tweenValue(world(), *this, this->alpha(), alpha, seconds, [this](float now) {
    if (m_fadeGroup) m_fadeGroup->m_alpha = now;
  });
  m_tween->ease(Ease::Linear);
  return m_tween;
}

// What is still dark becomes clear first.
void CutsceneFade::DoHide() {
  // After a fade of 2 seconds, an alpha of 0.5 takes 1 second to clear. At 0 there is nothing to
  // wait for, and hiding completes at once.
  const float left = m_fadeTime * alpha();
  if (left <= 0) return CompleteHide();
  fade(0, left)->ended.add(*this, [this] { CompleteHide(); });
}

void CutsceneEndOfDayScreen::Setup(const GoalIntroProgressionNode& intro) {
  const int32_t day = intro.parent() ? intro.parent()->gameDay() : intro.gameDay();
  const std::string text = CMS::settings()->m_cutsceneSettings->m_dayStartDayLabel.GetKeyText();
  const auto name = [&text](int32_t number) {
    // The 3 is the length of "{0}": "Day {0}" with 4 gives "Day 4". A text without it stays as it
    // is.
    const size_t gap = text.find("{0}");
    return gap == text.npos ? text : std::string(text).replace(gap, 3, std::to_string(number));
  };
  if (m_labelPreviousDay) {
    m_labelPreviousDay->m_text = name(day - 1);
    // Day 1 has no day before it, so that label is hidden.
    m_labelPreviousDay->object().setActive(day > 1);
  }
  if (m_labelNextDay) m_labelNextDay->m_text = name(day);
}

void CutsceneEndOfDayScreen::DoShow() {
  m_timer = m_seconds;
  constexpr float sunrise = 1.3f;
  Audio::current().play("lantern-lit");
  Audio::current().play("gull", 1, 1, sunrise);
  AnimatedLayerElement::DoShow();
}

void CutsceneEndOfDayScreen::update() {
  if (!isShown()) return;
  m_timer -= float(world().time.delta);
  if (m_timer <= 0) Close();
}

}  // namespace mirrowen
