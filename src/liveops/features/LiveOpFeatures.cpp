#include "liveops/features/LiveOpFeatures.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/GoalListFeatures.h"
#include "meta/quests/GameplayTracker.h"
#include "save/records/economy/LiveOpResultRecords.h"

namespace mirrowen {

TrackerLiveOpFeature::~TrackerLiveOpFeature() = default;

void TrackerLiveOpFeature::Initialize() {
  for (const Ref<AbstractTrackerDefinition>& tracked : definition().m_trackers) {
    if (!tracked) continue;
    const auto tracker = make<GameplayTracker>(tracked);
    tracker->onTrackerUpdate.add(*this, [this](int32_t score) {
      ++m_reports;
      onTrackerUpdate.raise(score);
    });
    m_trackers.push_back(tracker);
  }
}

void TrackerLiveOpFeature::Activate() {
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Activate();
}

void TrackerLiveOpFeature::Deactivate() {
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Deactivate();
}

int64_t TrackerLiveOpFeature::GetScoreAwarded() const {
  int64_t score = 0;
  for (const Ref<GameplayTracker>& tracker : m_trackers) score += tracker->GetScoreAwarded();
  return score;
}

void RewardBehaviourLiveOpFeature::Initialize() {
  m_bonusBank = m_event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
  for (ILiveOpFeatureGoalProvider* provider : std::initializer_list<ILiveOpFeatureGoalProvider*>{
           m_event.TryGetFeatureProcessor<RewardTiersLiveOpFeature>(),
           m_event.TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>(),
           m_bonusBank}) {
    if (provider) m_allGoalProviders.push_back(provider);
  }
  for (ILiveOpFeatureGoalProvider* provider : m_allGoalProviders) {
    provider->onGoalComplete.add(*this, [this](ILiveOpGoal& goal) { onGoalComplete.raise(goal); });
  }
  if (!mainProvider()) {
    Log::Error("Event " + m_event.eventDefinition().m_Id + " rewards goals, but has none");
    return;
  }
  mainProvider()->onAllGoalsCompleted.add(*this, [this](int64_t) {
    const bool endsWithGoals = definition().m_liveOpEndBehaviour == LiveOpEndBehaviour::OnAllGoalsCollected;
    if (endsWithGoals && IsLogicComplete()) onFeatureLogicFinished.raise(*this);
  });
}

ILiveOpFeatureGoalProvider* RewardBehaviourLiveOpFeature::mainProvider() const {
  ILiveOpFeatureGoalProvider* first = m_allGoalProviders.empty() ? nullptr : m_allGoalProviders.front();
  return first == m_bonusBank ? nullptr : first;
}

bool RewardBehaviourLiveOpFeature::IsLogicComplete() const {
  const auto* provider = dynamic_cast<const AbstractLiveOpFeature*>(mainProvider());
  return !provider || provider->IsLogicComplete();
}

ILiveOpFeatureGoalProvider* RewardBehaviourLiveOpFeature::CurrentGoalProvider() const {
  ILiveOpFeatureGoalProvider* main = mainProvider();
  return main && !main->HasCollectedAllGoals() ? main : m_bonusBank;
}

ILiveOpGoal* RewardBehaviourLiveOpFeature::GetActiveGoal() const {
  if (!IsLogicComplete()) return mainProvider()->ActiveGoal();
  return m_bonusBank ? m_bonusBank->ActiveGoal() : nullptr;
}

std::string RewardBehaviourLiveOpFeature::GetActiveGoalProgressString() const {
  if (m_bonusBank && IsLogicComplete()) return m_bonusBank->GetProgressString(0);
  const int64_t overflow = m_bonusBank ? m_bonusBank->GetCollectedGoalCurrency() : 0;
  return mainProvider() ? mainProvider()->GetProgressString(overflow) : std::string();
}

Ref<AbstractLiveOpResultDto> DefaultLiveOpResultFeature::CreateResult() const {
  return make<LiveOpResultGoalDto>();
}

}  // namespace mirrowen
