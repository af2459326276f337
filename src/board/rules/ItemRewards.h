#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class ApplyRewardData;
class Contexts;
class GameEntity;
class PlayerMoveEntity;

// Gives what an item brings, and lets it fly from there. The node keeps the flight for its sequence.
void GiveItemReward(GameEntity& item, PlayerMoveEntity& node, const ApplyRewardData& data);

// Coins, gems and other gifts that lie on the board are taken with a tap.
Ref<System> BoardItemRewardSystem(Contexts& contexts);

}  // namespace mirrowen
