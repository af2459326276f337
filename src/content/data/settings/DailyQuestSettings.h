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
  Ref<VeskAssetReferenceWrapper> m_dailyQuestPopup;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  std::vector<VeskItemReference<NotificationDefinition>> m_notifications;
  int32_t m_questsPerDayForStreak = 0;
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_streakMilestones;
  std::vector<VeskItemReference<DailyQuestChainDefinition>> m_dailyQuestChains;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestMissedRewardsPopup;
  VeskItemReference<TutorialDefinition> m_tutorial;
  Ref<VeskAssetReferenceWrapper> m_dailyQuestInfoPopup;
  VeskItemReference<EntrypointDefinition> m_entrypoint;
  MIRROWEN_RECORD(DailyQuestSettingsDefinition, VeskTableItem)
};

class DailyQuestSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_dailyQuestPopup;
  std::vector<VeskItemReference<DailyQuestChainDefinition>> m_dailyQuestChains;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  int32_t m_questsPerDayForStreak = 0;
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_streakMilestones;
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_infiniteMilestones;
  std::vector<VeskItemReference<NotificationDefinition>> m_notifications;
  MIRROWEN_RECORD(DailyQuestSettings, VeskItem)
};

}  // namespace mirrowen
