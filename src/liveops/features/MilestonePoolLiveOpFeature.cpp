/*
 * Gives the player one milestone at a time out of a pool, chosen by weight or in order, and fills
 * it with the points that the event's tracker feature reports. Reaching a target moves the
 * milestone to the completed list and brings up the next one, with leftover points carried over.
 * Completed milestones wait there until Claim pays them or TakeMissedRewards hands their items
 * out. The tracker feature must be found in Initialize, or no milestone is made and Activate does
 * nothing. Saving keeps the current milestone and the completed ones by their index in the pool.
 */
#include "liveops/features/MilestonePoolLiveOpFeature.h"

#include <algorithm>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/Random.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/features/LiveOpFeatures.h"
#include "meta/IRewardPresenter.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

// The target list stays empty, because points arrive through the pool's AddProgress.
MilestoneLiveOpGoal::MilestoneLiveOpGoal(MilestoneGoalDefinition& definition, int32_t index)
    : LiveOpGoal(Ref<AbstractLiveOpGoalDefinition>(&definition), {}, index) {}

bool MilestoneLiveOpGoal::HasConditionalRewards() const {
  return !static_cast<const MilestoneGoalDefinition&>(definition()).m_conditionalRewards.empty();
}

// Worked out anew at each call, since it depends on which events are running at that moment. If
// the milestone's own reward is A, and two running events offer B as an addition and C as an
// overwrite, the result is B and C without A. The items go into a fresh definition, so the shared
// content is not altered.
Ref<RewardDefinition> MilestoneLiveOpGoal::reward() const {
  const auto& content = static_cast<const MilestoneGoalDefinition&>(definition());
  if (!HasConditionalRewards()) return content.m_reward;
  const auto reward = make<RewardDefinition>();
  bool isReplaced = false;
  for (const Ref<LiveOpConditionalRewardItem>& other : content.m_conditionalRewards) {
    // What is given for an event that isn't played would be lost.
    const ILiveOpEvent* event = other ? RunningEvent(other->m_liveOpEventId.value()) : nullptr;
    if (!event || !event->IsRunningEventLogic()) continue;
    reward->m_rewardItems.insert(
        reward->m_rewardItems.end(), other->m_rewards.begin(), other->m_rewards.end());
    isReplaced = isReplaced || other->m_type == RewardModifierType::Overwrite;
  }
  if (content.m_reward && !isReplaced) {
    const Rewards& own = content.m_reward->m_rewardItems;
    reward->m_rewardItems.insert(reward->m_rewardItems.end(), own.begin(), own.end());
  }
  return reward;
}

int64_t MilestoneLiveOpGoal::GetRequiredAmount() const {
  // A target of 0 would be completed from the start, and the loop in AddProgress, which goes on
  // while the current goal is completed, would not end in a pool that keeps supplying such goals.
  return std::max<int64_t>(LiveOpGoal::GetRequiredAmount(), 1);
}

Ref<LiveOpGoalRecordDto> MilestoneLiveOpGoal::ToDto() const {
  const auto record = make<MilestoneGoalRecordDto>();
  fill(*record);
  record->m_milestoneIndex = goalIndex();
  return record;
}

// ---- The pool

void MilestonePoolLiveOpFeature::Initialize() {
  m_trackerFeature = m_event.features().find<TrackerLiveOpFeature>(nullptr);
  if (!m_trackerFeature) return Log::Error("Missing TrackerLiveOpFeature");
  createNextGoal();
}

void MilestonePoolLiveOpFeature::Activate() {
  if (!m_trackerFeature) return;
  m_trackerFeature->onTrackerUpdate.add(m_whileActive, [this](int32_t score) {
    if (score > 0) AddProgress(score);
  });
  // A score of 0 is enough to enter the loop in AddProgress for a completed goal. The listener
  // above can't do this, as it drops scores that aren't positive.
  if (m_currentGoal && m_currentGoal->IsCompleted()) AddProgress(0);  // it has become cheaper
}

// Null for a place that the pool doesn't have any more.
Ref<MilestoneLiveOpGoal> MilestonePoolLiveOpFeature::makeGoal(int32_t index) {
  MilestoneGoalDefinition* content = definition().GetMilestoneAtIndex(index);
  if (!content) return nullptr;
  const auto goal = make<MilestoneLiveOpGoal>(*content, index);
  goal->onChange.add(*this, [this] { RegisterChange(); });
  return goal;
}

void MilestonePoolLiveOpFeature::createNextGoal() {
  const int32_t previous = m_currentGoal ? m_currentGoal->goalIndex() : -1;
  const auto size = int32_t(definition().m_milestones.size());
  const auto* random = dynamic_cast<const RandomMilestonePoolLogic*>(definition().m_logic.get());
  const bool isInOrder = dynamic_cast<const InOrderMilestonePoolLogic*>(definition().m_logic.get());
  int32_t next = -1;
  if (random) next = drawNext(*random, previous);
  // Wraps round at the end: in a pool of three, -1 leads to 0, 0 to 1, and 2 back to 0.
  if (isInOrder) next = previous + 1 < size ? previous + 1 : 0;
  m_currentGoal = makeGoal(next);
}

// By weight. The first of the pool explains the event: it comes first, and then no more. Where nothing else
// is left, any will do.
int32_t MilestonePoolLiveOpFeature::drawNext(const RandomMilestonePoolLogic& logic, int32_t previous) const {
  Random chance = Random::unpredictable();
  const auto& pool = definition().m_milestones;
  if (previous < 0 && logic.m_firstMilestoneIsFTUE) return 0;
  const auto weightOf = [&](int32_t index) {
    const Ref<MilestoneGoalDefinition>& milestone = pool[size_t(index)];
    if (!milestone) return 0.f;
    // An override of 0 or less means the default weight, so it can't be used to keep a milestone
    // out of the draw.
    return float(milestone->m_weightOverride > 0 ? milestone->m_weightOverride : logic.m_defaultWeight);
  };
  std::vector<int32_t> candidates;
  float total = 0;
  for (int32_t i = 0; i < int32_t(pool.size()); ++i) {
    const bool isSame = i == previous && logic.m_doNotUsePreviousMilestone;
    const bool isLesson = i == 0 && previous != 0 && logic.m_firstMilestoneIsFTUE;
    if (isSame || isLesson || weightOf(i) <= 0) continue;
    candidates.push_back(i);
    total += weightOf(i);
  }
  // With no candidates the previous milestone comes again, or the first one if there was none. A
  // pool of one ends up here when repeats are forbidden.
  if (candidates.empty()) return std::max(previous, 0);
  float drawn = chance.between(0.f, total);
  for (const int32_t candidate : candidates) {
    // Walks through the weights until the drawn number is used up. With weights 1, 3 and 6 and a
    // draw of 3.5, the first leaves 2.5 and the second -0.5, so the second is chosen.
    drawn -= weightOf(candidate);
    if (drawn <= 0) return candidate;
  }
  // Reached when rounding of the floats leaves a little over after the last subtraction.
  return candidates.back();
}

// One score can complete several milestones. With 80 of 100 held and a score of 50, the goal takes
// 20 and the next one gets 30. If the target has dropped to 50 while 80 are held, a score of 0
// becomes 30 for the next.
void MilestonePoolLiveOpFeature::AddProgress(int64_t score) {
  while (m_currentGoal && (score > 0 || m_currentGoal->IsCompleted())) {
    // Holds its own reference, since createNextGoal replaces m_currentGoal while this goal is
    // still needed for the events below.
    const Ref<MilestoneLiveOpGoal> goal = m_currentGoal;
    // It gives some back when it has become cheaper than what the player has for it.
    score -= goal->IncreaseCollectedAmount(score, false);
    // An unfinished goal has taken the whole score, so nothing is left to hand on.
    if (!goal->IsCompleted()) break;
    goal->SetRewardAsAcknowledged();
    m_completedGoals.push_back(goal);
    // The list and the new current goal are in place before anyone is told, so a listener can
    // already claim the completed goal and sees its successor as current.
    createNextGoal();
    trackMilestone(m_event, goal->goalIndex(), LiveOpsMilestoneCompleteEventContext::EventGoalCompleted);
    onGoalComplete.raise(*goal);
    tellMeta(LiveOpGameEvents::GoalComplete{{}, &m_event, goal.get()});
  }
  // Passes null when no next milestone could be made.
  onGoalProgress.raise(m_currentGoal.get());
  RegisterChange();
}

// ---- What was reached

static bool isWaiting(const Ref<MilestoneLiveOpGoal>& goal) { return !goal->HasRewardBeenCollected(); }

MilestoneLiveOpGoal* MilestonePoolLiveOpFeature::firstWaiting() const {
  const auto found = std::ranges::find_if(m_completedGoals, isWaiting);
  return found == m_completedGoals.end() ? nullptr : found->get();
}

std::vector<ILiveOpGoal*> MilestonePoolLiveOpFeature::Goals() const {
  std::vector<ILiveOpGoal*> goals;
  if (m_currentGoal) goals.push_back(m_currentGoal.get());
  for (const Ref<MilestoneLiveOpGoal>& goal : m_completedGoals) {
    if (isWaiting(goal)) goals.push_back(goal.get());
  }
  return goals;
}

// A prize that waits goes before the milestone in progress, the oldest one first, as completed
// goals are appended in order.
ILiveOpGoal* MilestonePoolLiveOpFeature::ActiveGoal() const {
  MilestoneLiveOpGoal* waiting = firstWaiting();
  return waiting ? waiting : m_currentGoal.get();
}

int32_t MilestonePoolLiveOpFeature::GetBreadcrumbNotifications() const {
  return int32_t(std::ranges::count_if(m_completedGoals, isWaiting));
}

float MilestonePoolLiveOpFeature::GetTotalProgress() const {
  return m_currentGoal ? m_currentGoal->GetProgress() : 0;
}

std::string MilestonePoolLiveOpFeature::GetProgressString(int64_t) const {
  if (!m_currentGoal) return {};
  return std::to_string(m_currentGoal->GetCompletedAmount()) + "/" +
         std::to_string(m_currentGoal->GetRequiredAmount());
}

Ref<MergerRewardUISequenceQueue> MilestonePoolLiveOpFeature::Claim(ILiveOpGoal& wanted, SceneObject* from) {
  const auto found =
      std::ranges::find_if(m_completedGoals, [&](const auto& goal) { return goal.get() == &wanted; });
  // Refuses goals that aren't in the completed list, as well as those already collected, so a
  // repeated claim pays nothing.
  if (found == m_completedGoals.end() || !isWaiting(*found)) return nullptr;
  const Ref<MilestoneLiveOpGoal> goal = *found;
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const Ref<RewardDefinition> reward = goal->reward();
  const std::string what = std::to_string(goal->goalIndex());
  const GivenRewards given = Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(
      liveOpGrant(m_event, reward ? reward->m_rewardItems : Rewards(), what),
      from ? std::vector{from} : std::vector<SceneObject*>(),
      FlySourceType::UI);
  // The goal is marked only after the grant went through. If it didn't, the goal keeps waiting and
  // can be claimed again.
  if (!given.isGiven) return nullptr;
  goal->SetRewardAsCollected();
  onGoalProgress.raise(goal.get());
  return given.flight;
}

bool MilestonePoolLiveOpFeature::AwardCompleteGoal() {
  const Ref<MilestoneLiveOpGoal> goal(firstWaiting());
  if (!goal) return false;
  const auto flight = Claim(*goal, nullptr);
  if (flight) flight->Start();
  // Asks the goal and not the flight, because Claim can have paid without returning anything to
  // show.
  return goal->HasRewardBeenCollected();
}

// Pays nothing itself: the caller receives the items and has to grant them. The goals are marked
// as collected here, so neither a second call nor Claim gives them again.
Rewards MilestonePoolLiveOpFeature::TakeMissedRewards() {
  Rewards missed;
  for (const Ref<MilestoneLiveOpGoal>& goal : m_completedGoals) {
    if (!isWaiting(goal)) continue;
    const Ref<RewardDefinition> reward = goal->reward();
    if (reward) missed.insert(missed.end(), reward->m_rewardItems.begin(), reward->m_rewardItems.end());
    goal->SetRewardAsCollected();
  }
  return missed;
}

Ref<AbstractLiveOpResultDto> MilestonePoolLiveOpFeature::CreateResult() const {
  const auto result = make<LiveOpResultGoalDto>();
  result->m_milestoneReached = GetMilestoneIndex();
  return result;
}

// ---- Saving

void MilestonePoolLiveOpFeature::save(MilestonePoolLiveOpFeatureDto& record) const {
  const auto toRecord = [](const Ref<MilestoneLiveOpGoal>& goal) {
    // The cast relies on MilestoneLiveOpGoal::ToDto creating a MilestoneGoalRecordDto.
    return Ref<MilestoneGoalRecordDto>(static_cast<MilestoneGoalRecordDto*>(goal->ToDto().get()));
  };
  if (m_currentGoal) record.m_currentMilestoneRecord = toRecord(m_currentGoal);
  for (const Ref<MilestoneLiveOpGoal>& goal : m_completedGoals)
    record.m_completedMilestoneRecords.push_back(toRecord(goal));
}

void MilestonePoolLiveOpFeature::load(const MilestonePoolLiveOpFeatureDto& record) {
  // Looks the milestone up by its saved index and then restores the progress, so target and reward
  // come from present content. An index that the pool no longer has gives null, and a completed
  // milestone is then left out.
  const auto remake = [this](const Ref<MilestoneGoalRecordDto>& goalRecord) {
    const Ref<MilestoneLiveOpGoal> goal = goalRecord ? makeGoal(goalRecord->m_milestoneIndex) : nullptr;
    if (goal) goal->FromDto(*goalRecord);
    return goal;
  };
  // The content may have dropped it: then the one just drawn stays.
  if (const Ref<MilestoneLiveOpGoal> current = remake(record.m_currentMilestoneRecord))
    m_currentGoal = current;
  m_completedGoals.clear();
  for (const auto& goalRecord : record.m_completedMilestoneRecords) {
    if (const Ref<MilestoneLiveOpGoal> goal = remake(goalRecord)) m_completedGoals.push_back(goal);
  }
}

}  // namespace mirrowen
