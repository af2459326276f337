#pragma once

#include "content/data/conditions/DataCondition.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractStoreConditionTimeFrame;
class AbstractStoreProductDefinition;
class StoreOfferId;

enum class StorePreviousOfferConditionSeenLogic : int32_t {
  NotApplicable = 0,
  HasBeenSeen = 1,
  HasNOTBeenSeen = 2,
};

enum class StorePreviousOfferConditionPurchasedLogic : int32_t {
  NotApplicable = 0,
  HasBeenPurchased = 1,
  HasNotBeenPurchased = 2,
};

enum class StorePreviousOfferConditionActiveLogic : int32_t {
  NotApplicable = 0,
  IsActive = 1,
  NotActive = 2,
};

// The player's history with one thing in the store: seen, bought, on offer now. All that is asked must hold.
class AbstractStoreCondition : public DataCondition {
 public:
  StorePreviousOfferConditionSeenLogic m_seenComparison = StorePreviousOfferConditionSeenLogic::NotApplicable;
  StorePreviousOfferConditionPurchasedLogic m_purchasedComparison =
      StorePreviousOfferConditionPurchasedLogic::NotApplicable;
  StorePreviousOfferConditionActiveLogic m_activeComparison =
      StorePreviousOfferConditionActiveLogic::NotApplicable;
  Ref<AbstractStoreConditionTimeFrame> m_timeFrame;
  MIRROWEN_RECORD(AbstractStoreCondition, DataCondition)

 protected:
  AbstractStoreCondition() = default;
};

class StoreProductCondition : public AbstractStoreCondition {
 public:
  VeskItemReference<AbstractStoreProductDefinition> m_storeProduct;
  MIRROWEN_RECORD(StoreProductCondition, AbstractStoreCondition)
};

class StoreOfferCondition : public AbstractStoreCondition {
 public:
  VeskItemReference<StoreOfferId> m_offerId;
  MIRROWEN_RECORD(StoreOfferCondition, AbstractStoreCondition)
};

// The forerunner of the two above. No list in content can hold it.
class StorePreviousOfferCondition : public DataCondition {
 public:
  VeskItemReference<AbstractStoreProductDefinition> m_storeProduct;
  VeskItemReference<StoreOfferId> m_offerId;
  StorePreviousOfferConditionSeenLogic m_seenRequirement =
      StorePreviousOfferConditionSeenLogic::NotApplicable;
  bool m_canStillBeVisible = false;
  StorePreviousOfferConditionPurchasedLogic m_purchasedRequirement =
      StorePreviousOfferConditionPurchasedLogic::NotApplicable;
  MIRROWEN_RECORD(StorePreviousOfferCondition, DataCondition)
};

// Whether an offer of energy may come up now that the player has run out of it.
class EnergyChaserTriggerCondition : public DataCondition {
 public:
  VeskItemReference<StoreOfferId> m_offerId;
  CurrencyId m_currencyId = CurrencyId::None;
  MIRROWEN_RECORD(EnergyChaserTriggerCondition, DataCondition)
};

}  // namespace mirrowen
