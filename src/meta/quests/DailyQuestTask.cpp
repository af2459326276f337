#include "meta/quests/DailyQuestTask.h"

#include "content/data/settings/DailyQuestSettings.h"
#include "foundation/Injection.h"
#include "meta/quests/DailyQuestManager.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

void DailyQuestTask::Enter() { Injection::Need<ConditionUpdater>().AddConditionUpdater(this); }

void DailyQuestTask::Exit() {
  if (m_metaIdlePromise) m_metaIdlePromise->Dispose();
  m_metaIdlePromise.reset();
}

static bool canActivate() {
  return DailyQuestManager::IsEnabled() &&
         RequireAssets(*DailyQuestManager::settings(), WhenMissing::AskPlayer);
}

void DailyQuestTask::EvaluateConditions() {
  if (m_isDone || m_metaIdlePromise || !canActivate()) return;
  m_metaIdlePromise = Injection::Need<MetaPriorityManager>().CreatePromise(
      *this, 0, MetaIdleFlags::Idle, MetaIdleFlags::None);
  m_metaIdlePromise->OnReady(*this, [this](auto& promise) {
    m_isDone = true;
    Injection::Need<DailyQuestManager>().Activate();
    promise.Dispose();
  });
}

}  // namespace mirrowen
