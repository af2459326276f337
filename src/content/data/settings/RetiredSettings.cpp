/*
 * Numbers the fields of settings from several features: the mini meta module, daily quests, the
 * screen banner, notifications, device screens and the tip jar. The tables don't depend on each
 * other, except that the notification union names the records of the two notification classes. The
 * includes come from many areas because the members refer to types that are defined there.
 */
#include "content/data/settings/RetiredSettings.h"

#include "content/data/bank/BankProducts.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/shops/TipJarDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// In this table the numbers follow the lines, but that is no rule in this file: the daily quest
// settings run 0, 2, 6, 3, 4, 5, 1, and the notification title with 1 stands before the text with
// 0. Take the number from the line itself and never from its position, and look through the whole
// table before giving out a new one.
MIRROWEN_FIELDS(MiniMetaModuleSettings,
                FIELD(0, m_isActive),
                FIELD(1, m_metaControllerScene),
                FIELD(2, m_hudController),
                FIELD(3, m_tutorialDisplay),
                FIELD(4, m_settingsPopup),
                FIELD(5, m_outOfLevelsPopup),
                FIELD(6, m_baseCoinsForLevelWin),
                FIELD(7, m_miniMetaTitleScreenPopup),
                FIELD(8, m_miniMetaBackground))

MIRROWEN_FIELDS(DailyQuestSettings,
                FIELD(0, m_dailyQuestPopup),
                FIELD(2, m_refreshSchedule),
                FIELD(6, m_notifications),
                FIELD(3, m_questsPerDayForStreak),
                FIELD(4, m_streakMilestones),
                FIELD(5, m_infiniteMilestones),
                FIELD(1, m_dailyQuestChains))

MIRROWEN_FIELDS(ScreenBannerSettings,
                FIELD(0, m_labelBoardFull).nameless(),
                FIELD(1, m_labelRecharging).nameless())

MIRROWEN_FIELDS(AbstractNotification, FIELD(1, m_notificationTitle), FIELD(0, m_notificationText))

MIRROWEN_FIELDS(TimeRelativeNotification, FIELD(1, m_relativePoint), FIELD(2, m_relativeTime))

MIRROWEN_UNION(AbstractNotificationInheritance,
               {&AbstractNotification::Record, 0},
               {&TimeRelativeNotification::Record, 1})

MIRROWEN_FIELDS(ShellDataDatabase, FIELD(1, m_deviceScreenDefinitions))

MIRROWEN_FIELDS(TipJarAssetDefinition,
                FIELD(1, m_tipJarPopup),
                FIELD(2, m_tipJarUnlockedPopup),
                FIELD(3, m_tipJarEntrypoint),
                FIELD(4, m_tipJarDeeplink),
                FIELD(5, m_minGemsToBuy),
                FIELD(6, m_cooldownDuration),
                FIELD(7, m_dynamicProductDetails),
                FIELD(8, m_rewardModifier),
                FIELD(9, m_feedbackShowTime),
                FIELD(10, m_tipJarMilestones))

MIRROWEN_FIELDS(TipJarDatabase, FIELD(1, m_tipJarConfig), FIELD(2, m_tipJarAssetDefinitions))

}  // namespace mirrowen
