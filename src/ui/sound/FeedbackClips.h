#pragma once

#include <string>

#include "content/data/settings/HapticSettings.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What a timeline lets the player hear and feel, when the clip starts.

class SoundClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  // Its name among the assets, "pick-up".
  std::string m_sound;
  float m_pitch = 1;
  // Not again while it is still heard.
  bool m_unique = false;

 protected:
  void clipStarted() override;
};

class HapticClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  HapticFeature m_feature = HapticFeature::Select;

 protected:
  void clipStarted() override;
};

}  // namespace mirrowen
