/*
 * Describes what the bank sells as plain data records: a product with its conditions, rewards and
 * stock, a test that swaps in a product list under conditions, and a section with its templates
 * and sort priority. The records hold no logic, only members and their starting values.
 * BankProducts.cpp pairs these members with field numbers, so a member added here needs a line
 * there too.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractProductPresenceDefinition;
class DataCondition;
class FeaturePackageDefinition;
class ProductList;
class RewardItem;


class AbstractBankProductDefinition : public VeskTableItem {
 public:
  int32_t m_cost = 0;  // DRAFT union value, member of BankCostDefinitionInheritance
  MIRROWEN_RECORD(AbstractBankProductDefinition, VeskTableItem)
};

class BankProductDefinition : public AbstractBankProductDefinition {
 public:
  // A product starts out enabled, while BankOfferABTestDefinition starts out disabled and has to
  // be turned on.
  bool m_isEnabled = true;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  bool m_forceImmediateDownloadOnProductStartCondition = false;
  std::vector<Ref<RewardItem>> m_rewards;
  float m_valueMultiplierOnCallout = -1.0f;
  // Stays -1 unless something sets it, which keeps an unset stock apart from a stock of 0.
  int32_t m_maximumStock = -1;
  std::vector<Ref<AbstractProductPresenceDefinition>> m_presenceDefinitions;
  LocString m_displayName;  // DRAFT absent: nothing
  MIRROWEN_RECORD(BankProductDefinition, AbstractBankProductDefinition)
};

class BankOfferABTestDefinition : public VeskTableItem {
 public:
  bool m_enabled = false;
  VeskItemReference<ProductList> m_productList;  // DRAFT absent: nothing
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(BankOfferABTestDefinition, VeskTableItem)
};

class BankSectionDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;  // DRAFT absent: nothing
  int32_t m_sectionSortPriority = 0;
  Ref<VeskAssetReferenceWrapper> m_itemTemplate;  // DRAFT absent: nothing
  MIRROWEN_RECORD(BankSectionDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractBankProductDefinitionInheritance;

}  // namespace mirrowen
