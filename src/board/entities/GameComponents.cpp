#include "board/entities/GameComponents.h"

#include "board/entities/GameEntity.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

GameEntityDefinition* GameEntity::definition() const {
  const auto* known = find<DefinitionComponent>();
  return known ? dynamic_cast<GameEntityDefinition*>(known->definition.get()) : nullptr;
}

}  // namespace mirrowen
