#pragma once

#include <vector>

#include "board/entities/GameEntity.h"

namespace mirrowen {

class AbstractComponentDto;

// The components that an item takes along into a save.
const ComponentSet& SavedComponents();

// Their records, in the order in which they are saved.
std::vector<Ref<AbstractComponentDto>> SaveComponents(const GameEntity& entity);
// Brings a component back, or adds it. Records of other components change nothing, and numbers that no play
// leads to are put right.
void LoadComponents(GameEntity& entity, const std::vector<Ref<AbstractComponentDto>>& records);

}  // namespace mirrowen
