#pragma once

#include <vector>

#include "foundation/FiniteStateMachine.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

// A state that works through some of a module's tasks every frame, then updates its own machine, if it has
// one.
class AbstractModuleState : public AbstractNestedFsmState {
 public:
  // Also offered to the states of its machine. True when this very state has work for the task.
  bool AddTask(IModuleTask& task);

 protected:
  using AbstractNestedFsmState::AbstractNestedFsmState;

  virtual bool takeTask(IModuleTask& task) = 0;
  virtual void updateTasks() = 0;
  // Whether updateTasks() calls the Update that the task has as a state task, too.
  virtual bool updates(IModuleTask& task) const = 0;
  // Asked at the end of each frame: without tasks that take longer and a machine of its own, a state is done
  // after the first.
  virtual bool VerifyStateCompletion() {
    return !m_hasRunningTasks && (!m_nestedFsm || m_isNestedFsmComplete);
  }

  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void OnNestedFsmComplete() final { m_isNestedFsmComplete = true; }
  void updateStateTasks();

  std::vector<Weak<IModuleTask>> m_stateTasks;
  bool m_isFirstFrame = false;
  bool m_hasRunningTasks = false;
  bool m_isNestedFsmComplete = false;
};

// Works through the tasks that are a T, and those attached to them.
template <class T>
class ModuleState : public AbstractModuleState {
 protected:
  using AbstractModuleState::AbstractModuleState;

  virtual void UpdateTask(T& task) = 0;

  bool takeTask(IModuleTask& task) final {
    T* const wanted = dynamic_cast<T*>(&task);
    if (wanted) m_tasks.push_back(wanted);
    return wanted || dynamic_cast<IStateAttachedTask<T>*>(&task);
  }
  void updateTasks() final {
    for (const Weak<T>& task : m_tasks) {
      if (task) UpdateTask(*task);
    }
  }
  bool updates([[maybe_unused]] IModuleTask& task) const final {
    if constexpr (requires(T & wanted) { wanted.Update(); }) return dynamic_cast<T*>(&task);
    return false;
  }

 private:
  std::vector<Weak<T>> m_tasks;
};

// What a module does until it is left.
class UpdateModuleState : public ModuleState<IUpdateTask> {
 public:
  explicit UpdateModuleState(Ref<FiniteStateMachine> nestedFsm = nullptr)
      : ModuleState(std::move(nestedFsm)) {}

 protected:
  void UpdateTask(IUpdateTask& task) override { task.Update(); }
  bool VerifyStateCompletion() override { return false; }
};

}  // namespace mirrowen
