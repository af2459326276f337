#pragma once

#include "content/framework/LocString.h"
#include "engine/Time.h"

namespace mirrowen {

class GameEntityDefinition;
class GameplayMergePathDefinition;

// The chance of a bubble, by what opening it will cost.
class GemPriceChance : public VeskItem {
 public:
  int32_t m_costThreshold = 0;  // the highest price that the entry is for; the last one is for all above
  float m_spawnChance = 0;
  MIRROWEN_RECORD(GemPriceChance, VeskItem)
};

class ItemPathChance : public VeskItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  float m_spawnChance = 0;
  MIRROWEN_RECORD(ItemPathChance, VeskItem)
};

// The bubbles of a board. A bubble holds a second copy of an item that was just merged: the player opens it
// for gems, sells it, or lets it burst. Bubbles that were bought raise the chance of more like them for a
// while.
class BonusItemSettings : public VeskTableItem {
 public:
  int32_t m_unlockAtPlayerLevel = 0;
  TimeSpan m_claimTime;  // until the bubble bursts
  VeskItemReference<GameEntityDefinition> m_itemToSpawnOnSell;
  VeskItemReference<GameEntityDefinition> m_blockerDefinition;  // the bubble itself
  LocString m_description;
  bool m_enableBubbleChain = false;  // merging what was just bought again surely makes a bubble
  int32_t m_bubblesOnBoardLimit = 0;
  float m_maxSpawnChance = 0;
  std::vector<Ref<GemPriceChance>> m_gemPriceChanceData;
  std::vector<Ref<ItemPathChance>> m_itemPathChanceData;
  float m_gemPricePurchaseBonus = 0;
  TimeSpan m_gemPricePurchaseSpan;
  float m_itemPathPurchaseBonus = 0;
  TimeSpan m_itemPathPurchaseSpan;
  float m_hardOrderBonus = 0;
  float m_veryHardOrderBonus = 0;
  int32_t m_maxEntriesInPurchaseHistory = 50;  // read by nothing
  MIRROWEN_RECORD(BonusItemSettings, VeskTableItem)
};

}  // namespace mirrowen
