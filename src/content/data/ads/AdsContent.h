/*
 * Declares two rewarded ad types and a table row without fields of its own.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


enum class RewardedAdType : int32_t {
  Generator = 0,
  Bubble = 1,
};

// DRAFT
class AdPlacementDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AdPlacementDefinition, VeskTableItem)
};

}  // namespace mirrowen
