#include "content/data/collection/PackDefinitions.h"

#include "content/data/collection/CardsRaritiesAndRooms.h"
#include "content/data/shared/RecolorConfig.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractPoolSource, FIELD(0, m_weight))

MIRROWEN_FIELDS(CardPoolSource, FIELD(1, m_card))

MIRROWEN_FIELDS(RoomPoolSource, FIELD(1, m_room), FIELD(2, m_roomRarityWeights))

MIRROWEN_FIELDS(RarityPoolSource, FIELD(1, m_rarity))

MIRROWEN_FIELDS(CardDropDefinition, FIELD(0, m_numberOfCards))

MIRROWEN_FIELDS(PackDefinition,
                FIELD(1, m_uiTemplate),
                FIELD(2, m_packContents),
                FIELD(3, m_colourPalette),
                FIELD(4, m_uiRarity))

MIRROWEN_UNION(AbstractPoolSourceInheritance)  // DRAFT

}  // namespace mirrowen
