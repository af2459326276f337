#pragma once

#include "content/framework/VeskItem.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// Names one unique offer: products, conditions and events that name the same one mean the same offer.
class StoreOfferId : public VeskTableItem {
  MIRROWEN_RECORD(StoreOfferId, VeskTableItem)
};

}  // namespace mirrowen
