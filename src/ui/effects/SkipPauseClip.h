#pragma once

#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What comes up over a timeline while that waits, on the target of a clip that pauses it.
class ITimelineSkipPauser {
 public:
  virtual void StartPause() = 0;
  virtual bool IsPauseCompleted() const = 0;
  // The player is in a hurry.
  virtual void Skip() {}
  // The timeline has gone on to the clip's end.
  virtual void End() {}

 protected:
  ~ITimelineSkipPauser() = default;
};

enum class SkipPauseType : int32_t { SkipToClipEnd, PauseForPopup, PauseSkipToContinue, PauseSkipToEnd };

// Lets the player skip a part of a timeline by a button. It may also stop the timeline until they do so, or
// until a popup is gone, and then goes on behind itself.
class SkipPauseTimelineClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  Weak<Button> m_skipButton;
  SkipPauseType m_skipPauseType = SkipPauseType::SkipToClipEnd;

 protected:
  void clipStarted() override;
  void clipUpdated() override;
  void clipEnded() override;

 private:
  ITimelineSkipPauser* pauser() const;

  bool m_isSkipped = false;
  float m_speed = 1;  // of the timeline, before it was stopped
};

}  // namespace mirrowen
