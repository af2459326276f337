#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

// One of the many small jobs that a module is made of. A task takes part in the steps of the module's life
// whose interfaces it implements:
//
//   class MetaHudTask : public IModuleTask, public IConstructTask, public IDisposeTask { … };
class IModuleTask : public Object {};

// The steps, in the order in which a module goes through them.
struct IInitialiseTask {
  virtual void Initialise() = 0;
};
struct IConstructTask {
  virtual void Construct() = 0;
};
struct ISecondaryConstructTask {
  virtual void SecondaryConstruct() = 0;
};
struct IEnterTask {
  virtual void Enter() = 0;
};
// Every frame, from then on.
struct IUpdateTask {
  virtual void Update() = 0;
};
struct IExitTask {
  virtual void Exit() = 0;
};
struct IDisposeTask {
  virtual void Dispose() = 0;
};

// The player leaves the program and comes back, while the module is updated.
struct IApplicationPauseTask {
  virtual void OnApplicationPause() = 0;
  virtual void OnApplicationUnpause() = 0;
};

// What a task may do in the states that take it, whatever else they want of it. A task that is busy for a
// while is a full one: it is enabled and disabled with its state, which is not done before the task says so.
//
// With a T, the task joins every state that works through tasks of that kind, though it is none itself:
//
//   class CurtainTask : public IModuleTask, public IFullStateTask<IMetaUpdateTask> { … };
template <class T>
struct IStateAttachedTask {};

// Once, in the first frame after the state was entered.
template <class T = void>
struct IStateTask;
template <>
struct IStateTask<> {
  virtual void Execute() = 0;
};
template <class T>
struct IStateTask : IStateTask<>, virtual IStateAttachedTask<T> {};

// In every frame of the state.
template <class T = void>
struct IStateUpdateTask;
template <>
struct IStateUpdateTask<> {
  virtual void Update() = 0;
};
template <class T>
struct IStateUpdateTask : IStateUpdateTask<>, virtual IStateAttachedTask<T> {};

// Until it is completed.
template <class T = void>
struct IFullStateTask;
template <>
struct IFullStateTask<> : IStateUpdateTask<> {
  virtual void Enable() = 0;
  virtual void Disable() = 0;
  virtual bool isCompleted() const = 0;
};
template <class T>
struct IFullStateTask : IFullStateTask<>, virtual IStateAttachedTask<T> {};

}  // namespace mirrowen
