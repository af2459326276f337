#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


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

class AbstractStoreCondition : public VeskTableItem {
 public:
  StorePreviousOfferConditionSeenLogic m_seenComparison = {};
  StorePreviousOfferConditionPurchasedLogic m_purchasedComparison = {};
  StorePreviousOfferConditionActiveLogic m_activeComparison = {};
  int32_t m_timeFrame = 0;  // DRAFT time-frame union value
  MIRROWEN_RECORD(AbstractStoreCondition, VeskTableItem)
};

}  // namespace mirrowen
