#pragma once

#include "engine/Json.h"

namespace mirrowen {

class AnalyticsEventData;

// What the game is like, for the events that tell of it.

// Of this moment, for all events. Settles which board the event is about.
void addSessionContext(AnalyticsEventData& event);

// These need the meta game, and are of the moment at which the event leaves.
engine::Json progressionContext();
engine::Json walletContext();
void addBoardContext(AnalyticsEventData& event);

}  // namespace mirrowen
