/*
 * Gives the members of the former bank's product records their field numbers. Where a member holds
 * a base type that may stand for several derived ones, its entry also names the union that tells
 * them apart: costs, conditions, rewards and presences each have theirs. The products themselves
 * form a further union with tags 0 to 2. BankShops.h is needed for ProductList, which the header
 * only declares by name.
 */
#include "content/data/bank/BankProducts.h"

#include "content/data/bank/BankCosts.h"
#include "content/data/bank/BankPresences.h"
#include "content/data/bank/BankShops.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItem.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers belong to one class, not to a hierarchy: 1 is m_cost in AbstractBankProductDefinition
// and m_isEnabled in the derived BankProductDefinition. Members of the same name differ too, as
// m_rewards is 8 in BankProductDefinition but 7 in BankProductAssetDetailDefinition, so entries
// cannot be copied from one to the other. Numbers may have gaps, and BankProductDefinition uses no
// 3, 5, 9 or 13.
MIRROWEN_FIELDS(MockMetadata,
                FIELD(0, m_priceString),
                FIELD(1, m_title),
                FIELD(2, m_description),
                FIELD(3, m_currencyCode),
                FIELD(4, m_localizedPrice))

MIRROWEN_FIELDS(DynamicPricePointDefinition, FIELD(1, m_mockStoreData), FIELD(2, m_storeId))

MIRROWEN_FIELDS(AbstractBankProductDefinition, FIELD(1, m_cost).of(BankCostDefinitionInheritance))

MIRROWEN_FIELDS(BankProductDefinition,
                FIELD(14, m_displayName),
                FIELD(1, m_isEnabled),
                FIELD(2, m_startConditions).of(DataConditionInheritance),
                FIELD(4, m_endConditions).of(DataConditionInheritance),
                FIELD(6, m_requiredFeaturePackages),
                FIELD(7, m_forceImmediateDownloadOnProductStartCondition),
                FIELD(8, m_rewards).of(RewardItemInheritance),
                FIELD(10, m_valueMultiplierOnCallout),
                FIELD(11, m_maximumStock),
                FIELD(12, m_presenceDefinitions).of(AbstractProductPresenceDefinitionInheritance))

MIRROWEN_FIELDS(DynamicBankProductDefinition)

MIRROWEN_FIELDS(BankProductAssetDetailDefinition,
                FIELD(12, m_displayName),
                FIELD(1, m_bankProduct),
                FIELD(2, m_isEnabled),
                FIELD(3, m_startConditions).of(DataConditionInheritance),
                FIELD(5, m_endConditions).of(DataConditionInheritance),
                FIELD(7, m_rewards).of(RewardItemInheritance),
                FIELD(9, m_valueMultiplierOnCallout),
                FIELD(10, m_presenceDefinitions).of(AbstractProductPresenceDefinitionInheritance))

MIRROWEN_FIELDS(BankOfferABTestDefinition,
                FIELD(1, m_enabled),
                FIELD(2, m_productList),
                FIELD(3, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(BankSectionDefinition,
                FIELD(1, m_template),
                FIELD(3, m_itemTemplate),
                FIELD(2, m_sectionSortPriority))

MIRROWEN_UNION(AbstractBankProductDefinitionInheritance,
               {&AbstractBankProductDefinition::Record, 0},
               {&BankProductDefinition::Record, 1},
               {&DynamicBankProductDefinition::Record, 2})

}  // namespace mirrowen
