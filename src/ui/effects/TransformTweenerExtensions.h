#pragma once

#include "engine/ComponentType.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractTweener;

// Does something when the tweener on its object starts, and when it has arrived.
class TransformTweenerExtension : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onCreated() override;
  virtual void OnStart(AbstractTweener& tweener) = 0;
  virtual void OnComplete(AbstractTweener& tweener) = 0;
};

// An animator runs during the flight.
class TransformTweenerAnimateExtension final : public TransformTweenerExtension {
 public:
  static const ComponentType Type;

  Weak<Animator> m_targetAnimator;

 protected:
  void OnStart(AbstractTweener&) override;
  void OnComplete(AbstractTweener&) override;
};

// Some objects are there during the flight.
class TransformTweenerEnableExtension final : public TransformTweenerExtension {
 public:
  static const ComponentType Type;

  std::vector<Weak<SceneObject>> m_targets;

 protected:
  void OnStart(AbstractTweener&) override;
  void OnComplete(AbstractTweener&) override;
};

enum class StartBehaviour : int32_t { None, MoveTarget };
enum class CompleteBehaviour : int32_t { None, ReturnToSource, PlaceInFinalContainer };

// Moves an object into another one for the flight, and into a third where it lands.
class TransformTweenerAttachExtension final : public TransformTweenerExtension {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_target;

  StartBehaviour m_startBehaviour = StartBehaviour::MoveTarget;
  // This object when not set.
  Weak<SceneObject> m_container;
  // Only its size stays: it moves to the container's middle.
  bool m_worldPositionStays = false, m_worldScaleStays = false;

  CompleteBehaviour m_endBehaviour = CompleteBehaviour::None;
  // Where the flight ends, instead of the one below.
  bool m_useEndTargetAsFinelContainer = false;
  Weak<SceneObject> m_finalContainer;
  // Takes the place of all that is in there.
  bool m_cleanFinalContainer = false;
  bool m_finalWorldPositionStays = false;

 protected:
  void OnStart(AbstractTweener& tweener) override;
  void OnComplete(AbstractTweener&) override;

 private:
  Weak<SceneObject> m_sourceContainer;
};

}  // namespace mirrowen
