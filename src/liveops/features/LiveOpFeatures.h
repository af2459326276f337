#pragma once

#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/features/AbstractLiveOpFeature.h"

namespace mirrowen {

class BonusBankRewardTiersLiveOpFeature;
class GameplayTracker;
class MergerRewardUISequenceQueue;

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
  // For testers: as if what the tracker with that very definition counts had happened once; for null what any
  // of them counts.
  void DebugForceUpdate(const AbstractTrackerDefinition* tracker = nullptr);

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
  int32_t GetBreadcrumbNotifications() const override;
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
  ~CollectRewardItemsFromBoardLiveOpFeature() override;

  // Of that and all else that was paid at the end, for whoever shows it. Null for nothing.
  void SetFlight(Ref<MergerRewardUISequenceQueue> flight);
  Ref<MergerRewardUISequenceQueue> TakeFlight();

 private:
  Ref<MergerRewardUISequenceQueue> m_flight;
};

// Pays the event's points into a currency as well.
class IncrementCurrencyLiveOpFeature final : public LiveOpFeature<IncrementCurrencyLiveOpFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;

  void Activate() override;
  bool IsLogicComplete() const override { return false; }
};

// A present. It is given once, with the popup that shows it.
class GiftOpLiveOpFeature final : public LiveOpFeature<GiftOpLiveOpFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;

  bool IsLogicComplete() const override { return m_rewardsClaimed; }
  Ref<AbstractLiveOpResultDto> CreateResult() const override;

  // Pays it and ends the phase in the same step, so that no restart can bring it again. Null for nothing to
  // see, also when it was given before.
  Ref<MergerRewardUISequenceQueue> Claim();

 private:
  bool m_rewardsClaimed = false;
};

// After the end of the story, coins can buy points of a ranking. Each time they cost more.
class CoinDonationLiveOpFeature final
    : public SavedAs<LiveOpFeature<CoinDonationLiveOpFeatureDefinition>, CoinDonationLiveOpFeatureDto>,
      public ICoinDonationLiveOpFeature {
 public:
  using SavedAs::SavedAs;

  int32_t donationUses() const override { return m_donationUses; }
  std::optional<int32_t> GetCostForStarDonation() const override;
  Rewards GetDonationReward() const;
  // Takes the coins and pays the points, which then fly from there. Null when the player can't afford it.
  // During its lesson it costs nothing.
  Ref<MergerRewardUISequenceQueue> Exchange(SceneObject& from);

 private:
  void save(CoinDonationLiveOpFeatureDto& record) const override;
  void load(const CoinDonationLiveOpFeatureDto& record) override;
  const CoinDonationSettings* settings() const;

  int32_t m_donationUses = 0;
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
