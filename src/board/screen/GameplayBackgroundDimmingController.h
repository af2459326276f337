#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Darkens the board for a moment that matters more. How dark a level is, and how it comes, is up to the
// animators: they know "DimEnabled" and "DimLevel".
class GameplayBackgroundDimmingController final : public Component {
 public:
  static const ComponentType Type;

  std::vector<Weak<Animator>> m_animators;

  bool dimEnabled() const { return m_dimLevel > 0; }
  // 0 is daylight.
  void SetLevel(int32_t dimLevel);
  void SetEnabled(bool enabled) { SetLevel(enabled ? 1 : 0); }

 private:
  int32_t m_dimLevel = 0;
};

// For as long as the clip lasts, in a board's sequence.
class DimBackgroundClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  int32_t m_level = 1;

 protected:
  void clipStarted() override;
  void clipEnded() override;
};

}  // namespace mirrowen
