#pragma once

#include "board/entities/GameEntity.h"

namespace mirrowen {

class AbstractEntityDefinition;
class RecordType;
class ViewEntity;

// Gives an entity the components of its definition, then those that it inherits; of two of a kind the first
// counts. What it has already it keeps, or gets anew if that is wanted. A component that such entities can't
// have is logged.
void AddDefinedComponents(GameEntity& entity,
                          const AbstractEntityDefinition& definition,
                          bool overwriteDuplicates = false);
void AddDefinedComponents(ViewEntity& entity,
                          const AbstractEntityDefinition& definition,
                          bool overwriteDuplicates = false);

// The index of the item component that such records define; -1 for none.
int32_t GameComponentIndexOf(const RecordType& definitionType);

}  // namespace mirrowen
