#include "board/frame/EcsSystemsTask.h"

#include "board/entities/Contexts.h"
#include "board/entities/EntityContextDisposeScope.h"
#include "board/frame/BoardSaveSystem.h"
#include "board/frame/SystemGroups.h"
#include "board/grid/GridHandlerManager.h"
#include "foundation/Injection.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {

void EcsSystemsTask::Construct() {
  Injection::Inject(InjectionContext::Gameplay, m_contexts, m_gridHandlerManager);
  if (!m_contexts || !m_gridHandlerManager) return;
  // Before the board is saved, it does what was asked of it in this very moment: that may be paid for.
  Injection::Need<EventDispatcher>().Add<SaveBoardNowEvent>(*this,
                                                            [this](const SaveBoardNowEvent&) { Update(); });
  for (const auto add :
       {addBeginningOfFrameInput, addBeginningOfFrame, addLoopLogic, addView, addEndOfFrame}) {
    m_groups.push_back(make<SystemGroup>());
    add(*m_groups.back(), *m_contexts);
  }
  eachGroup(&System::Initialize);
  eachGroup(&System::Deactivate);
  m_gridHandlerManager->onActiveGridHandlerSet.add(*this, [this](auto&) { eachGroup(&System::Activate); });
  m_gridHandlerManager->onActiveGridHandlerRemoved.add(*this,
                                                       [this](auto&) { eachGroup(&System::Deactivate); });
}

void EcsSystemsTask::eachGroup(void (System::*pass)()) {
  for (const Ref<SystemGroup>& group : m_groups) (group.get()->*pass)();
}

void EcsSystemsTask::Update() {
  if (!m_contexts) return;
  if (m_gridHandlerManager && m_gridHandlerManager->hasActiveHandler()) {
    eachGroup(&System::Execute);
    eachGroup(&System::Cleanup);
  }
  m_contexts->endFrame();
}

// Nobody would do any more what fingers ask of the board, and it may be paid for.
void EcsSystemsTask::Exit() {
  if (const auto* screen = Injection::Get<OstrelUIController>())
    screen->inputInterceptor()->InterceptEverything(this);
}

void EcsSystemsTask::Dispose() {
  eachGroup(&System::TearDown);
  eachGroup(&System::Deactivate);
  if (m_contexts) {
    const EntityContextDisposeScope scope;
    m_contexts->DestroyAllEntities();
  }
  m_groups.clear();
}

}  // namespace mirrowen
