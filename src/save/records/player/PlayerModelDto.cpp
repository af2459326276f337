/*
 * Gives each part of the player save its slot under one root, and works out the version of such a
 * save. The version is no field of the root: it comes from the session history in m_behaviour,
 * newest first, with the install session as the last resort. The header only declares the types of
 * the parts; the includes here supply their definitions.
 */
#include "save/records/player/PlayerModelDto.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/Fields.h"
#include "foundation/MoravelStringUtil.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "save/records/economy/CloudSaveRecords.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "save/records/economy/CurrencySaveRecords.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/economy/ItemShopRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/economy/RetiredFeatureRecords.h"
#include "save/records/player/MapSaveRecords.h"
#include "save/records/player/MonetisationModelDto.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "save/records/player/PlayerFeaturesModelDto.h"
#include "save/records/player/ProgressionSaveRecords.h"
#include "save/records/player/PurchaseSaveRecords.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "save/records/player/SegmentationSaveRecords.h"
#include "save/records/player/SurveySaveRecords.h"
#include "save/records/player/TimerSaveRecords.h"
#include "save/records/player/TipJarAndShopSaveRecords.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {

// Slots run from 0 to 26 without a gap, so the next part takes 27. Slot 14 is deprecated but keeps
// its number, as moving the later fields down would mismatch them with existing saves.
MIRROWEN_FIELDS(PlayerModelDto,
                FIELD(0, m_progression),
                FIELD(1, m_currency),
                FIELD(2, m_timers),
                FIELD(3, m_mapUpgrades),
                FIELD(4, m_attemptsAtCurrentLevel),
                FIELD(5, m_abTest),
                FIELD(6, m_drops),
                FIELD(7, m_hasGrantedNotificationsPermissionLocally),
                FIELD(8, m_behaviour),
                FIELD(9, m_playerFeatures),
                FIELD(10, m_purchases),
                FIELD(11, m_liveOps),
                FIELD(12, m_itemShop),
                FIELD(13, m_dailyQuest),
                FIELD(14, m_feedTheDog).deprecated(),
                FIELD(15, m_ads),
                FIELD(16, m_tutorial),
                FIELD(17, m_cloudSaveMetadataDto),
                FIELD(18, m_segmentation),
                FIELD(19, m_tipJar),
                FIELD(20, m_pendingMetaRewards),
                FIELD(21, m_surveys),
                FIELD(22, m_timedCustomerSchedulesDto),
                FIELD(23, m_tokenShop),
                FIELD(24, m_schedule),
                FIELD(25, m_monetisation),
                FIELD(26, m_collection))

std::string PlayerModelDto::ResolveVersionFromData() const {
  // A save without behaviour data gives an empty string, so callers must be ready for an unknown
  // version.
  if (!m_behaviour) return {};
  const auto& sessions = m_behaviour->m_previousSessions;
  // Goes from the back, where the latest session is. With the versions A, B and a blank one, the
  // blank is passed over and B is returned.
  for (auto session = sessions.rbegin(); session != sessions.rend(); ++session) {
    // The null check comes first, since the version is read through the reference; a null entry is
    // skipped like a blank one.
    if (*session && !MoravelStringUtil::IsBlank((*session)->m_version)) return (*session)->m_version;
  }
  // Reached when the list is empty or no session in it has a version. The install version is not
  // tested for blanks, so the result can still be blank. Without an install session it is empty.
  return m_behaviour->m_installSession ? m_behaviour->m_installSession->m_version : std::string();
}

}  // namespace mirrowen
