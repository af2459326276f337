/*
 * Pairs the members of the pack rules with field numbers, one list for each class in the
 * hierarchy.
 */
#include "content/data/collection/PackRuleDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/collection/CardsRaritiesAndRooms.h"
#include "content/data/collection/PackDefinitions.h"

namespace mirrowen {

// Numbers start afresh at each level of inheritance. The wait count of a guarantee and the rarity
// named by its subclass are both field 1, and don't clash because each list belongs to its own
// class.
MIRROWEN_FIELDS(AbstractPackRuleDefinition,
                FIELD(0, m_applicablePacks))

MIRROWEN_FIELDS(AbstractIntraPackRuleDefinition)

MIRROWEN_FIELDS(AbstractCardGuaranteeRuleDefinition,
                FIELD(1, m_maximumWaitPackCount))

MIRROWEN_FIELDS(CardRarityGuaranteeRuleDefinition,
                FIELD(1, m_rarityToGuarantee))

MIRROWEN_FIELDS(CardRoomGuaranteeRuleDefinition,
                FIELD(1, m_roomToGuarantee))

MIRROWEN_FIELDS(DuplicateCardIntraPackRuleDefinition,
                FIELD(1, m_maxOfSameCard))

MIRROWEN_UNION(AbstractPackRuleDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
