#pragma once

#include "content/data/liveops/SeasonPassDefinitions.h"
#include "engine/Time.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/features/AbstractLiveOpFeature.h"

namespace mirrowen {

class BonusBankRewardTiersLiveOpFeature;
class MergerRewardUISequenceQueue;
class QuestsLiveOpFeature;
class RewardDefinition;
class RewardTierGoal;
class RewardTiersLiveOpFeature;

// The two sides of a tier.
enum class SeasonPassSide { Free, Premium };

// Makes a season of an event's tiers and quests: quests bring lights, lights lead from tier to tier, and who
// owns the pass gets the golden side of each as well, more quests, and whatever else its content lists.
class SeasonPassLiveOpFeature final
    : public SavedAs<LiveOpFeature<SeasonPassLiveOpFeatureDefinition>, SeasonPassLiveOpFeatureDto>,
      public ISeasonPassLiveOpFeature {
 public:
  using SavedAs::SavedAs;

  void Initialize() override;
  void Activate() override;
  void Deactivate() override;
  // New quests of the day, told in a popup; at the end, what lay in the storage that closes with the season.
  Ref<AbstractQueueItem> TakePendingAction() override;
  int32_t GetBreadcrumbNotifications() const override;
  // It ends by time.
  bool IsLogicComplete() const override { return false; }

  bool hasPremiumPass() const override { return m_hasPremiumPass; }
  bool hasPremiumPassPlus() const override { return m_hasPremiumPassPlus; }
  bool hasExtraStorage() const override { return m_hasExtraStorage; }
  // They were paid for. Refused, with an error, for what the player has already.
  void SetPremiumPassBought();
  void SetPremiumPlusPassBought();
  void SetExtraStorageBought();
  // For testers.
  void Debug_RemovePremiumPass();

  // The tiers, then those of the bonus bank.
  std::vector<RewardTierGoal*> AllGoals() const;
  // As the player counts them.
  int32_t NumberOf(const RewardTierGoal& tier) const;
  // Reached, and the player hasn't been told; or null.
  RewardTierGoal* GetCompleteUnacknowledgedRewardGoal() const;
  // That one, or what he works on; the last one when there is nothing left.
  RewardTierGoal* GetActiveRewardGoal() const;
  bool AllGoalsComplete() const;
  // How many were reached, with the one that everybody gets for being there.
  int32_t GetReachedTiers() const;
  // The side's reward, or null.
  Ref<RewardDefinition> rewardOf(const RewardTierGoal& tier, SeasonPassSide side) const;
  bool isCollected(const RewardTierGoal& tier, SeasonPassSide side) const;
  // Reached, there, and not taken yet.
  bool CanCollect(const RewardTierGoal& tier, SeasonPassSide side) const;
  // Pays that side, which then flies from there. Null when it can't be had, or there is nothing to see.
  Ref<MergerRewardUISequenceQueue> Collect(RewardTierGoal& tier, SeasonPassSide side, SceneObject& from);
  // What the player is told before he takes a story; null for a reward without one.
  const SeasonPassGoalConfirmationPopupData* GetConfirmationPopupDefinition(
      const RewardDefinition& reward) const;

  const std::vector<QuestsLiveOpFeature*>& quests() const { return m_quests; }
  // When the quests of the day change.
  DateTime GetNextDailyQuestRefreshTime() const;
  // It looks for new ones at its next update, and tells the player, as on a new morning.
  void SetQuestRefresh() { m_nextQuestRefresh = {}; }
  // Lets the player buy the pass, or more of it.
  void ShowPremiumPassBuyPopup() const;

 private:
  void save(SeasonPassLiveOpFeatureDto& record) const override;
  void load(const SeasonPassLiveOpFeatureDto& record) override;
  void registerModifiers();
  void setPremium();
  Ref<AbstractQueueItem> refreshQuests();
  Ref<AbstractQueueItem> returnStoredItems();

  RewardTiersLiveOpFeature* m_tiers = nullptr;
  BonusBankRewardTiersLiveOpFeature* m_bonusBank = nullptr;
  std::vector<QuestsLiveOpFeature*> m_quests;
  bool m_hasPremiumPass = false, m_hasPremiumPassPlus = false, m_hasExtraStorage = false;
  DateTime m_nextQuestRefresh;     // not known before the first look
  bool m_hasUnpaidQuests = false;  // perhaps: the last refresh was on a board
};

}  // namespace mirrowen
