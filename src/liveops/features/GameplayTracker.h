#pragma once

#include "content/data/quests/AbstractTrackerDefinition.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Counts one kind of thing that happens in the game. It keeps no score: whoever has it adds up what it
// reports.
class IGameplayTracker : public Object {
 public:
  // What the thing was worth; below 0 for something that was taken back.
  Event<int32_t> onTrackerUpdate;

  virtual void Activate() = 0;
  virtual void Deactivate() = 0;
};

// Null, with an error in the log, for a kind that nobody counts yet.
Ref<IGameplayTracker> BuildTrackerFromDefinition(const AbstractTrackerDefinition& definition);

}  // namespace mirrowen
