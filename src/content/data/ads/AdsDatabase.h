#pragma once

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DailyScheduleDefinition;
class DataCondition;
class FeatureDefinition;

enum class RewardedAdType : int32_t {
  MainEnergy = 0,
  MainBubble = 1,
  MainGenerator = 2,
  StoreItem = 3,
  MainBoardItemShopRefresh = 4,
  ArcadeEnergy = 5,
  ToyshopEnergy = 6,
  MainEnergyDiscount = 7,
  ArcadeEnergyDiscount = 8,
  ToyshopEnergyDiscount = 9,
  ArcadeGenerator = 10,
  ToyshopGenerator = 11,
  ArcadeBubble = 12,
  ToyshopBubble = 13,
  ArcadeBoardItemShopRefresh = 14,
  ToyshopBoardItemShopRefresh = 15,
  StoreCardPack = 16,
  Count = 17,  // also: no type
};

// A place in the game that offers an ad for a reward, and how often.
class AdPlacementDefinition : public VeskTableItem {
 public:
  // The ads watched are counted anew every cycle. Without a schedule there is neither a limit nor a cooldown.
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  int32_t m_maxAdsPerCycle = 1;
  bool m_hasCooldown = false;
  TimeSpan m_cooldownBetweenAds;
  VeskItemReference<FeatureDefinition> m_featureFlag;
  MIRROWEN_RECORD(AdPlacementDefinition, VeskTableItem)
};

// Which placement serves one type of ad on one board.
class AdPlacementConfig : public VeskItem {
 public:
  BoardType m_boardType = BoardType::Main;
  VeskItemReference<AdPlacementDefinition> m_placement;
  MIRROWEN_RECORD(AdPlacementConfig, VeskItem)

 protected:
  AdPlacementConfig() = default;
};

class AdStoreItemPlacementConfig : public AdPlacementConfig {
  MIRROWEN_RECORD(AdStoreItemPlacementConfig, AdPlacementConfig)
};

class AdStoreCardPackPlacementConfig : public AdPlacementConfig {
  MIRROWEN_RECORD(AdStoreCardPackPlacementConfig, AdPlacementConfig)
};

class AdEnergyPlacementConfig : public AdPlacementConfig {
 public:
  int32_t m_rewardAmount = 0;
  MIRROWEN_RECORD(AdEnergyPlacementConfig, AdPlacementConfig)
};

class AdEnergyDiscountPlacementConfig : public AdPlacementConfig {
 public:
  float m_energyDiscountValue = 0;  // the part of the price that the ad saves, from 0 to 1
  bool m_oneTimeEnergyDiscount = false;
  MIRROWEN_RECORD(AdEnergyDiscountPlacementConfig, AdPlacementConfig)
};

// Ads that spare the player a payment, but not one above the cutoff.
class AdCostCutoffPlacementConfig : public AdPlacementConfig {
 public:
  int32_t m_costCutoff = 0;
  MIRROWEN_RECORD(AdCostCutoffPlacementConfig, AdPlacementConfig)

 protected:
  AdCostCutoffPlacementConfig() = default;
};

class AdBubblePlacementConfig : public AdCostCutoffPlacementConfig {
  MIRROWEN_RECORD(AdBubblePlacementConfig, AdCostCutoffPlacementConfig)
};

class AdGeneratorPlacementConfig : public AdCostCutoffPlacementConfig {
  MIRROWEN_RECORD(AdGeneratorPlacementConfig, AdCostCutoffPlacementConfig)
};

class AdBoardItemShopRefreshPlacementConfig : public AdPlacementConfig {
  MIRROWEN_RECORD(AdBoardItemShopRefreshPlacementConfig, AdPlacementConfig)
};

extern const IVeskUnion AdPlacementConfigInheritance;

// The ads on offer while its conditions hold.
class AdTypeMap : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  bool m_isOverride = false;  // unread: the database's list that names it decides
  std::vector<Ref<AdPlacementConfig>> m_adPlacementConfigs;
  MIRROWEN_RECORD(AdTypeMap, VeskTableItem)
};

class AdsConfig : public VeskItem {
 public:
  float m_adServiceInitialiseDelay = 2;  // seconds after the first frame of the map
  MIRROWEN_RECORD(AdsConfig, VeskItem)
};

class AdsDatabase : public VeskDatabase {
 public:
  explicit AdsDatabase(std::string id = "AdsDatabase") : VeskDatabase(std::move(id)) {}

  Ref<AdsConfig> m_adsConfig;
  // The first that applies is the default; all that apply of the others are laid over it, in order.
  std::vector<VeskItemReference<AdTypeMap>> m_adTypeMapList;
  std::vector<VeskItemReference<AdTypeMap>> m_overrideAdTypeMapList;
  const Ref<VeskTable<AdPlacementDefinition>> m_adPlacements =
      addTable<AdPlacementDefinition>("adPlacements");
  const Ref<VeskTable<AdTypeMap>> m_adTypeMaps = addTable<AdTypeMap>("adTypeMaps");
  MIRROWEN_RECORD(AdsDatabase, VeskDatabase)
};

}  // namespace mirrowen
