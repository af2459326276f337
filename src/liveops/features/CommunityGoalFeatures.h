#pragma once

#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "liveops/features/AbstractLiveOpFeature.h"
#include "liveops/features/LiveOpGoal.h"
#include "services/ICommunityGoalService.h"

namespace mirrowen {

class ActionToolKitItemDto;
class GameplayTracker;
class MergerRewardUISequenceQueue;
class RewardItemGoodCauseActionToolKitItem;

// All players give to one total, and the milestones on its way bring something to everybody. What the player
// gives is sent to the backend; how far everybody is comes back from there. While the backend knows of less
// than a curve of the content says for this moment, that counts: nobody is left alone with it.
class CommunityGoalLiveOpFeature final
    : public SavedAs<LiveOpFeature<CommunityGoalTrackLiveOpFeatureDefinition>,
                     CommunityGoalTrackLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;
  ~CommunityGoalLiveOpFeature() override;

  const std::vector<Ref<LiveOpGoal>>& milestones() const { return m_milestones; }
  // Null before the first one is reached.
  LiveOpGoal* GetLastReached() const;
  bool HasFinishedAllGoals() const;
  int64_t GetTotalCommunityCollectionAmount() const;
  int64_t GetTotalRequirementAmount() const;
  // Of all milestones up to and with this one.
  int64_t GetRequirementUpTo(size_t milestone) const;
  // What the player gave himself.
  int64_t GetTotalPlayerCollectionAmount() const;
  // The backend has told the total in this run of the game, or a tester has.
  bool HasReceivedServerProgress() const { return m_hasReceivedServerProgress; }

  // For testers: everybody has given so much.
  void DebugSetTotal(int64_t total) { onServerTotal(total); }

  void Initialize() override;
  void Activate() override;
  void Deactivate() override;
  // Milestones that were reached meanwhile: all are paid, and the last one is shown.
  Ref<AbstractQueueItem> TakePendingAction() override;
  Rewards TakeMissedRewards() override;
  bool IsResultFinal() override;
  // Everybody has done it, whatever the total says.
  Ref<AbstractQueueItem> MakeEnding(AbstractLiveOpPhase& phase) override;
  bool IsLogicComplete() const override;

 private:
  void save(CommunityGoalTrackLiveOpFeatureDto& record) const override;
  void load(const CommunityGoalTrackLiveOpFeatureDto& record) override;
  std::string goalId() const;
  void ask();
  void onServerTotal(int64_t achieved);
  void onTotal(int64_t achieved);
  // What the total is at least by now; none while nobody knows the time.
  int64_t simulatedScore() const;
  void distribute(int64_t total);
  // Pays all that were reached. Gives back what is to be seen of the last one.
  Ref<MergerRewardUISequenceQueue> payReached();
  // What the player hasn't seen yet of the last one: its popups, its letters, its scene. Each is noted once
  // it is over, so that whoever is disturbed goes on with the next.
  void addLastReached(AbstractLiveOpPhase& phase,
                      Ref<MergerRewardUISequenceQueue> flight,
                      AbstractExecutionQueue& queue);

  // A copy, in which skins resolve through this event.
  Ref<CommunityGoalTrackDefinition> m_track;
  std::vector<Ref<LiveOpGoal>> m_milestones;
  std::vector<Ref<GameplayTracker>> m_trackers;
  int32_t m_iteration = 0;
  int32_t m_unseenSteps = 0;  // of the last milestone that was reached
  bool m_hasReceivedServerProgress = false;
  Request<Ref<ICommunityGoalProgress>> m_request;
};

// Good deeds that the milestones bring, one each, and which of them the player has read.
class ActionToolkitLiveOpFeature final
    : public SavedAs<LiveOpFeature<ActionToolkitLiveOpFeatureDefinition>, ActionToolkitLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;

  struct Action {
    Ref<RewardItemGoodCauseActionToolKitItem> item;
    size_t milestone;
    bool isLocked;
    bool hasSeen;  // that it is open
    bool hasRead;
  };
  std::vector<Action> GetActions() const;
  // The player has seen all that are open.
  void AcknowledgeActions();
  void SetActionItemRead(size_t milestone);
  bool AllRewardsRead() const;

  void Initialize() override;
  // The event goes on to its end.
  bool IsLogicComplete() const override { return false; }

 private:
  void save(ActionToolkitLiveOpFeatureDto& record) const override;
  void load(const ActionToolkitLiveOpFeatureDto& record) override;
  ActionToolKitItemDto& itemOf(size_t milestone);

  std::vector<Ref<ActionToolKitItemDto>> m_items;  // one for each milestone, up to the last that was seen
};

// The player may write to the people behind the event, and gets something for it once.
class SurveyLiveOpFeature final
    : public SavedAs<LiveOpFeature<SurveyLiveOpFeatureDefinition>, SurveyLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;

  bool hasClaimedReward() const { return m_hasClaimedReward; }
  bool canClaim() const { return m_hasCompletedSurvey && !m_hasClaimedReward; }
  // Whether there is a page for it.
  bool isOffered() const;
  // Leads to that.
  void OpenSurvey();
  // Once. Null also when there is nothing to be seen.
  Ref<MergerRewardUISequenceQueue> ClaimReward();

  Rewards TakeMissedRewards() override;
  bool IsLogicComplete() const override { return false; }

 private:
  void save(SurveyLiveOpFeatureDto& record) const override;
  void load(const SurveyLiveOpFeatureDto& record) override;
  Rewards rewards() const;

  bool m_hasCompletedSurvey = false, m_hasClaimedReward = false;
};

}  // namespace mirrowen
