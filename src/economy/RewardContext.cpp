/*
 * Builds a purchase's context from the enum name of the currency paid.
 */
#include "economy/RewardContext.h"

#include "engine/EnumNames.h"

namespace mirrowen {

RewardContext RewardContext::InGameCost(CurrencyId currency) {
  return RewardContext(std::string(engine::enumName<CurrencyId>(int32_t(currency))));
}

}  // namespace mirrowen
