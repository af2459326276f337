#pragma once

#include "content/data/rewards/RewardItem.h"
#include "economy/RewardContext.h"
#include "foundation/EventDispatcher.h"
#include "services/WalletEventData.h"

namespace mirrowen {

// On the meta game's bus: one for each reward that a grant gave.
struct RewardAppliedEvent : IEvent {
  Ref<RewardItem> reward;
  RewardContext context;
  std::string rewardId;
  RewardSource source;
};

// The same bus: a sold item was bought back, and the reward for it returned.
struct RewardUndoneEvent : IEvent {
  Ref<RewardItem> reward;
};

namespace GameEvents {

// On the shell's bus, for analytics: one for each grant, with all that it gave.
struct RewardsClaimed : IEvent {
  RewardContext context;
  RewardReason reason;
  std::string rewardId, rewardInstanceId;
  WalletEventData wallet;
};

}  // namespace GameEvents
}  // namespace mirrowen
