#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/localisation/EngineLocTextReference.h"

namespace mirrowen {

enum class CelebrationType : int32_t { Default = 0, Booster = 1 };

// A few large words about something good that has just happened. It is over when its animator leaves the
// state marked "celebration".
class CelebrationElement final : public BaseLayerElement, public AnimatorListener {
 public:
  static const ComponentType Type;

  std::vector<Weak<Label>> m_titleFields;

  void Show(const std::string& title);

  void animatorEntered(const AnimatorState&) override {}
  void animatorLeft(const AnimatorState& state) override;

 private:
  using BaseLayerElement::Show;
};

// Celebrates over the board. Several celebrations may go on at once, each with words of its own.
class CelebrationController final : public BaseLayerElement {
 public:
  static const ComponentType Type;

  TemplateOf<CelebrationElement> m_defaultCelebration, m_boosterCelebration;

  void ShowCelebration(CelebrationType type, const std::string& title);
};

// Celebrates at a moment of a board's sequence.
class CelebrationClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  CelebrationType m_type = CelebrationType::Default;
  EngineLocTextReference m_locTitle;

 protected:
  void clipStarted() override;
};

}  // namespace mirrowen
