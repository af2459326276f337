/*
 * Gives the records for bank products, offer tests and bank sections their field tables, which
 * pair each listed member with a number. It also defines the union declared for bank products.
 * Lists of Ref to a base type, such as the conditions and the rewards, name the union of that type
 * through of(), while the list of required feature packages holds item references and goes
 * without.
 */
#include "content/data/store/BankProducts.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/store/ProductPresenceDefinitions.h"
#include "content/data/store/StoreShops.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// A number has to be unique only within one record: BankProductDefinition derives from this one
// and uses 1 again for m_isEnabled.
MIRROWEN_FIELDS(AbstractBankProductDefinition, FIELD(1, m_cost))

MIRROWEN_FIELDS(BankProductDefinition,
                FIELD(1, m_isEnabled),
                FIELD(2, m_startConditions).of(DataConditionInheritance),
                FIELD(4, m_endConditions).of(DataConditionInheritance),
                FIELD(6, m_requiredFeaturePackages),
                FIELD(7, m_forceImmediateDownloadOnProductStartCondition),
                FIELD(8, m_rewards).of(RewardItemInheritance),
                FIELD(10, m_valueMultiplierOnCallout),
                FIELD(11, m_maximumStock),
                FIELD(12, m_presenceDefinitions).of(AbstractProductPresenceDefinitionInheritance),
                FIELD(14, m_displayName))

MIRROWEN_FIELDS(BankOfferABTestDefinition,
                FIELD(1, m_enabled),
                FIELD(2, m_productList),
                FIELD(3, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(BankSectionDefinition,
                FIELD(1, m_template),
                FIELD(2, m_sectionSortPriority),
                FIELD(3, m_itemTemplate))

MIRROWEN_UNION(AbstractBankProductDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
