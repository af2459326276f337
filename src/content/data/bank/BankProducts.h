/*
 * Declares the products of the former bank and the records around them. A product takes its cost
 * from a common base and comes in two forms: one holds its name, conditions, rewards and presences
 * itself, the other holds only the cost and has separate detail records refer to it. Costs,
 * conditions, rewards and presences are kept through base types, so their concrete kind is known
 * only from the object.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

namespace bank {
class BankCostDefinition;
}

class AbstractProductPresenceDefinition;
class DataCondition;
class FeaturePackageDefinition;
class ProductList;
class RewardItem;

// The former bank: no code offers these any more, but content and saves of its time name them.

class MockMetadata : public VeskItem {
 public:
  std::string m_priceString;
  std::string m_title;
  std::string m_description;
  std::string m_currencyCode;
  // The price as a number, stored apart from the text in m_priceString; nothing here keeps the two
  // in step.
  float m_localizedPrice = 0;
  MIRROWEN_RECORD(MockMetadata, VeskItem)
};

class DynamicPricePointDefinition : public VeskTableItem {
 public:
  Ref<MockMetadata> m_mockStoreData;
  std::string m_storeId;
  MIRROWEN_RECORD(DynamicPricePointDefinition, VeskTableItem)
};

class AbstractBankProductDefinition : public VeskTableItem {
 public:
  Ref<bank::BankCostDefinition> m_cost;
  MIRROWEN_RECORD(AbstractBankProductDefinition, VeskTableItem)

 protected:
  AbstractBankProductDefinition() = default;
};

class BankProductDefinition : public AbstractBankProductDefinition {
 public:
  LocString m_displayName;
  bool m_isEnabled = true;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  bool m_forceImmediateDownloadOnProductStartCondition = false;
  std::vector<Ref<RewardItem>> m_rewards;
  // Starts at -1, so a multiplier that was never set can be told from 0 and from 1.
  float m_valueMultiplierOnCallout = -1;
  // Starts at -1, so an unset stock differs from a stock of 0.
  int32_t m_maximumStock = -1;
  std::vector<Ref<AbstractProductPresenceDefinition>> m_presenceDefinitions;
  MIRROWEN_RECORD(BankProductDefinition, AbstractBankProductDefinition)
};

// Adds nothing to the inherited cost. What the player would see or receive is in the
// BankProductAssetDetailDefinition rows that refer to it, and several rows may share one product.
class DynamicBankProductDefinition : public AbstractBankProductDefinition {
  MIRROWEN_RECORD(DynamicBankProductDefinition, AbstractBankProductDefinition)
};

// Not derived from AbstractBankProductDefinition, so it has no cost of its own and no tag in the
// product union; the cost is reached through m_bankProduct.
class BankProductAssetDetailDefinition : public VeskTableItem {
 public:
  LocString m_displayName;
  VeskItemReference<DynamicBankProductDefinition> m_bankProduct;
  bool m_isEnabled = true;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<RewardItem>> m_rewards;
  float m_valueMultiplierOnCallout = -1;
  std::vector<Ref<AbstractProductPresenceDefinition>> m_presenceDefinitions;
  MIRROWEN_RECORD(BankProductAssetDetailDefinition, VeskTableItem)
};

class BankOfferABTestDefinition : public VeskTableItem {
 public:
  // Off unless content turns it on, the reverse of m_isEnabled on the products.
  bool m_enabled = false;
  VeskItemReference<ProductList> m_productList;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(BankOfferABTestDefinition, VeskTableItem)
};

class BankSectionDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  Ref<VeskAssetReferenceWrapper> m_itemTemplate;
  int32_t m_sectionSortPriority = 0;
  MIRROWEN_RECORD(BankSectionDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractBankProductDefinitionInheritance;

}  // namespace mirrowen
