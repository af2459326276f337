#include "meta/quests/DailyQuestTask.h"

#include "content/data/settings/DailyQuestSettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/quests/DailyQuestManager.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

void DailyQuestTask::Enter() {
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::Progression | ConditionUpdater::FeatureFlag, [this] { EvaluateConditions(); });
}

void DailyQuestTask::Exit() {
  if (m_metaIdlePromise) m_metaIdlePromise->Dispose();
  m_metaIdlePromise.reset();
}

static bool canActivate() {
  if (!DailyQuestManager::IsEnabled()) return false;
  const DailyQuestSettingsDefinition& settings = *DailyQuestManager::settings();
  if (RequireAssets(settings, WhenMissing::AskPlayer)) return true;
  Log::Message("Daily Quests " + settings.id() + " requires package download.");
  return false;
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
