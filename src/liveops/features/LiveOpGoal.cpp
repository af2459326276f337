/*
 * Tracks what the player has of one goal: an amount growing towards the target in content, then
 * the marks for acknowledged and collected rewards. Setting a mark a second time raises nothing,
 * because std::exchange hands back the old value and the method returns early. A tier adds a
 * separate mark for its premium reward, and a repeating bank tier wipes its state once a prize is
 * taken and goes on under a higher index. ToDto and FromDto carry this state to and from records,
 * while targets and rewards are read from the definition.
 */
#include "liveops/features/LiveOpGoal.h"

#include <algorithm>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "save/records/economy/LiveOpGoalRecords.h"

namespace mirrowen {

LiveOpGoal::LiveOpGoal(Ref<AbstractLiveOpGoalDefinition> definition, Targets targets, int32_t index)
    : m_definition(std::move(definition)), m_targets(std::move(targets)), m_goalIndex(index) {}

LiveOpGoal::~LiveOpGoal() = default;

const AbstractLiveOpGoalDefinition& LiveOpGoal::definition() const { return *m_definition; }

Ref<RewardDefinition> LiveOpGoal::reward() const { return m_definition->m_reward; }

int64_t LiveOpGoal::GetRequiredAmount() const { return m_definition->m_targetAmount; }

bool LiveOpGoal::IsRewardlessGoal() const {
  const auto isEmpty = [](const Ref<RewardDefinition>& reward) {
    return !reward || reward->m_rewardItems.empty();
  };
  return isEmpty(m_definition->m_reward) && isEmpty(m_definition->m_premiumReward);
}

// Besides the amount, the marks count too. A goal saved as reached at 50 of 50 stays completed
// when content later asks for 80, because m_wasReached was loaded as true.
bool LiveOpGoal::IsCompleted() const {
  return m_collectedAmount >= GetRequiredAmount() || m_wasReached || m_acknowledged || m_collected;
}

// Returns what was really added, so that the caller can pass the rest on. With 90 of 100 and an
// increase of 25 the amount stops at 100 and the result is 10. The result is negative when the
// target has shrunk below the amount: 80 held, a target of 50 and an increase of 0 give -30.
int64_t LiveOpGoal::IncreaseCollectedAmount(int64_t increase, bool allowOverfill) {
  const int64_t before = m_collectedAmount;
  m_collectedAmount += increase;
  // Once points are taken away, the saved mark no longer holds the goal completed, and the amount
  // counts again.
  if (increase < 0) m_wasReached = false;
  if (!allowOverfill) m_collectedAmount = std::clamp<int64_t>(m_collectedAmount, 0, GetRequiredAmount());
  onChange.raise();
  return m_collectedAmount - before;
}

void LiveOpGoal::SetRewardAsAcknowledged() {
  if (std::exchange(m_acknowledged, true)) return;
  onRewardAcknowledged.raise(*this);
  onChange.raise();
}

void LiveOpGoal::SetRewardAsCollected() {
  if (std::exchange(m_collected, true)) return;
  // Collecting implies acknowledging, so listeners for that hear of it first if it was skipped.
  if (!std::exchange(m_acknowledged, true)) onRewardAcknowledged.raise(*this);
  OnCollected();
  onRewardCollected.raise(*this);
  onChange.raise();
}

// Raises no event itself: the callers that change a live goal raise onChange afterwards.
void LiveOpGoal::startAgain(int32_t goalIndex) {
  m_goalIndex = goalIndex;
  m_collectedAmount = 0;
  m_acknowledged = m_collected = m_wasReached = false;
}

// What the player did. A goal without rewards counts as collected only until content gives it some.
void LiveOpGoal::fill(LiveOpGoalRecordDto& record) const {
  record.m_collectedAmount = m_collectedAmount;
  record.m_hasBeenCollected = m_collected;
  record.m_hasBeenAcknowledged = m_acknowledged;
  // Stores the computed answer and not m_wasReached, which is how reaching the target in this
  // session survives a later change of content.
  record.m_hasBeenReached = IsCompleted();
}

Ref<LiveOpGoalRecordDto> LiveOpGoal::ToDto() const {
  const auto record = make<LiveOpGoalRecordDto>();
  fill(*record);
  return record;
}

void LiveOpGoal::FromDto(const LiveOpGoalRecordDto& record) {
  m_collectedAmount = record.m_collectedAmount;
  m_collected = record.m_hasBeenCollected;
  m_acknowledged = record.m_hasBeenAcknowledged || m_collected;
  m_wasReached = record.m_hasBeenReached;
}

bool RewardTierGoal::IsTargetValid(const RewardItem& reward) const {
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward);
  return currency && currency->Currency() == CurrencyId::SeasonPassPoint;
}

Ref<RewardDefinition> RewardTierGoal::premiumReward() const { return definition().m_premiumReward; }

void RewardTierGoal::SetPremiumRewardAsCollected() {
  if (std::exchange(m_premiumCollected, true)) return;
  onPremiumRewardCollected.raise(*this);
  onChange.raise();
}

Ref<LiveOpGoalRecordDto> RewardTierGoal::ToDto() const {
  const auto record = make<RewardTierGoalRecordDto>();
  fill(*record);
  record->m_hasPremiumRewardBeenCollected = m_premiumCollected;
  return record;
}

void RewardTierGoal::FromDto(const LiveOpGoalRecordDto& record) {
  LiveOpGoal::FromDto(record);
  // A record of another type leaves the premium mark as it is.
  if (const auto* tier = dynamic_cast<const RewardTierGoalRecordDto*>(&record)) {
    m_premiumCollected = tier->m_hasPremiumRewardBeenCollected;
  }
}

BonusBankRewardTierGoal::BonusBankRewardTierGoal(Ref<AbstractLiveOpGoalDefinition> definition,
                                                 Targets targets,
                                                 int32_t index,
                                                 int32_t tiersThatRepeat)
    : RewardTierGoal(std::move(definition), std::move(targets), index), m_tiersThatRepeat(tiersThatRepeat) {}

void BonusBankRewardTierGoal::OnCollected() {
  if (m_tiersThatRepeat == 0) return;
  // With three repeating tiers, the tier at index 4 becomes the one at 7, then 10. The steps equal
  // the bank's size, so the tiers never share an index.
  startAgain(goalIndex() + m_tiersThatRepeat);
  m_premiumCollected = false;
}

void BonusBankRewardTierGoal::SetPremiumRewardAsCollected() {
  RewardTierGoal::SetPremiumRewardAsCollected();
  // Taking the premium prize restarts the whole tier, its points included. Premium listeners have
  // been called by then and saw the old index, whereas onRewardCollected comes after the restart.
  // The second onChange reports the state after it.
  OnCollected();
  onChange.raise();
}

Ref<LiveOpGoalRecordDto> BonusBankRewardTierGoal::ToDto() const {
  const auto record = make<BonusBankRewardTierGoalRecordDto>();
  fill(*record);
  record->m_hasPremiumRewardBeenCollected = m_premiumCollected;
  record->m_goalIndexOverride = goalIndex();
  return record;
}

void BonusBankRewardTierGoal::FromDto(const LiveOpGoalRecordDto& record) {
  const auto* tier = dynamic_cast<const BonusBankRewardTierGoalRecordDto*>(&record);
  // Must come before the base class loads, since startAgain clears the amount and marks that the
  // record is about to restore.
  if (tier && tier->m_goalIndexOverride >= 0) startAgain(tier->m_goalIndexOverride);
  RewardTierGoal::FromDto(record);
}

}  // namespace mirrowen
