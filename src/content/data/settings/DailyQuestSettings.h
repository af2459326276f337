#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DailyQuestChainDefinition;
class DailyQuestMilestoneDefinition;
class DailyScheduleDefinition;
class EntrypointDefinition;
class FeaturePackageDefinition;
class NotificationDefinition;
class TutorialDefinition;

// Where a day's quests come from and what a streak of days with enough of them earns.
class DailyQuestSettingsDefinition : public VeskTableItem, public IFeaturePackageDependentItem {
 public:
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  // The first milestone beyond the days of the last one claimed; after the last the ladder begins anew. Null
  // without milestones: streaks then earn nothing.
  DailyQuestMilestoneDefinition* GetNextMilestone(int32_t lastClaimedDays) const;
  // How many days the ladder takes.
  int32_t GetLoopDays() const;

  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  VeskItemReference<TutorialDefinition> m_tutorial;
  VeskItemReference<EntrypointDefinition> m_entrypoint;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestPopup;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestInfoPopup;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestMissedRewardsPopup;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  std::vector<VeskItemReference<NotificationDefinition>> m_notifications;
  int32_t m_questsPerDayForStreak = 0;
  // In ascending order of their days.
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_streakMilestones;
  std::vector<VeskItemReference<DailyQuestChainDefinition>> m_dailyQuestChains;
  MIRROWEN_RECORD(DailyQuestSettingsDefinition, VeskTableItem)
};

}  // namespace mirrowen
