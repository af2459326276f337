#pragma once

#include "engine/Math.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class MapObjectDefinition;
class ProgressionTaskState;

// Shows the player what matters now, whenever the town opens and after each task: the next task, or else
// where the story wants to be seen. After the story it is the event that goes on then. What a task has
// repaired stays in the middle until its rewards have left from there.
class MetaCameraTask final : public IModuleTask, public IConstructTask, public IEnterTask {
 public:
  void Construct() override { focus(); }
  void Enter() override;

 private:
  void focus();
  void OnTaskComplete(const ProgressionTaskState& task);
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
