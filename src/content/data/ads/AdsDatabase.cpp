/*
 * Describes the ads records field by field, so that generic code can reach their members without
 * knowing the classes. The database's two lists refer to rows of AdTypeMap; such a row holds
 * conditions and placement configs, and each config pairs a board with a reference to an
 * AdPlacementDefinition. The configs come in several classes, which AdPlacementConfigInheritance
 * lists with a number for each. AdCostCutoffPlacementConfig isn't among them: it only hands its
 * cutoff down to the bubble and generator configs.
 */
#include "content/data/ads/AdsDatabase.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Each entry ties a number to a member. The numbers are written out and don't follow from the
// position, as AdsDatabase below shows with 3, 1, 5, 2, 4, so moving an entry doesn't renumber it.
MIRROWEN_FIELDS(AdPlacementDefinition,
                FIELD(1, m_refreshSchedule),
                FIELD(2, m_maxAdsPerCycle),
                FIELD(3, m_hasCooldown),
                FIELD(4, m_cooldownBetweenAds),
                FIELD(5, m_featureFlag))

MIRROWEN_FIELDS(AdPlacementConfig, FIELD(0, m_boardType), FIELD(1, m_placement))

MIRROWEN_FIELDS(AdStoreItemPlacementConfig)

MIRROWEN_FIELDS(AdStoreCardPackPlacementConfig)

MIRROWEN_FIELDS_BEFORE_BASE(AdEnergyPlacementConfig, 3, FIELD(2, m_rewardAmount))

MIRROWEN_FIELDS(AdEnergyDiscountPlacementConfig,
                FIELD(1, m_energyDiscountValue),
                FIELD(2, m_oneTimeEnergyDiscount))

MIRROWEN_FIELDS(AdCostCutoffPlacementConfig, FIELD(1, m_costCutoff))

MIRROWEN_FIELDS(AdBubblePlacementConfig)

MIRROWEN_FIELDS(AdGeneratorPlacementConfig)

MIRROWEN_FIELDS(AdBoardItemShopRefreshPlacementConfig)

MIRROWEN_UNION(AdPlacementConfigInheritance,
               {&AdPlacementConfig::Record, 0},
               {&AdStoreItemPlacementConfig::Record, 1},
               {&AdEnergyPlacementConfig::Record, 2},
               {&AdEnergyDiscountPlacementConfig::Record, 3},
               {&AdBubblePlacementConfig::Record, 4},
               {&AdGeneratorPlacementConfig::Record, 5},
               {&AdBoardItemShopRefreshPlacementConfig::Record, 6},
               {&AdStoreCardPackPlacementConfig::Record, 7})

MIRROWEN_FIELDS_BEFORE_BASE(AdTypeMap,
                            7,
                            FIELD(8, m_conditions).of(DataConditionInheritance),
                            FIELD(14, m_isOverride),
                            FIELD(15, m_adPlacementConfigs).of(AdPlacementConfigInheritance))

MIRROWEN_FIELDS(AdsConfig, FIELD(0, m_adServiceInitialiseDelay))

MIRROWEN_FIELDS(AdsDatabase,
                FIELD(3, m_adsConfig),
                FIELD(1, m_adTypeMapList),
                FIELD(5, m_overrideAdTypeMapList),
                FIELD(2, m_adPlacements),
                FIELD(4, m_adTypeMaps))

}  // namespace mirrowen
