#pragma once

#include <vector>

#include "foundation/LoadQueue.h"
#include "foundation/ModuleState.h"

namespace mirrowen {

enum class ModuleLifecycle : int32_t {
  None,
  Init,
  Construct,
  SecondaryConstruct,
  Enter,
  Update,
  Exit,
  Dispose
};

// What a module loads: first one by one what stands in the singular queue, then side by side what stands in
// the parallel one, then what was added to the queue itself. What can't be loaded keeps nothing else away.
class ModuleLoadQueue : public LoadQueue {
 public:
  ModuleLoadQueue();

  const Ref<LoadQueue> singularQueue = make<LoadQueue>(), parallelQueue = make<LoadQueue>();
};

// One of the large modes of the game, like the town with its board. It is made of many small tasks. Whoever
// runs it takes it through the steps of its life, one call each; in each step the tasks that take part do
// their work, in the order in which they were added. Those steps are over at once: of what tasks may do in
// the states that take them, only IStateTask counts there. Update is called every frame, and may be left at
// any time.
class AbstractModule : public Object {
 public:
  ModuleLifecycle lifecycle() const { return m_lifecycle; }

  void Init();
  void Construct() { run(ModuleLifecycle::Construct, &IConstructTask::Construct); }
  void SecondaryConstruct() {
    run(ModuleLifecycle::SecondaryConstruct, &ISecondaryConstructTask::SecondaryConstruct);
  }
  void Enter() { run(ModuleLifecycle::Enter, &IEnterTask::Enter); }
  void Update();
  // From here on no task hears anything.
  void Exit();
  void Dispose() { run(ModuleLifecycle::Dispose, &IDisposeTask::Dispose); }

  // The program is left and taken up again. Tasks hear of it only while the module is updated.
  void InvokePause() { tellPause(&IApplicationPauseTask::OnApplicationPause); }
  void InvokeUnpause() { tellPause(&IApplicationPauseTask::OnApplicationUnpause); }

  // What is to be loaded before Construct, and after SecondaryConstruct; null for nothing.
  virtual Ref<ModuleLoadQueue> GetLoadQueue() { return nullptr; }
  virtual Ref<ModuleLoadQueue> GetSecondaryLoadQueue() { return nullptr; }

 protected:
  // Adds the module's tasks.
  virtual void CreateTasks() = 0;
  virtual Ref<AbstractModuleState> CreateUpdateState() { return make<UpdateModuleState>(); }
  virtual void OnStateChanged(ModuleLifecycle /*lifecycle*/) {}

  void AddTask(const Ref<IModuleTask>& task);

 private:
  // False when the module is in that step already.
  bool moveTo(ModuleLifecycle lifecycle);
  template <class T>
  void run(ModuleLifecycle lifecycle, void (T::*step)()) {
    if (!moveTo(lifecycle)) return;
    for (const Ref<IModuleTask>& task : std::vector(m_tasks)) work(*task, step);
  }
  // What the task does there besides the step's own call; null for most.
  template <class Part>
  static IStateTask<>* onceIn(IModuleTask& task) {
    const bool isAttached = dynamic_cast<Part*>(&task) || dynamic_cast<IStateAttachedTask<Part>*>(&task);
    return isAttached ? dynamic_cast<IStateTask<>*>(&task) : nullptr;
  }
  template <class... Parts>
  static bool takesPart(IModuleTask& task) {
    return ((dynamic_cast<Parts*>(&task) || onceIn<Parts>(task)) || ...);
  }
  template <class T>
  static void work(IModuleTask& task, void (T::*step)()) {
    if (T* const part = dynamic_cast<T*>(&task)) (part->*step)();
    if (IStateTask<>* const once = onceIn<T>(task)) once->Execute();
  }
  void tellPause(void (IApplicationPauseTask::*notice)()) {
    if (m_lifecycle != ModuleLifecycle::Update) return;
    for (const Ref<IModuleTask>& task : std::vector(m_tasks)) {
      if (auto* const part = dynamic_cast<IApplicationPauseTask*>(task.get())) (part->*notice)();
    }
  }

  ModuleLifecycle m_lifecycle = ModuleLifecycle::None;
  std::vector<Ref<IModuleTask>> m_tasks;
  Ref<AbstractModuleState> m_updateState;
};

// Knows the module that runs and the one that comes next.
class ModuleManager : public Object {
 public:
  const Ref<AbstractModule>& currentModule() const { return m_currentModule; }
  const Ref<AbstractModule>& nextModule() const { return m_nextModule; }

  void SetNextModule(Ref<AbstractModule> module);
  // The next module ceases to be the next one when it becomes the current.
  void SetCurrentModule(Ref<AbstractModule> module);
  void ClearCurrentModule() { m_currentModule.reset(); }

  void InvokeApplicationPause();
  void InvokeApplicationUnpause();

 private:
  Ref<AbstractModule> m_currentModule, m_nextModule;
};

}  // namespace mirrowen
