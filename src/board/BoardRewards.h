#pragma once

namespace mirrowen {

class RewardsManager;

// The rewards that go to a board: its items, which wait beside it until there is room, and places in its
// storage.
void addBoardRewards(RewardsManager& rewards);

}  // namespace mirrowen
