#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"
#include "foundation/TimelineQueueItem.h"

namespace mirrowen {

// Has the town seen from somewhat further up at the end of a celebration, until it goes.
class WinLevelSequenceCameraController final : public Component {
 public:
  static const ComponentType Type;

  // Plays on the way there.
  Weak<PlayableDirector> m_winLevelCameraTransition;
  float m_cameraYOffset = 20;

  // Starts from what is seen now.
  void SetupTargetCamera();
  // To be put into a queue; the view changes when it has ended.
  Ref<TimelineQueueItem> GetTransitionToCameraQueueItem();

 protected:
  void onDestroyed() override;

 private:
  void SetFinishCamActive();

  Vector3 m_lookAt;
  float m_distance = 0;
};

}  // namespace mirrowen
