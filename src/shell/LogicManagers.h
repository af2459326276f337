#pragma once

namespace mirrowen {

class RewardsManager;

// Makes, maps and initialises all managers of the meta game.
void makeLogicManagers();
// What the rooms above the economy can grant.
void addRewards(RewardsManager& rewards);

}  // namespace mirrowen
