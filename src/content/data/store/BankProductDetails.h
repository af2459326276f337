/*
 * Declares records that only hold data about bank products. The details refer to a product and add
 * start and end conditions, rewards and a display name, while a price point joins a store id with
 * mock data. The conditions are stored here but not evaluated.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractProductPresenceDefinition;
class DataCondition;
class RewardItem;

class DynamicBankProductDefinition;
class MockMetadata;

// DRAFT
class DynamicBankProductDefinition : public VeskTableItem {
  MIRROWEN_RECORD(DynamicBankProductDefinition, VeskTableItem)
};

class MockMetadata : public VeskItem {
 public:
  std::string m_priceString;
  std::string m_title;
  std::string m_description;
  std::string m_currencyCode;
  // A float holds an amount such as 0.99 only approximately, so exact comparisons can fail.
  float m_localizedPrice = 0;
  MIRROWEN_RECORD(MockMetadata, VeskItem)
};

class DynamicPricePointDefinition : public VeskTableItem {
 public:
  Ref<MockMetadata> m_mockStoreData;
  std::string m_storeId;
  MIRROWEN_RECORD(DynamicPricePointDefinition, VeskTableItem)
};

class BankProductAssetDetailDefinition : public VeskTableItem {
 public:
  VeskItemReference<DynamicBankProductDefinition> m_bankProduct;
  // Starts as true, so details are enabled unless set otherwise.
  bool m_isEnabled = true;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<RewardItem>> m_rewards;
  // Starts at -1, so code that shows or multiplies by it must allow for a negative value.
  float m_valueMultiplierOnCallout = -1;
  std::vector<Ref<AbstractProductPresenceDefinition>> m_presenceDefinitions;
  LocString m_displayName;
  MIRROWEN_RECORD(BankProductAssetDetailDefinition, VeskTableItem)
};

}  // namespace mirrowen
