#include "board/GameEntityDtoUtil.h"

#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

static Ref<GameEntityIdentifierDto> identifierOf(const std::string& definitionId) {
  const auto identifier = make<GameEntityDefinitionIdentifierDto>();
  identifier->m_gameEntityId = definitionId;
  return identifier;
}

Ref<GameEntityDto> GameEntityDtoUtil::CreateGameEntityDto(const GameEntityDefinition& definition) {
  return CreateGameEntityDto(definition.id());
}

Ref<GameEntityDto> GameEntityDtoUtil::CreateGameEntityDto(const std::string& definitionId) {
  const auto item = make<GameEntityDto>();
  item->m_identifier = identifierOf(definitionId);
  return item;
}

Ref<GameEntityDto> GameEntityDtoUtil::CreateGameEntityDto(const LevelLayoutItem& layoutItem) {
  const Ref<GameEntityIdentifierDto> identifier = GetIdentifierForEntity(layoutItem);
  if (!identifier) {
    Log::Error("Unable to generate a save identifier for LevelLayoutItem " +
               std::string(layoutItem.recordType().name));
    return nullptr;
  }
  const auto item = make<GameEntityDto>();
  item->m_identifier = identifier;
  return item;
}

Ref<GameEntityIdentifierDto> GameEntityDtoUtil::GetIdentifierForEntity(const LevelLayoutItem& item) {
  if (const auto* direct = dynamic_cast<const GameEntityLevelLayoutItem*>(&item)) {
    const GameEntityDefinition* definition = direct->m_entity.value();
    return definition ? identifierOf(definition->id()) : nullptr;
  }
  const auto* onPath = dynamic_cast<const IMergePathLevelLayoutItem*>(&item);
  const GameplayMergePathDefinition* path = onPath ? onPath->mergePath() : nullptr;
  if (!path) return nullptr;
  const auto identifier = make<GameEntityMergePathIdentifierDto>();
  identifier->m_pathId = path->id();
  identifier->m_pathLevel = onPath->level();
  return identifier;
}

GameEntityDefinition* GameEntityDtoUtil::FindGameEntityDefinition(const GameEntityDto* item) {
  const GameplayDatabase* content = CMS::gameplay();
  if (!item || !content) return nullptr;
  const GameEntityIdentifierDto* identifier = item->m_identifier.get();
  if (const auto* onPath = dynamic_cast<const GameEntityMergePathIdentifierDto*>(identifier)) {
    const auto* path = content->m_entityMergePaths->GetById(onPath->m_pathId);
    return path ? path->GetDefinitionForLevel(onPath->m_pathLevel) : nullptr;
  }
  const auto* direct = dynamic_cast<const GameEntityDefinitionIdentifierDto*>(identifier);
  return direct ? content->m_gameEntities->GetById(direct->m_gameEntityId) : nullptr;
}

}  // namespace mirrowen
