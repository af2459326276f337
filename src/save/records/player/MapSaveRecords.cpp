/*
 * Gives the map choices, the open areas and the old interaction counters their save slots. The map
 * model nests lists of upgrade and area records, and the counters nest lists of id and count
 * pairs.
 */
#include "save/records/player/MapSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Pending upgrades are bare ids, while active ones are records, since they also carry the selected
// index.
MIRROWEN_FIELDS(MapUpgradeModelDto,
                FIELD(0, m_activeUpgrades),
                FIELD(1, m_pendingUpgrades),
                FIELD(2, m_mapAreaRecords))

MIRROWEN_FIELDS(MapUpgradeRecordDto, FIELD(0, m_upgrade), FIELD(1, m_selectedIndex))

MIRROWEN_FIELDS(MapAreaRecordDto, FIELD(0, m_mapArea))

MIRROWEN_FIELDS(MetaInteractionTrackingDto,
                FIELD(1, m_customersFed),
                FIELD(2, m_vipsFed),
                FIELD(3, m_cafeButtonClickCount),
                FIELD(4, m_taskButtonClickCount),
                FIELD(5, m_gemsEarned),
                FIELD(6, m_charactersClicked),
                FIELD(7, m_charactersAnnoyed),
                FIELD(8, m_showMeButtonClickCount))

MIRROWEN_FIELDS(CharacterInteractionTrackingPair, FIELD(1, m_id), FIELD(2, m_count))

}  // namespace mirrowen
