/*
 * Remembers a raised copy of the camera's present view and switches the map to it once a timeline
 * has ended. SetupTargetCamera has to run before that end, since the distance it stores also marks
 * the view as ready. The view is given up when the component is destroyed.
 */
#include "meta/map/WinLevelSequenceCameraController.h"

#include "engine/ComponentType.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "meta/map/MapCamera.h"

namespace mirrowen {

COMPONENT_TYPE(WinLevelSequenceCameraController, Component, (m_winLevelCameraTransition, m_cameraYOffset))

void WinLevelSequenceCameraController::SetupTargetCamera() {
  const auto& camera = Injection::Need<MapCamera>();
  m_lookAt = camera.lookAt();
  m_lookAt.y += m_cameraYOffset;
  m_distance = camera.distance();
}

Ref<TimelineQueueItem> WinLevelSequenceCameraController::GetTransitionToCameraQueueItem() {
  const auto transition = make<TimelineQueueItem>(m_winLevelCameraTransition.get());
  transition->onComplete.add(*this, [this](AbstractQueueItem&) { SetFinishCamActive(); });
  return transition;
}

void WinLevelSequenceCameraController::SetFinishCamActive() {
  // Zero means that SetupTargetCamera hasn't stored a view yet, so the camera is left alone.
  if (m_distance > 0) Injection::Need<MapCamera>().SetView(*this, 100, m_lookAt, m_distance);
}

void WinLevelSequenceCameraController::onDestroyed() {
  // Get instead of Need, as there may be no camera any more.
  if (auto* camera = Injection::Get<MapCamera>()) camera->ClearView(*this);
}

}  // namespace mirrowen
