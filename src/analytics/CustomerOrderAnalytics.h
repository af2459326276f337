#pragma once

#include <string>

#include "services/AnalyticsEvents.h"

namespace mirrowen {

class GameplayOrder;

// What a customer wants and pays, once the order has come ("strt"), could be served ("rdy"), was served
// ("cmpt") or was not in time ("expired").
CustomerOrderEvent describeOrder(const GameplayOrder& order, const std::string& context);

}  // namespace mirrowen
