/*
 * Moves a player through the goals of a live event in the order of the list: points go to the
 * first open goal, and what it can't take runs on to the next. Initialize makes the goals once it
 * has found the tracker; Activate then listens to that tracker, and each score ends up in
 * AddProgress or RemoveProgress. Being reached, acknowledged and collected are separate states of
 * a goal, and which goal is shown, paid or reported depends on them. Points that come after the
 * last goal wait in m_surplus, unless that goal may overfill, so that a later loss uses them up
 * first.
 */
#include <algorithm>

#include "content/data/liveops/GoalTrackerComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/AnalyticsEvents.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

using GoalList = AbstractGoalListLiveOpFeature;

// Without the tracker no goals are made, so the methods below have to cope with an empty list.
void GoalList::Initialize() {
  m_trackerFeature = m_event.features().find<TrackerLiveOpFeature>(FeatureId());
  if (!m_trackerFeature) {
    Log::Error("AbstractGoalListLiveOpFeature: missing TrackerLiveOpFeature");
    return;
  }
  m_goals = makeGoals();
  for (const Ref<LiveOpGoal>& goal : m_goals) {
    applyEventItems(m_event.eventDefinition(), goal->definition().m_reward.get());
    applyEventItems(m_event.eventDefinition(), goal->definition().m_premiumReward.get());
    goal->onChange.add(*this, [this] { RegisterChange(); });
    trackRewards(*goal, m_event, *this);
  }
}

void GoalList::Activate() {
  if (m_trackerFeature)
    m_trackerFeature->onTrackerUpdate.add(m_whileActive, [this](int32_t score) { onScore(score); });
}

// Widened before the sign is turned, as the negative of the smallest int32_t doesn't fit into an
// int32_t.
void GoalList::onScore(int32_t score) { score < 0 ? RemoveProgress(-int64_t(score)) : AddProgress(score); }

std::vector<ILiveOpGoal*> GoalList::Goals() const {
  std::vector<ILiveOpGoal*> goals;
  for (const Ref<LiveOpGoal>& goal : m_goals) goals.push_back(goal.get());
  return goals;
}

// The first goal for which that holds, or null.
template <class F>
static LiveOpGoal* first(const std::vector<Ref<LiveOpGoal>>& goals, F holds) {
  const auto found = std::ranges::find_if(goals, [&](const Ref<LiveOpGoal>& goal) { return holds(*goal); });
  return found == goals.end() ? nullptr : found->get();
}

LiveOpGoal* GoalList::currentGoal() const {
  return first(m_goals, [](const LiveOpGoal& goal) { return !goal.IsCompleted(); });
}

LiveOpGoal* GoalList::completeUnacknowledgedGoal() const {
  return static_cast<LiveOpGoal*>(GetCompleteUnacknowledgedGoal());
}

// A goal that was reached but not acknowledged comes before the open one, so the player sees what
// he has done before what is next. When neither exists it is the last goal, or null for an empty
// list.
ILiveOpGoal* GoalList::ActiveGoal() const {
  if (LiveOpGoal* toShow = completeUnacknowledgedGoal()) return toShow;
  if (LiveOpGoal* next = currentGoal()) return next;
  return m_goals.empty() ? nullptr : m_goals.back().get();
}

// Also true for an empty list, which has no open goal and none uncollected.
bool GoalList::HasCollectedAllGoals() const {
  return !currentGoal() &&
         std::ranges::all_of(m_goals, [](const auto& goal) { return goal->HasRewardBeenCollected(); });
}

float GoalList::GetTotalProgress() const {
  int64_t completed = 0, required = 0;
  for (const Ref<LiveOpGoal>& goal : m_goals) {
    completed += goal->GetCompletedAmount();
    required += goal->GetRequiredAmount();
  }
  // Goals of 10 and 30 points that hold 10 and 6 give 16 / 40 = 0.4.
  return required > 0 ? float(completed) / float(required) : 0;
}

std::string GoalList::GetProgressString(int64_t secondaryGoalProviderOverflowAmount) const {
  // Here the open goal comes first, the other way round than in ActiveGoal, so a countdown already
  // belongs to the next goal while the last one reached still waits to be acknowledged.
  const ILiveOpGoal* goal = currentGoal() ? currentGoal() : ActiveGoal();
  if (!goal) return {};
  const auto* component = m_event.eventDefinition().GetComponent<GoalStringFormatLiveOpComponent>();
  const auto format = component ? component->m_format : LiveOpGoalStringFormat::FROM_SLASH_TO_OVERCOUNT;
  const int64_t completed = goal->GetCompletedAmount(), required = goal->GetRequiredAmount();
  if (format == LiveOpGoalStringFormat::COUNTDOWN) {
    if (completed < required) return std::to_string(required - completed);
    // Only a component can ask for COUNTDOWN, since the default is another format, so it isn't
    // null here.
    return component->m_goalDoneTextForCountdown.hasReference()
               ? Loc::Translate(component->m_goalDoneTextForCountdown)
               : Loc::GetTranslationById("ui-done");
  }
  if (format == LiveOpGoalStringFormat::FROM_SLASH_TO) {
    return std::to_string(completed) + "/" + std::to_string(required);
  }
  // Sets the points of all goals not yet acknowledged against the goal that is shown. With goals
  // of 10 and 20 and no overflow, 15 points read "15/10" while the first waits to be acknowledged,
  // and "5/20" afterwards.
  const int64_t collected = GetCollectedGoalCurrency() + secondaryGoalProviderOverflowAmount;
  return std::to_string(collected) + "/" + std::to_string(ActiveGoal()->GetRequiredAmount());
}

int64_t GoalList::GetCollectedGoalCurrency() const {
  int64_t collected = 0;
  for (const Ref<LiveOpGoal>& goal : m_goals) {
    if (!goal->HasRewardBeenAcknowledged()) collected += goal->GetCompletedAmount();
  }
  return collected;
}

void GoalList::AddProgress(int64_t score) {
  // Then the last goal never ends.
  const bool mayOverfill = m_trackerFeature && m_trackerFeature->definition().m_trackFinalGoalIndefinitely;
  // Surplus only means something while no goal is open; once one is open again, the old points are
  // dropped.
  if (currentGoal()) m_surplus = 0;
  // Goals of 10 and 20 that get 15 points: the first takes 10 and is told as complete, the second
  // takes 5, stays open and ends the loop. The open goal is looked up anew each round, so if a
  // listener reopens goals, they take what is left.
  while (LiveOpGoal* goal = score > 0 ? currentGoal() : nullptr) {
    score -= goal->IncreaseCollectedAmount(score, false);
    if (!goal->IsCompleted()) break;
    trackMilestone(m_event, goal->goalIndex(), LiveOpsMilestoneCompleteEventContext::EventGoalCompleted);
    onGoalComplete.raise(*goal);
    tellMeta(LiveOpGameEvents::GoalComplete{{}, &m_event, goal});
    if (!currentGoal() && !mayOverfill) onAllGoalsCompleted.raise(score);
  }
  if (score > 0 && !currentGoal()) {
    if (mayOverfill && !m_goals.empty()) {
      m_goals.back()->IncreaseCollectedAmount(score, true);
    } else {
      m_surplus += score;
    }
  }
  onGoalProgress.raise(currentGoal());
}

// From the goal that the player works on backwards.
void GoalList::RemoveProgress(int64_t score) {
  // Surplus goes first, as no goal has counted it. With goals that hold 10 and 5 and no surplus, a
  // loss of 8 takes 5 from the second and 3 from the first.
  const int64_t uncounted = std::min(score, m_surplus);
  m_surplus -= uncounted;
  score -= uncounted;
  for (auto goal = m_goals.rbegin(); goal != m_goals.rend() && score > 0; ++goal) {
    const int64_t removed = std::min(score, (*goal)->GetCompletedAmount());
    if (removed > 0) score += (*goal)->IncreaseCollectedAmount(-removed, true);
  }
  onGoalProgress.raise(currentGoal());
}

void GoalList::AcknowledgeCompleteGoal() {
  if (LiveOpGoal* goal = completeUnacknowledgedGoal()) goal->SetRewardAsAcknowledged();
}

bool GoalList::AwardCompleteGoal() {
  LiveOpGoal* goal = completeUnacknowledgedGoal();
  auto* rewards = Injection::Get<RewardsManager>();
  if (!goal || !rewards) return false;
  const Ref<RewardDefinition> reward = goal->reward();
  const std::string what = std::to_string(goal->goalIndex());
  // If the grant fails the goal stays uncollected and can be tried again. A goal without a reward
  // needs no grant and just counts as collected.
  if (reward && !rewards->ApplyReward(liveOpGrant(m_event, reward->m_rewardItems, what))) return false;
  goal->SetRewardAsCollected();
  return true;
}

static void add(const Ref<RewardDefinition>& reward, Rewards& rewards) {
  if (reward) rewards.insert(rewards.end(), reward->m_rewardItems.begin(), reward->m_rewardItems.end());
}

bool GoalList::givesOnlyHighest() const {
  const auto* behaviour = m_event.TryGetFeatureProcessor<RewardBehaviourLiveOpFeature>();
  return behaviour && behaviour->definition().m_rewardBehaviour == RewardBehaviour::HighestGoal;
}

// Of all goals that were reached, or only of the highest in the list. Owners of a pass get both sides.
Rewards GoalList::TakeMissedRewards() {
  const bool isOnlyHighest = givesOnlyHighest();
  const auto* pass = m_event.TryGetFeatureProcessor<ISeasonPassLiveOpFeature>();
  Rewards missed;
  for (const Ref<LiveOpGoal>& goal : m_goals) {
    if (!goal->IsCompleted()) continue;
    // Each reached goal throws out what the ones before it put in, yet those are still marked as
    // collected below. With two of three goals reached, only the rewards of the second are left;
    // if these were collected before, nothing is.
    if (isOnlyHighest) missed.clear();
    auto* tier = dynamic_cast<RewardTierGoal*>(goal.get());
    const bool hasPremium = tier && pass && pass->hasPremiumPass() && !tier->HasPremiumRewardBeenCollected();
    const bool hasFree = !goal->HasRewardBeenCollected();
    // Read before a tier of the bank begins anew.
    if (hasFree) add(goal->reward(), missed);
    if (hasPremium) add(tier->premiumReward(), missed);
    if (hasPremium) tier->SetPremiumRewardAsCollected();
    if (hasFree) goal->SetRewardAsCollected();
  }
  return missed;
}

// Index of the first goal not yet acknowledged, whether it was reached or not; the last index when
// all are acknowledged, and -1 for an empty list.
int32_t GoalList::GetMilestoneIndex() const {
  const LiveOpGoal* open =
      first(m_goals, [](const LiveOpGoal& goal) { return !goal.HasRewardBeenAcknowledged(); });
  return open ? open->goalIndex() : int32_t(m_goals.size()) - 1;
}

Ref<AbstractLiveOpResultDto> GoalList::CreateResult() const {
  const auto result = make<LiveOpResultGoalDto>();
  result->m_milestoneReached = GetMilestoneIndex();
  return result;
}

}  // namespace mirrowen
