#pragma once

#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;
class GameEntity;

// What the item that a merge has made takes over from those that were merged.
using Inherit = void (*)(const std::vector<GameEntity*>& merged, GameEntity& result);
Ref<System> MergeInheritanceSystem(Contexts& contexts, Inherit inherit);

// A merge shakes its own cell and the four beside it.
Ref<System> NewMatchBlastSystem(Contexts& contexts);

// Merges sound higher, the further up their path they lead.
Ref<System> MergeSoundSystem(Contexts& contexts);

// Of the item that a merge has made, by its level from 0.
float MergePitch(int32_t level);

// From some level on, a merge also gives a coin.
Ref<System> ExtraCoinGenerationSystem(Contexts& contexts);

// Counts merges in a row, in which each goes on with what the one before has made.
Ref<System> MatchChainSystem(Contexts& contexts);

}  // namespace mirrowen
