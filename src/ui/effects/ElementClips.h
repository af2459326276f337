#pragma once

#include "engine/Math.h"
#include "engine/Random.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Shows the layer element on its target.
class ShowElementClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipUpdated() override;
  void clipPassed() override { clipUpdated(); }
};

class HideElementClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipUpdated() override;
  void clipPassed() override { clipUpdated(); }
};

// The screen that it plays on shakes, less and less.
class ShakeClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  float m_strength = 12;  // in units of the canvas

 protected:
  void clipStarted() override;
  void clipUpdated() override { show(m_strength * (1 - progress())); }
  void clipEnded() override { show(0); }

 private:
  void show(float strength);

  Vector3 m_offset;  // its own: several may shake a screen at once
  Random m_random = Random::unpredictable();
};

// Nothing can be touched while it runs.
class BlockInputClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
  void clipEnded() override;
};

}  // namespace mirrowen
