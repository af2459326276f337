#pragma once

#include <vector>

#include "engine/Object.h"
#include "foundation/Engine.h"

namespace mirrowen {

class LevelLayoutItem;
class RewardItemStoryCustomerItem;
class RewardsManager;

// The rewards that go to a board: its items, which wait beside it until there is room, and places in its
// storage.
void addBoardRewards(RewardsManager& rewards);

// What the reward is at this moment.
std::vector<Ref<LevelLayoutItem>> GetItemsForStoryCustomer(const RewardItemStoryCustomerItem& reward);

}  // namespace mirrowen
