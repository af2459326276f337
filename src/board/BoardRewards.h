#pragma once

#include <vector>

#include "engine/Object.h"
#include "foundation/Engine.h"

namespace mirrowen {

class LevelLayoutItem;
class RewardItem;
class RewardsManager;

// The rewards that go to a board: its items, which wait beside it until there is room, and places in its
// storage.
void addBoardRewards(RewardsManager& rewards);

// The board items that a reward gives at this moment; none for other kinds of rewards.
std::vector<Ref<LevelLayoutItem>> GetItems(const RewardItem& reward);

}  // namespace mirrowen
