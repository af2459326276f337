/*
 * Numbers the fields of the tip jar, the token shop and the title data with its key and value
 * pairs. The shop's products are catalogs of the type that the included purchase header defines.
 */
#include "save/records/player/TipJarAndShopSaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/player/PurchaseSaveRecords.h"

namespace mirrowen {

// No field in these records goes through a union, so the numbers run on without gaps; the next
// free one in the tip jar is 5.
MIRROWEN_FIELDS(TipJarModelDto,
                FIELD(0, m_status),
                FIELD(1, m_announcementLevelsSeen),
                FIELD(2, m_reachedFullStatusDateTime),
                FIELD(3, m_activeTipJarId),
                FIELD(4, m_selectedChaser))

MIRROWEN_FIELDS(TokenShopModelDto,
                FIELD(0, m_dailyProducts),
                FIELD(1, m_weeklyProducts),
                FIELD(2, m_permanentProducts),
                FIELD(3, m_dailyRefreshTime),
                FIELD(4, m_weeklyRefreshTime))

MIRROWEN_FIELDS(TitleDataModelDto, FIELD(0, m_titleData), FIELD(1, m_playerData))

MIRROWEN_FIELDS(TitleDataModelKVPDto, FIELD(0, m_key), FIELD(1, m_value))

}  // namespace mirrowen
