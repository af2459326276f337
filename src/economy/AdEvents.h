#pragma once

#include "foundation/EventDispatcher.h"

namespace mirrowen {

enum class RewardedAdType : int32_t;

namespace GameEvents {

// On the meta game's bus: the player has seen an ad to its end.
struct AdWatched : IEvent {
  RewardedAdType type;
};

// There too: nothing came of one, as it was closed early or went wrong.
struct AdGaveNothing : IEvent {};

}  // namespace GameEvents
}  // namespace mirrowen
