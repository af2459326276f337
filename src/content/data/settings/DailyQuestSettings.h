#pragma once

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

class DailyQuestSettingsDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  VeskItemReference<TutorialDefinition> m_tutorial;
  VeskItemReference<EntrypointDefinition> m_entrypoint;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestPopup;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestInfoPopup;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestMissedRewardsPopup;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  std::vector<VeskItemReference<NotificationDefinition>> m_notifications;
  int32_t m_questsPerDayForStreak = 0;
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_streakMilestones;
  std::vector<VeskItemReference<DailyQuestChainDefinition>> m_dailyQuestChains;
  MIRROWEN_RECORD(DailyQuestSettingsDefinition, VeskTableItem)
};

}  // namespace mirrowen
