#pragma once

#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/features/AbstractLiveOpFeature.h"

namespace mirrowen {

class BonusBankRewardTiersLiveOpFeature;
class GameplayTracker;

// Counts the event's points, for the goals with the same feature id.
class TrackerLiveOpFeature final : public LiveOpFeature<TrackerLiveOpFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;
  ~TrackerLiveOpFeature() override;

  Event<int32_t> onTrackerUpdate;
  // How many there were, this one included.
  int64_t reports() const { return m_reports; }
  // What the player has already, for rankings. See GameplayTracker.
  int64_t GetScoreAwarded() const;

  void Initialize() override;
  void Activate() override;
  void Deactivate() override;

 private:
  std::vector<Ref<GameplayTracker>> m_trackers;
  int64_t m_reports = 0;
};

class RewardBehaviourLiveOpFeature final : public LiveOpFeature<RewardBehaviourLiveOpFeatureDefinition>,
                                           public IRewardBehaviourLiveOpFeature {
 public:
  using LiveOpFeature::LiveOpFeature;

  void Initialize() override;
  bool IsLogicComplete() const override;

  const std::vector<ILiveOpFeatureGoalProvider*>& GoalProviders() const override {
    return m_allGoalProviders;
  }
  ILiveOpFeatureGoalProvider* CurrentGoalProvider() const override;
  ILiveOpGoal* GetActiveGoal() const override;
  std::string GetActiveGoalProgressString() const override;

 private:
  ILiveOpFeatureGoalProvider* mainProvider() const;

  BonusBankRewardTiersLiveOpFeature* m_bonusBank = nullptr;
  std::vector<ILiveOpFeatureGoalProvider*> m_allGoalProviders;
};

// When the event is over, the player gets what coins and gems still lie on its board.
class CollectRewardItemsFromBoardLiveOpFeature final
    : public LiveOpFeature<CollectRewardItemsFromBoardFeatureDefintion> {
 public:
  using LiveOpFeature::LiveOpFeature;
};

// An event without goals has been played all the same.
class DefaultLiveOpResultFeature final : public LiveOpFeature<DefaultLiveOpResultFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;
  Ref<AbstractLiveOpResultDto> CreateResult() const override;
};

// Its content is all there is to it: the event belongs to the end of the story.
class ContentGateLiveOpFeature final : public LiveOpFeature<ContentGateFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;
};

}  // namespace mirrowen
