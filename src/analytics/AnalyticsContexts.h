#pragma once

#include "engine/Json.h"

namespace mirrowen {

class AnalyticsEventData;

// What the game is like, for the events that tell of it.
engine::Json sessionContext(const AnalyticsEventData& event);
engine::Json progressionContext();
engine::Json walletContext();
void addBoardContext(AnalyticsEventData& event);

}  // namespace mirrowen
