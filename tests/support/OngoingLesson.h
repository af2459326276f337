#pragma once

#include "foundation/Engine.h"
#include "meta/ITutorialManager.h"

namespace mirrowen {

// The player is being taught something, until it is off.
struct OngoingLesson final : Object, ITutorialManager {
  bool IsTutorialCompleted(const CmsId&) const override { return false; }
  bool hasActiveTutorial() const override { return isOn; }
  bool isOn = true;
};

}  // namespace mirrowen
