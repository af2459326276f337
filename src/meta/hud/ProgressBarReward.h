#pragma once

#include <array>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "engine/Component.h"

namespace mirrowen {

// A bar with its count: "3/10". What goes beyond the target is not counted.
class CountedProgressBar final : public Component {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_progressBarFill;
  Weak<Label> m_progressBarText;

  // Full when there is nothing to reach. Another text may stand in place of the count.
  void SetProgress(float target, float progress, const std::string* customText = nullptr);
};

// A prize on the way along a progress bar, as large as it is important.
class ProgressBarReward final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_label;
  Weak<Animator> m_animator;
  Weak<SceneObject> m_tier1, m_tier2, m_tier3;

  // The goal is written on it, unless there is another text.
  void Initialize(CollectionGoalImportance tier, bool reached, float goal, const std::string& customLabel);
  void UpdateTick(bool reached);
  // A tap.
  void OnClicked();

  float goalScore() const { return m_goalScore; }

 private:
  float m_goalScore = -1;
};

}  // namespace mirrowen
