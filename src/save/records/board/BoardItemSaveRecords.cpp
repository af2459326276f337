/*
 * Describes how a board item is laid out in a save: which numbered fields a record has, and which
 * number stands for which type where a field can hold several. An item's record has an identifier
 * and a list of components, and the two union tables at the end name the types these may have.
 * What an item can do is thus stored as separate components, and TryGetGridPosition shows how one
 * is looked up by type.
 */
#include "save/records/board/BoardItemSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Has no fields of its own, yet takes number 0 in its union. Field numbers count within one
// record: 0 is m_position in one and m_items in another. They may start at 1 or leave gaps, as
// GameEntityDto does with 0 and 2; closing such a gap would give m_components another number.
MIRROWEN_FIELDS(GameEntityIdentifierDto)

MIRROWEN_FIELDS(GameEntityMergePathIdentifierDto, FIELD(1, m_pathId), FIELD(2, m_pathLevel))

MIRROWEN_FIELDS(GameEntityDefinitionIdentifierDto, FIELD(1, m_gameEntityId))

MIRROWEN_FIELDS(GridPositionComponentDto, FIELD(0, m_position))

MIRROWEN_FIELDS(GeneratorInventoryComponentDto, FIELD(0, m_items))

MIRROWEN_FIELDS(ChargeTimerComponentDto, FIELD(0, m_startTime))

MIRROWEN_FIELDS(SpriteChooserComponentDto, FIELD(0, m_spriteIndex))

MIRROWEN_FIELDS(GeneratorTallyComponentDto, FIELD(0, m_spawnedItemsTally), FIELD(1, m_totalSpawnedCount))

MIRROWEN_FIELDS(GeneratorBufferInventoryComponentDto, FIELD(0, m_bufferItems))

MIRROWEN_FIELDS(BufferChargeTimerComponentDto, FIELD(0, m_startTime))

MIRROWEN_FIELDS(ActivationCountComponentDto, FIELD(0, m_count))

MIRROWEN_FIELDS(ConsumeTargetComponentDto, FIELD(0, m_levelLayoutItem))

MIRROWEN_FIELDS(LiveOpItemComponentDto, FIELD(0, m_liveOpInstanceId))

MIRROWEN_FIELDS(GameEntityDto,
                FIELD(0, m_identifier).of(GameEntityIdentifierDtoInheritance),
                FIELD(2, m_components).of(EntityComponentDtoInheritance))

MIRROWEN_UNION(GameEntityIdentifierDtoInheritance,
               {&GameEntityIdentifierDto::Record, 0},
               {&GameEntityMergePathIdentifierDto::Record, 1},
               {&GameEntityDefinitionIdentifierDto::Record, 2})

MIRROWEN_UNION(EntityComponentDtoInheritance,
               {&AbstractComponentDto::Record, 0},
               {&GridPositionComponentDto::Record, 1},
               {&GeneratorInventoryComponentDto::Record, 2},
               {&ChargeTimerComponentDto::Record, 3},
               {&SpriteChooserComponentDto::Record, 4},
               {&GeneratorTallyComponentDto::Record, 5},
               {&GeneratorBufferInventoryComponentDto::Record, 6},
               {&BufferChargeTimerComponentDto::Record, 7},
               {&ActivationCountComponentDto::Record, 8},
               {&ConsumeTargetComponentDto::Record, 9},
               {&LiveOpItemComponentDto::Record, 10})

bool GameEntityDto::TryGetGridPosition(Vector2Int& position) const {
  // The position is written in both cases: an item without this component gets a default
  // Vector2Int. The result tells that apart from an item that really lies there, so test it before
  // using the position.
  const auto* place = GetComponent<GridPositionComponentDto>();
  position = place ? place->m_position : Vector2Int();
  return place;
}

}  // namespace mirrowen
