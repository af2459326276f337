#pragma once

#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"

namespace mirrowen {

class BonusItemSettings;
class GameEntity;
class GameEntityDefinition;
class GameplayMergePathDefinition;

// How likely a merge is to give a bubble. Dearer ones are rarer; whoever buys bubbles gets more of their kind
// for a while, and the paths that hard orders need get some more, too.
class BonusItemManager final : public AbstractBoardManagerComponent {
 public:
  // One line of the settings, with what purchases add to it.
  struct SpawnData {
    float baseChance = 0, bonusChance = 0;
    float spawnChance() const { return baseChance + bonusChance; }
  };
  struct BonusItemChance {
    float chance = -1;  // below 0 for an item that never comes in a bubble
    float orderBias = 0;
    SpawnData gem, path;
  };

  BonusItemChance GetSpawnChanceForItem(const GameEntity& item) const;
  // The player has just bought a bubble and merged what was in it: the next one is certain.
  bool IsBubbleChainActiveForItem(const GameEntity& item) const;
  void RegisterPurchase(const GameEntityDefinition& item);

  // For testers: every merge gives a bubble, if it can.
  static inline bool forceBubbleSpawn = false;
  // For testers: the settings line by line. Prices up to the given one, and paths.
  std::vector<std::pair<int32_t, SpawnData>> GemChances() const;
  std::vector<std::pair<const GameplayMergePathDefinition*, SpawnData>> PathChances() const;

 private:
  const BonusItemSettings* settings() const;
  SpawnData gemChance(const BonusItemSettings& settings, int32_t cost) const;
  SpawnData pathChance(const BonusItemSettings& settings, const GameplayMergePathDefinition& path) const;
  // Calls visit(item, age) for all that was bought, the latest first, until it answers false.
  template <class F>
  void eachPurchase(F visit) const;
};

}  // namespace mirrowen
