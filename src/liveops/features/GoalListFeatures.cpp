/*
 * Implements three lists of goals: the plain collection list, reward tiers, and a bonus bank that
 * follows on from either. Each makes its goals from its content and saves them through the same
 * helpers. The bonus bank stays locked until the list before it is complete, then takes over the
 * score that was left and counts for itself. Goals carry an index that needn't be their place in
 * the list, so code that wants their order compares goalIndex().
 */
#include "liveops/features/GoalListFeatures.h"

#include <algorithm>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/LiveOpFeatures.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"

namespace mirrowen {

std::vector<Ref<LiveOpGoal>> CollectionGoalListLiveOpFeature::makeGoals() const {
  const std::vector<AbstractLiveOpGoalDefinition*> content = definition().GetGoals();
  std::vector<Ref<LiveOpGoal>> goals;
  for (size_t i = 0; i < content.size(); ++i) {
    if (content[i]) {
      // The index is the place in the content. If the second of three entries is empty, the goals
      // have the indices 0 and 2.
      goals.push_back(make<LiveOpGoal>(Ref(content[i]), definition().m_defaultGoalTarget, int32_t(i)));
    } else {
      Log::Error("CollectionGoalListLiveOpFeature: expected a CollectionGoalDefinition.");
    }
  }
  return goals;
}

// The player has seen of each goal that he reached it.
bool CollectionGoalListLiveOpFeature::IsLogicComplete() const {
  return std::ranges::all_of(
      m_goals, [](const auto& goal) { return goal->IsCompleted() && goal->HasRewardBeenAcknowledged(); });
}

bool CollectionGoalListLiveOpFeature::IsTargetValid(const RewardItem& points) const {
  const ILiveOpGoal* goal = ActiveGoal();
  return goal && goal->IsTargetValid(points);
}

int64_t CollectionGoalListLiveOpFeature::TotalScore() const {
  const ILiveOpGoal* active = ActiveGoal();
  if (!active) return 0;
  int64_t score = active->GetCompletedAmount();
  for (const Ref<LiveOpGoal>& goal : m_goals) {
    // Goals before the active one count in full. With goals of 10, 20 and 30 and 5 reached in the
    // third, the score is 10 + 20 + 5 = 35.
    if (goal->goalIndex() < active->goalIndex()) score += goal->GetRequiredAmount();
  }
  return score;
}

bool CollectionGoalListLiveOpFeature::MayClaim(const RewardItem& points) {
  if (!IsTargetValid(points)) return false;
  if (m_event.IsRunningEventLogic()) return true;
  ILiveOpPhase* phase = m_event.GetCurrentPhase();
  // Points that fit but come while the event logic isn't running are refused, and the player gets
  // the popup of the phase instead, unless an action is already under way.
  if (phase && !phase->HasCurrentAction()) phase->ShowPhasePopup();
  return false;
}

void CollectionGoalListLiveOpFeature::save(CollectionGoalListLiveOpFeatureDto& record) const {
  SaveGoals(m_goals, record.m_goalRecords);
}

void CollectionGoalListLiveOpFeature::load(const CollectionGoalListLiveOpFeatureDto& record) {
  LoadGoals(m_goals, record.m_goalRecords);
}

int32_t CollectionGoalListLiveOpFeature::GetMilestoneOrderIndex() const {
  const auto open = std::ranges::find_if(m_goals, [](const auto& goal) { return !goal->IsCompleted(); });
  // When all are completed, the search ends behind the list and the last place is given: with
  // three goals, 2 instead of 3. An empty list gives -1, which milestone() answers with null.
  return std::min(int32_t(open - m_goals.begin()), int32_t(m_goals.size()) - 1);
}

const CollectionGoalDefinition* CollectionGoalListLiveOpFeature::milestone(int32_t index) const {
  if (index < 0 || size_t(index) >= m_goals.size()) return nullptr;
  // The index is a place in m_goals here, not a goalIndex(). The result is also null for a goal
  // whose definition is of another kind, and the callers then fall back to their defaults.
  return dynamic_cast<const CollectionGoalDefinition*>(&m_goals[size_t(index)]->definition());
}

int32_t CollectionGoalListLiveOpFeature::GetConcurrentOrderLimit(int32_t index) const {
  const CollectionGoalDefinition* goal = milestone(index);
  return goal ? goal->m_board_concurrentOrders : -1;
}

PlayerLevelProceduralOrderMode CollectionGoalListLiveOpFeature::GetProceduralOrderMode(int32_t index) const {
  const CollectionGoalDefinition* goal = milestone(index);
  return goal ? goal->m_board_proceduralOrdersMode
              : PlayerLevelProceduralOrderMode::EnabledPredefinedPriority;
}

std::vector<AbstractCustomerOrderDefinition*> CollectionGoalListLiveOpFeature::GetMilestoneOrders(
    int32_t index) const {
  std::vector<AbstractCustomerOrderDefinition*> orders;
  const CollectionGoalDefinition* goal = milestone(index);
  if (!goal) return orders;
  for (const Ref<AbstractCustomerOrderDefinition>& order : goal->m_board_predefinedOrders) {
    // The pointers are borrowed: the content of the goal goes on owning the orders.
    if (order) orders.push_back(order.get());
  }
  return orders;
}

// ---- Reward tiers

std::vector<Ref<LiveOpGoal>> RewardTiersLiveOpFeature::makeGoals() const {
  const auto& content = static_cast<const RewardTiersLiveOpFeatureDefinition&>(definition());
  std::vector<Ref<RewardTierGoalDefinition>> tiers = content.m_rewards;
  // The first reward goes in front even if it is null, as the next line removes empty entries. The
  // indices are counted only after that, so they have no gaps.
  tiers.insert(tiers.begin(), content.m_firstReward);
  std::erase(tiers, nullptr);
  std::vector<Ref<LiveOpGoal>> goals;
  for (const Ref<RewardTierGoalDefinition>& tier : tiers) {
    goals.push_back(make<RewardTierGoal>(tier, content.m_defaultGoalTarget, int32_t(goals.size())));
  }
  return goals;
}

void RewardTiersLiveOpFeature::save(RewardTiersLiveOpFeatureDto& record) const {
  SaveGoals(m_goals, record.m_goalsRecords);
}

void RewardTiersLiveOpFeature::load(const RewardTiersLiveOpFeatureDto& record) {
  LoadGoals(m_goals, record.m_goalsRecords);
}

// ---- The bonus bank

void BonusBankRewardTiersLiveOpFeature::Initialize() {
  // Reward tiers are preferred to a plain collection list. The choice has to come before the base
  // class sets up, because makeGoals() takes its offset from m_goalProvider.
  if (auto* tiers = m_event.TryGetFeatureProcessor<RewardTiersLiveOpFeature>()) {
    m_goalProvider = tiers;
  } else {
    m_goalProvider = m_event.TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>();
  }
  AbstractGoalListLiveOpFeature::Initialize();
}

// Its tiers are counted on from those of the event.
std::vector<Ref<LiveOpGoal>> BonusBankRewardTiersLiveOpFeature::makeGoals() const {
  const auto& content = static_cast<const BonusBankRewardTiersLiveOpFeatureDefinition&>(definition());
  // With 5 goals in the event, the bonus tiers get the indices 5, 6, 7 and so on; without a
  // provider they start at 0.
  const int32_t offset = m_goalProvider ? int32_t(m_goalProvider->definition().GetGoals().size()) : 0;
  const int32_t tiersThatRepeat = content.m_tiersAreRepeating ? int32_t(content.m_rewards.size()) : 0;
  std::vector<Ref<LiveOpGoal>> goals;
  for (size_t i = 0; i < content.m_rewards.size(); ++i) {
    if (!content.m_rewards[i]) continue;
    goals.push_back(make<BonusBankRewardTierGoal>(
        content.m_rewards[i], content.m_defaultGoalTarget, offset + int32_t(i), tiersThatRepeat));
  }
  return goals;
}

std::vector<ILiveOpGoal*> BonusBankRewardTiersLiveOpFeature::Goals() const {
  auto goals = AbstractGoalListLiveOpFeature::Goals();
  // The order in m_goals can differ from that of the indices, so callers get a sorted copy.
  std::ranges::stable_sort(goals, {}, &ILiveOpGoal::goalIndex);
  return goals;
}

void BonusBankRewardTiersLiveOpFeature::Activate() {
  AbstractGoalListLiveOpFeature::Activate();
  // Asked at each activation, so a bank whose event goals were completed earlier is open at once
  // and needs no listener.
  m_isUnlocked = !m_goalProvider || m_goalProvider->HasCompletedAllGoals();
  if (m_isUnlocked) return;
  m_goalProvider->onAllGoalsCompleted.add(m_whileActive, [this](int64_t score) {
    if (std::exchange(m_isUnlocked, true)) return;
    // Remembers which report of the tracker opened the bank, so that onScore() can leave out that
    // one. The flag is already set by now; otherwise AddProgress() would drop the score.
    m_unlockedInReport = m_trackerFeature ? m_trackerFeature->reports() : -1;
    AddProgress(score);
  });
}

// Of the score that unlocked it, it already has what was left.
void BonusBankRewardTiersLiveOpFeature::onScore(int32_t score) {
  // If report 7 completes the event's goals, the bank gets the rest through AddProgress() and
  // ignores report 7 here. Report 8 counts in full. Without this check the opening score would
  // count twice.
  if (m_trackerFeature->reports() != m_unlockedInReport) AbstractGoalListLiveOpFeature::onScore(score);
}

void BonusBankRewardTiersLiveOpFeature::AddProgress(int64_t score) {
  if (m_isUnlocked) AbstractGoalListLiveOpFeature::AddProgress(score);
}

Rewards BonusBankRewardTiersLiveOpFeature::TakeMissedRewards() {
  return givesOnlyHighest() ? Rewards() : AbstractGoalListLiveOpFeature::TakeMissedRewards();
}

// Those that were collected stand behind those that weren't reached yet, whatever their place in the list.
LiveOpGoal* BonusBankRewardTiersLiveOpFeature::currentGoal() const {
  LiveOpGoal* next = nullptr;
  for (const Ref<LiveOpGoal>& goal : m_goals) {
    // Takes the lowest index among the open goals. With the indices 8, 6, 7 in the list and all of
    // them open, that is 6. Null means that none is open.
    if (!goal->IsCompleted() && (!next || goal->goalIndex() < next->goalIndex())) next = goal.get();
  }
  return next;
}

int32_t BonusBankRewardTiersLiveOpFeature::GetMilestoneIndex() const {
  const auto& content = static_cast<const BonusBankRewardTiersLiveOpFeatureDefinition&>(definition());
  const auto byIndex = [](const auto& a, const auto& b) { return a->goalIndex() < b->goalIndex(); };
  if (!content.m_tiersAreRepeating || m_goals.empty()) return int32_t(m_goals.size()) - 1;
  // Repeating tiers answer with their lowest index, whether or not that goal is completed: 6 for
  // the indices 8, 6, 7. Otherwise the line above gives the last place, 2 for three tiers and -1
  // for none.
  return (*std::ranges::min_element(m_goals, byIndex))->goalIndex();
}

void BonusBankRewardTiersLiveOpFeature::save(BonusBankRewardTiersLiveOpFeatureDto& record) const {
  SaveGoals(m_goals, record.m_goalsRecords);
}

void BonusBankRewardTiersLiveOpFeature::load(const BonusBankRewardTiersLiveOpFeatureDto& record) {
  LoadGoals(m_goals, record.m_goalsRecords);
}

}  // namespace mirrowen
