#include "content/data/settings/DailyQuestSettings.h"

#include "content/framework/Fields.h"
#include "content/data/currency/DailyScheduleContent.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/map/EntrypointDefinitions.h"
#include "content/data/packages/PackageContentData.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/tutorials/TutorialDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(DailyQuestSettingsDefinition,
                FIELD(1, m_dailyQuestPopup),
                FIELD(2, m_refreshSchedule),
                FIELD(3, m_notifications),
                FIELD(4, m_questsPerDayForStreak),
                FIELD(5, m_streakMilestones),
                FIELD(6, m_dailyQuestChains),
                FIELD(7, m_requiredFeaturePackages),
                FIELD(8, m_dailyQuestMissedRewardsPopup),
                FIELD(9, m_tutorial),
                FIELD(10, m_dailyQuestInfoPopup),
                FIELD(11, m_entrypoint))

MIRROWEN_FIELDS(DailyQuestSettings,
                FIELD(0, m_dailyQuestPopup),
                FIELD(1, m_dailyQuestChains),
                FIELD(2, m_refreshSchedule),
                FIELD(3, m_questsPerDayForStreak),
                FIELD(4, m_streakMilestones),
                FIELD(5, m_infiniteMilestones),
                FIELD(6, m_notifications))

}  // namespace mirrowen
