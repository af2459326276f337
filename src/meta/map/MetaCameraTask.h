#pragma once

#include "engine/Math.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class MapObjectDefinition;

// Shows the player what matters now, as soon as the town opens and after each task: the next task that can be
// paid for, or else where the story wants to be seen. After the story it is the event that goes on then.
class MetaCameraTask final : public IModuleTask, public IConstructTask, public IEnterTask, public IExitTask {
 public:
  void Construct() override { focus(); }
  void Enter() override;
  void Exit() override;

 private:
  void focus();
  void OnCoinsNeeded() const;
  bool TryFocusOnStoryTask();
  bool TryFocusOnEoCMapArea();
  bool TryFocusOnResponder();
  bool lookAt(const MapObjectDefinition* place, float zoomFactor) const;
  bool lookAt(Vector3 place, float zoomFactor) const;

  // The player looks on: the camera glides there.
  bool m_isSeen = false;
};

}  // namespace mirrowen
