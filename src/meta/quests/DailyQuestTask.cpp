/*
 * Waits until the player's progression and the feature flags allow daily quests and their assets
 * are there, then has DailyQuestManager activate them at an idle moment. Enter only registers the
 * check; EvaluateConditions does the work each time the updater calls it.
 */
#include "meta/quests/DailyQuestTask.h"

#include "content/data/settings/DailyQuestSettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "meta/quests/DailyQuestManager.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

void DailyQuestTask::Enter() {
  if (FeatureModel::IsFeatureActive(GameFeature::Meta_DailyQuests) && !DailyQuestManager::settings())
    Log::Error("Daily Quest Settings are null!");
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::Progression | ConditionUpdater::FeatureFlag, [this] { EvaluateConditions(); });
}

void DailyQuestTask::Exit() { Injection::Need<DailyQuestManager>().Deactivate(); }

static bool canActivate() {
  if (!DailyQuestManager::IsEnabled()) return false;
  const DailyQuestSettingsDefinition& settings = *DailyQuestManager::settings();
  // Without the assets nothing is queued, so the next change of progression or flags asks again.
  if (RequireAssets(settings)) return true;
  Log::Message("Daily Quests " + settings.id() + " requires package download.");
  return false;
}

void DailyQuestTask::EvaluateConditions() {
  if (m_isDone || !canActivate()) return;
  Injection::Need<MetaPriorityManager>().WhenQuiet(*this, 0, MetaIdleFlags::Idle, [this] {
    // Set before Activate, so that a condition changing during activation finds the task done.
    m_isDone = true;
    Injection::Need<DailyQuestManager>().Activate();
  });
}

}  // namespace mirrowen
