#pragma once

#include "content/data/liveops/LeaderboardFeatureDefinitions.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/features/AbstractLiveOpFeature.h"
#include "services/ILeaderboardService.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class TrackerLiveOpFeature;
class VeskAssetReferenceWrapper;

// The ranking of an event. The player joins it before the event begins for him; from then on his score is
// what the tracker with the same feature id says that he has. When the event is over, the ranking is
// completed, the player gets the prize of his place and sees who stands on the podium.
//
// All who ask while a request runs share it: stop listening, never cancel it.
class LocalLeaderboardLiveOpFeature final
    : public SavedAs<LiveOpFeature<LocalLeaderboardLiveOpFeatureDefinition>,
                     LocalLeaderboardLiveOpFeatureDto>,
      public ILeaderboardLiveOpFeature {
 public:
  using SavedAs::SavedAs;
  using LeaderboardRequest = Request<Ref<ILeaderboard>>;

  // Null before the player has joined.
  const ILeaderboard* leaderboard() const;
  std::optional<int32_t> playerRank() const override;
  std::string league() const override;

  // The player joins.
  LeaderboardRequest Enlist();
  // As it stands now. Fails before the event is played.
  LeaderboardRequest Load();
  // As it stood at the end. Once that has worked it is the same for all who ask.
  LeaderboardRequest Complete();
  // Tells the ranking how the player does: it isn't saved with it.
  void PushScore() const;

  void Initialize() override;
  void Activate() override;
  bool IsReadyToStart() const override { return !m_leaderboardId.empty(); }
  // Without a connection nobody knows the places. The player can ask for them himself, or waits for it.
  bool IsReadyToEnd() const override { return !m_waitsForConnection; }
  Ref<AbstractQueueItem> MakeEnding(AbstractLiveOpPhase& phase) override;
  // Only a race can be over before its time.
  bool IsLogicComplete() const override;
  Ref<AbstractLiveOpResultDto> CreateResult() const override;

 private:
  void save(LocalLeaderboardLiveOpFeatureDto& record) const override;
  void load(const LocalLeaderboardLiveOpFeatureDto& record) override;
  const LocalLeaderboardDefinition* leaderboardDefinition() const;
  // Finds it, or sets it up anew if it was lost.
  void restoreLeaderboard();
  void onCompleted(const ILeaderboard& ranking);
  // What follows the ceremony.
  Ref<AbstractQueueItem> makeRest(AbstractLiveOpPhase& phase, int32_t rank);

  TrackerLiveOpFeature* m_tracker = nullptr;
  std::string m_leaderboardId;
  bool m_hasReceivedReward = false;  // and the ceremony is over
  bool m_waitsForConnection = false;
  bool m_isWon = false;  // somebody has reached the score that ends it
  Weak<CancellableExecutionQueue> m_ending;
  LeaderboardRequest m_enlistRequest, m_loadRequest, m_completeRequest;
};

// What each place of a ranking brings.
class RankedRewardsLiveOpFeature final : public LiveOpFeature<RankedRewardsLiveOpFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;

  // Null for a place without a prize.
  Ref<RewardDefinition> GetReward(int32_t rank) const;
  // Only the first place that gets a reward has a picture of its own; null for all others.
  VeskAssetReferenceWrapper* GetRewardContainerIcon(int32_t rank) const;
  // Once.
  void ApplyReward(int32_t rank);
  // From here on there is none to be given.
  void MarkRewardAsReceived();
  // It was granted in an earlier run, which ended before the player had seen it.
  void ShowReward(int32_t rank);
  // Nobody looks: the player has it, and sees it fly when somebody takes the flight.
  void PutOffFlight(int32_t rank);
  // Of what was granted, to be played when it suits; null when there is nothing to be seen.
  Ref<MergerRewardUISequenceQueue> TakeFlight();

 private:
  bool m_hasReceivedReward = false;
  Ref<MergerRewardUISequenceQueue> m_flight;
  std::optional<int32_t> m_unseenRank;
};

// Its being there is all there is to it: the winner gets something for the town, and wears it on the podium.
class MetaRewardForWinnerLiveOpFeature final
    : public LiveOpFeature<MetaRewardForWinnerLiveOpFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;
};

// Lets go of the rankings of events that are over. After the events were loaded.
void ForgetOldLeaderboards();

}  // namespace mirrowen
