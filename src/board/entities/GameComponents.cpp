/*
 * Finds an item's definition through its DefinitionComponent. A missing component, a definition
 * that is gone or one of another class all give null, and thus an empty id.
 */
#include "board/entities/GameComponents.h"

#include "board/entities/GameEntity.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

GameEntityDefinition* GameEntity::definition() const {
  const auto* known = find<DefinitionComponent>();
  return known ? dynamic_cast<GameEntityDefinition*>(known->definition.get()) : nullptr;
}

std::string GameEntity::definitionId() const {
  const GameEntityDefinition* known = definition();
  return known ? known->id() : "";
}

}  // namespace mirrowen
