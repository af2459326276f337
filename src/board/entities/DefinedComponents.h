#pragma once

#include "board/entities/GameEntity.h"

namespace mirrowen {

class AbstractEntityDefinition;
class RecordType;
class ViewEntity;

// Gives an entity the components of its definition, then those that it inherits. What it has already it
// keeps. A component that such entities can't have is logged.
void AddDefinedComponents(GameEntity& entity, const AbstractEntityDefinition& definition);
void AddDefinedComponents(ViewEntity& entity, const AbstractEntityDefinition& definition);

// The index of the item component that such records define; -1 for none.
int32_t GameComponentIndexOf(const RecordType& definitionType);

}  // namespace mirrowen
