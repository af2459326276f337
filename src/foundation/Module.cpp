/*
 * Takes a module through the steps of its life and keeps the current and the next module. Each
 * step passes through moveTo(), which turns down a repeat of the present step and does not check
 * the order. Init() has to come first, as it creates the update state that AddTask() and Update()
 * use.
 */
#include "foundation/Module.h"

#include "engine/TypeName.h"
#include "foundation/Log.h"

namespace mirrowen {

ModuleLoadQueue::ModuleLoadQueue() {
  parallelQueue->concurrentItems = 10;
  ignoreFailedItems = singularQueue->ignoreFailedItems = parallelQueue->ignoreFailedItems = true;
  Add(singularQueue);
  Add(parallelQueue);
}

void AbstractModule::Init() {
  if (m_lifecycle != ModuleLifecycle::None) return;
  // The state comes before the tasks because AddTask() offers it each of them.
  m_updateState = CreateUpdateState();
  CreateTasks();
  run(ModuleLifecycle::Init, &IInitialiseTask::Initialise);
  m_updateState->Init();
}

void AbstractModule::Update() {
  const Ref<AbstractModule> self(this);  // a task may bring about the end of the module
  // True only in the first of successive updates, so the state is enabled once.
  if (moveTo(ModuleLifecycle::Update)) m_updateState->Enable();
  m_updateState->Update();
}

void AbstractModule::Exit() {
  if (!moveTo(ModuleLifecycle::Exit)) return;
  // Works on a copy, as a task added meanwhile would upset the loop. Each task stops listening
  // after its own Exit, while those behind it still listen.
  for (const Ref<IModuleTask>& task : std::vector(m_tasks)) {
    work(*task, &IExitTask::Exit);
    task->stopListening();
  }
}

void AbstractModule::AddTask(const Ref<IModuleTask>& task) {
  m_tasks.push_back(task);
  const bool isUpdated = m_updateState->AddTask(*task);
  if (isUpdated || takesPart<IInitialiseTask,
                             IConstructTask,
                             ISecondaryConstructTask,
                             IEnterTask,
                             IExitTask,
                             IDisposeTask>(*task)) {
    return;
  }
  Log::Warning("Task " + typeName(typeid(*task)) + " was not added to any state in " +
               typeName(typeid(*this)) + " Module");
}

bool AbstractModule::moveTo(ModuleLifecycle lifecycle) {
  if (lifecycle == m_lifecycle) return false;
  // The state is disabled while m_lifecycle still reads Update; OnStateChanged() already finds the
  // new step.
  if (m_lifecycle == ModuleLifecycle::Update) m_updateState->Disable();
  m_lifecycle = lifecycle;
  OnStateChanged(lifecycle);
  return true;
}

void ModuleManager::SetNextModule(Ref<AbstractModule> module) {
  if (m_nextModule) return Log::Error("Cannot set the next module as there already is a module ");
  m_nextModule = std::move(module);
}

void ModuleManager::SetCurrentModule(Ref<AbstractModule> module) {
  if (m_currentModule)
    return Log::Error("Cannot set the current module as there is a module already present");
  // Compared before the move below, which leaves `module` empty.
  if (module == m_nextModule) m_nextModule.reset();
  m_currentModule = std::move(module);
}

void ModuleManager::InvokeApplicationPause() {
  if (m_currentModule) m_currentModule->InvokePause();
}

void ModuleManager::InvokeApplicationUnpause() {
  if (m_currentModule) m_currentModule->InvokeUnpause();
}

}  // namespace mirrowen
