#pragma once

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

// Nothing can be touched while it runs.
class BlockInputClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
  void clipEnded() override;
};

}  // namespace mirrowen
