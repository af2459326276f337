/*
 * Holds the settings for a board's bubbles and the two kinds of entry that the settings list
 * chances in, one by gem price and one by merge path. Chances and bonuses start at 0 and the
 * bubble chain starts switched off, until the content says otherwise.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class GameEntityDefinition;
class GameplayMergePathDefinition;

// Named ahead because the lists in BonusItemSettings refer to these two classes before they are
// defined below.
class GemPriceChance;
class ItemPathChance;

class BonusItemSettings : public VeskTableItem {
 public:
  // How long a bubble lasts before it bursts.
  TimeSpan m_claimTime;
  VeskItemReference<GameEntityDefinition> m_itemToSpawnOnSell;
  VeskItemReference<GameEntityDefinition> m_blockerDefinition;
  int32_t m_bubblesOnBoardLimit = 0;
  float m_maxSpawnChance = 0;
  int32_t m_unlockAtPlayerLevel = 0;
  LocString m_description;
  std::vector<Ref<GemPriceChance>> m_gemPriceChanceData;
  std::vector<Ref<ItemPathChance>> m_itemPathChanceData;
  float m_gemPricePurchaseBonus = 0;
  TimeSpan m_gemPricePurchaseSpan;
  float m_itemPathPurchaseBonus = 0;
  TimeSpan m_itemPathPurchaseSpan;
  float m_hardOrderBonus = 0;
  // Unlike the other numbers here, it starts at 50 and not at 0.
  int32_t m_maxEntriesInPurchaseHistory = 50;
  float m_veryHardOrderBonus = 0;
  bool m_enableBubbleChain = false;
  MIRROWEN_RECORD(BonusItemSettings, VeskTableItem)
};

class GemPriceChance : public VeskItem {
 public:
  // The highest price that the entry is for; the last entry also takes what lies above. With
  // thresholds 10 and 20, a price of 15 falls to the second entry, and so does 30.
  int32_t m_costThreshold = 0;
  float m_spawnChance = 0;
  MIRROWEN_RECORD(GemPriceChance, VeskItem)
};

class ItemPathChance : public VeskItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  float m_spawnChance = 0;
  MIRROWEN_RECORD(ItemPathChance, VeskItem)
};

}  // namespace mirrowen
