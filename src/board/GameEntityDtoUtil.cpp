/*
 * Turns board items into saved records and finds their definitions again. An identifier has one of
 * two forms, a definition's id or a merge path's id with a level. GetIdentifierForEntity picks the
 * form, CreateGameEntityDto puts it into a record, and FindGameEntityDefinition resolves both
 * forms against the current content. What can't be named travels through these steps as null.
 */
#include "board/GameEntityDtoUtil.h"

#include "board/entities/GameComponents.h"
#include "board/entities/SavedComponents.h"
#include "board/items/MergePath.h"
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

static Ref<GameEntityIdentifierDto> identifierOf(const std::string& pathId, int32_t level) {
  const auto identifier = make<GameEntityMergePathIdentifierDto>();
  identifier->m_pathId = pathId;
  identifier->m_pathLevel = level;
  return identifier;
}

Ref<GameEntityDto> GameEntityDtoUtil::CreateGameEntityDto(const GameEntityDefinition& definition) {
  return CreateGameEntityDto(definition.id());
}

// The id is taken as it is, without looking it up in content. The record has an identifier but no
// components.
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
  // The kind of layout item decides the form: one that names its item directly is saved by id, and
  // no path is looked for.
  if (const auto* direct = dynamic_cast<const GameEntityLevelLayoutItem*>(&item)) {
    const GameEntityDefinition* definition = direct->m_entity.value();
    return definition ? identifierOf(definition->id()) : nullptr;
  }
  // Any other kind of layout item fails this cast, and the nulls lead on to a null result.
  const auto* onPath = dynamic_cast<const IMergePathLevelLayoutItem*>(&item);
  const GameplayMergePathDefinition* path = onPath ? onPath->mergePath() : nullptr;
  return path ? identifierOf(path->id(), onPath->level()) : nullptr;
}

Ref<GameEntityIdentifierDto> GameEntityDtoUtil::GetIdentifierForEntity(const GameEntity& item) {
  // An item with this component is saved by path or not at all: if the path is missing, its own id
  // is not used instead.
  if (const auto* place = item.find<MergeLevelComponent>()) {
    return place->path ? identifierOf(place->path->id(), place->level) : nullptr;
  }
  const GameEntityDefinition* definition = item.definition();
  return definition ? identifierOf(definition->id()) : nullptr;
}

Ref<GameEntityIdentifierDto> GameEntityDtoUtil::GetIdentifierForEntityOnPath(const MergePath& path,
                                                                             int32_t level) {
  // Levels count from 0, so on a path with five levels 4 is the last to get an identifier, and 5
  // gives null.
  return level < path.LevelCount() ? identifierOf(path.id(), level) : nullptr;
}

Ref<GameEntityDto> GameEntityDtoUtil::CreateGameEntityDto(const GameEntity& item) {
  // Placeholders leave before anything is logged, since not saving them is no error.
  if (item.has<PlaceholderComponent>()) return nullptr;
  const GameEntityDefinition* definition = item.definition();
  // The name is only for the log, and has to work for an item without a definition too.
  const std::string name = definition ? definition->id() : "without a definition";
  const Ref<GameEntityIdentifierDto> identifier = GetIdentifierForEntity(item);
  if (!identifier) {
    Log::Error("Unable to generate a save identifier for GameEntity " + name);
    return nullptr;
  }
  const auto record = make<GameEntityDto>();
  record->m_identifier = identifier;
  record->m_components = SaveComponents(item);
  // A live item without saved components is dropped, although the records made from content above
  // do without them.
  if (record->m_components.empty()) {
    Log::Error("GameEntity not saved as there was not components to save. " + name);
    return nullptr;
  }
  return record;
}

GameEntityDefinition* GameEntityDtoUtil::FindGameEntityDefinition(const GameEntityDto* item) {
  const GameplayDatabase* content = CMS::gameplay();
  if (!item || !content) return nullptr;
  const GameEntityIdentifierDto* identifier = item->m_identifier.get();
  // A cast of null gives null, so a record without an identifier falls through both casts and ends
  // as null.
  if (const auto* onPath = dynamic_cast<const GameEntityMergePathIdentifierDto*>(identifier)) {
    const auto* path = content->m_entityMergePaths->GetById(onPath->m_pathId);
    // Path P with level 3 gives the item that content has there now, which may differ from the one
    // that was saved.
    return path ? path->GetDefinitionForLevel(onPath->m_pathLevel) : nullptr;
  }
  const auto* direct = dynamic_cast<const GameEntityDefinitionIdentifierDto*>(identifier);
  return direct ? content->m_gameEntities->GetById(direct->m_gameEntityId) : nullptr;
}

}  // namespace mirrowen
