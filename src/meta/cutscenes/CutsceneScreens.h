#pragma once

#include "engine/Tween.h"
#include "ui/framework/AnimatedLayerElement.h"
#include "ui/framework/MoravelBackButtonController.h"

namespace mirrowen {

class CutsceneRunner;
class GoalIntroProgressionNode;

// Lets the player skip a cutscene, with two taps, or with the back key: the first only asks.
class CutsceneOverlay final : public AnimatedLayerElement, public IBackButtonClosable {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_buttonRoot, m_prompt, m_confirm;

  void SetRunner(CutsceneRunner& runner);
  void SetSkipEnabled(bool enabled);
  void OnClickSkip();
  // By the back key. The overlay itself goes with BaseLayerElement::Close().
  void Close() override { OnClickSkip(); }

 private:
  enum class SkipState { Disabled, Prompt, Confirm };
  void setState(SkipState state);

  Weak<CutsceneRunner> m_runner;
  SkipState m_skipState = SkipState::Disabled;
};

// Covers the screen in black, and lets it see again.
class CutsceneFade final : public BaseLayerElement {
 public:
  static const ComponentType Type;

  Weak<CanvasGroup> m_fadeGroup;

  float alpha() const;
  void SetAlpha(float alpha);
  void FadeOut(float seconds) { fade(1, m_fadeTime = seconds); }
  void FadeIn(float seconds) { fade(0, m_fadeTime = seconds); }

 protected:
  void DoHide() override;

 private:
  Ref<Tween> fade(float alpha, float seconds);

  float m_fadeTime = 1;  // of the last fade, in seconds
  Ref<Tween> m_tween;
};

// Turns one day of the story over into the next.
class CutsceneEndOfDayScreen final : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Weak<Label> m_labelPreviousDay, m_labelNextDay;
  // How long it is seen.
  float m_seconds = 1.2f;

  void Setup(const GoalIntroProgressionNode& intro);

 protected:
  void DoShow() override;
  void update() override;

 private:
  float m_timer = 0;
};

}  // namespace mirrowen
