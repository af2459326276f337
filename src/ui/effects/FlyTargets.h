#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Where rewards fly to, such as a counter. It is told what goes on, so that it can come into sight and shine.
class IFlyTarget {
 public:
  virtual SceneObject& GetTarget() = 0;
  // False while it has moved out of the list that it stands in: an older target that is seen comes first.
  virtual bool isInSight() { return true; }
  // One of the flying things has arrived.
  virtual void OnItemComplete() {}
  virtual void OnSequenceStart() {}
  // All have arrived, whoever sent them.
  virtual void OnRewardFlyQueueItemComplete() {}

 protected:
  ~IFlyTarget() = default;
};

// Marks the very spot in an object at which flights aim.
class GenericFlyTargetComponent final : public Component, public IFlyTarget {
 public:
  static const ComponentType Type;

  SceneObject& GetTarget() override { return object(); }
};

}  // namespace mirrowen
