/*
 * Numbers the fields of the retired daily records, whose format must stay as it is. Each list
 * covers all members of its class, so the lists and the header have to change together. Numbers
 * don't always follow position: m_makeItemSetting is 8 but stands between 4 and 5, and
 * FeedTheDogConfig skips 6. DailyQuestDisplaySetting, the one table row, starts at 1, the others
 * at 0.
 */
#include "content/data/currency/RetiredDailyRecords.h"

#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Plain fields need just a number. The drop bag further down holds RewardItem objects of varying
// type and so also names RewardItemInheritance.
MIRROWEN_FIELDS(AdsScheduleConfig, FIELD(0, m_adsEnergySchedule), FIELD(1, m_energyRewardAmount))

MIRROWEN_FIELDS(DailyQuestDisplaySetting,
                FIELD(1, m_questDescriptionString),
                FIELD(2, m_singular1),
                FIELD(3, m_plural1),
                FIELD(4, m_icon))

MIRROWEN_FIELDS(DailyQuestDisplaySettingsMap,
                FIELD(0, m_beatLevelsFirstTrySetting),
                FIELD(1, m_beatLevelsSetting),
                FIELD(2, m_useCurrencySetting),
                FIELD(3, m_activateRollingPinsSetting),
                FIELD(4, m_collectItemSetting),
                FIELD(8, m_makeItemSetting),
                FIELD(5, m_changeDecorationsSetting),
                FIELD(6, m_placeDecorationsSetting),
                FIELD(7, m_tipJarSetting))

MIRROWEN_FIELDS(FeedTheDogConfig,
                FIELD(0, m_feedTheDogSchedule),
                FIELD(1, m_feedTheDogPopup),
                FIELD(2, m_timeSpentSearching),
                FIELD(3, m_feedTheDogRewardPopup),
                FIELD(4, m_feedTheDogMarker),
                FIELD(5, m_feedTheDogDropBag).of(RewardItemInheritance),
                FIELD(7, m_dogWaitingForStartPoseName),
                FIELD(8, m_dogWaitingForCollectPoseName),
                FIELD(9, m_dogCharacter),
                FIELD(10, m_focusZoomFactor),
                FIELD(11, m_feedDogCutscene),
                FIELD(12, m_feedDogCutsceneTutorial),
                FIELD(13, m_collectRewardCutscene),
                FIELD(14, m_collectRewardCutsceneTutorial))

}  // namespace mirrowen
