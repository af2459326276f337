#pragma once

#include <cstdint>

namespace mirrowen {

enum class RewardScopeFlags : int32_t {
  None = 0,
  PrioritiseInItemQueue = 1,  // rewarded board items go to the front of their queue
};

// Says how the rewards granted while it lives are to be handled, to code that is far below the one who
// grants:
//
//   const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
//   rewards.ApplyReward(…);
//
// Scopes may nest; a flag holds as long as one that lives has it.
class RewardScope {
 public:
  explicit RewardScope(RewardScopeFlags flags);
  ~RewardScope();
  RewardScope(const RewardScope&) = delete;
  RewardScope& operator=(const RewardScope&) = delete;

  static RewardScopeFlags Flags();

 private:
  const RewardScopeFlags m_flags;
};

}  // namespace mirrowen
