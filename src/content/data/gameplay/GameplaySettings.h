#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class BoardDefinition;
class EntityLayer;
class GameEntityDefinition;
class RewardItem;
class TimerCostDefinition;

// The blockers that bury a board's cells, for the reports on how players dig them out.
class BlockerLists : public VeskItem {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_partialDirtEntities;
  std::vector<VeskItemReference<GameEntityDefinition>> m_fullDirtEntities;
  MIRROWEN_RECORD(BlockerLists, VeskItem)
};

// What holds for all merge boards.
class GenericGameplaySettings : public VeskItem {
 public:
  VeskItemReference<BoardDefinition> m_defaultBoard;
  Ref<VeskAssetReferenceWrapper> m_outOfEnergyPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_itemDetailsPopup;
  Ref<VeskAssetReferenceWrapper> m_itemDetailsGeneratorPopup;
  Ref<VeskAssetReferenceWrapper> m_rateUsPopup;
  Ref<VeskAssetReferenceWrapper> m_choiceChestPopup;
  Ref<VeskAssetReferenceWrapper> m_chestSpawnWarning;
  std::vector<Ref<RewardItem>> m_energyRefillReward;  // read by nothing
  VeskItemReference<EntityLayer> m_defaultLayer;      // of items that name none
  VeskItemReference<TimerCostDefinition> m_generatorTimerCost;
  VeskItemReference<GameEntityDefinition> m_extraCoinDefinition;
  // The info panel's lines.
  LocString m_mergeToReachNextLevelDescription;
  LocString m_itemIsMaxLevelDescription;
  LocString m_recipeComponentDescription;
  LocString m_activationLimitBoosterDescription;
  // In cells: how near to a neighbour a drop still merges with it. None below 0.5.
  float m_mergeOnNeighboursRange = 0;
  Ref<BlockerLists> m_blockerLists;
  MIRROWEN_RECORD(GenericGameplaySettings, VeskItem)
};

}  // namespace mirrowen
