#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class BoardDefinition;
class EntityLayer;
class GameEntityDefinition;
class RewardItem;
class TimerCostDefinition;
class ViewEntityDefinition;

class BlockerLists;

class GenericGameplaySettings : public VeskItem {
 public:
  VeskItemReference<EntityLayer> m_defaultLayer;
  VeskItemReference<TimerCostDefinition> m_generatorTimerCost;
  std::vector<Ref<RewardItem>> m_energyRefillReward;
  Ref<VeskAssetReferenceWrapper> m_outOfEnergyPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_itemDetailsPopup;
  VeskItemReference<GameEntityDefinition> m_extraCoinDefinition;
  Ref<VeskAssetReferenceWrapper> m_itemDetailsGeneratorPopup;
  LocString m_mergeToReachNextLevelDescription;
  LocString m_itemIsMaxLevelDescription;
  float m_mergeOnNeighboursRange = 0;
  Ref<VeskAssetReferenceWrapper> m_rateUsPopup;
  Ref<VeskAssetReferenceWrapper> m_choiceChestPopup;
  VeskItemReference<BoardDefinition> m_defaultBoard;
  LocString m_recipeComponentDescription;
  Ref<BlockerLists> m_blockerLists;
  LocString m_activationLimitBoosterDescription;
  Ref<VeskAssetReferenceWrapper> m_chestSpawnWarning;
  MIRROWEN_RECORD(GenericGameplaySettings, VeskItem)
};

class BlockerLists : public VeskItem {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_partialDirtEntities;
  std::vector<VeskItemReference<GameEntityDefinition>> m_fullDirtEntities;
  MIRROWEN_RECORD(BlockerLists, VeskItem)
};

class GameplayOrderSettings : public VeskItem {
 public:
  int32_t m_defaultAmountOfOrders = 6;
  Color m_partialOrderHighlightColor;  // DRAFT absent: (0, 0, 0, 0)
  Color m_readyOrderHighlightColor;  // DRAFT absent: (0, 0, 0, 0)
  Color m_lockedItemHighlightColor;  // DRAFT absent: (0, 0, 0, 0)
  MIRROWEN_RECORD(GameplayOrderSettings, VeskItem)
};

class GameplaySequences : public VeskItem {
 public:
  VeskItemReference<ViewEntityDefinition> m_merge;
  MIRROWEN_RECORD(GameplaySequences, VeskItem)
};

class BonusItemSpawnChance : public VeskItem {
 public:
  int32_t m_startingLevel = 0;
  float m_spawnChance = 0;
  MIRROWEN_RECORD(BonusItemSpawnChance, VeskItem)
};

}  // namespace mirrowen
