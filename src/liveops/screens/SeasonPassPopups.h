#pragma once

#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/LiveOpView.h"
#include "liveops/screens/SeasonPassCells.h"
#include "meta/map/PrizePreview.h"
#include "ui/effects/ScrollUtilities.h"

namespace mirrowen {

class SeasonPassRunningPhaseAssets;

// The season's page. When it opens, it pays for the quests that are done, shows what they brought and which
// tiers that has reached.
class LiveOpsRunningPopup_SeasonPass final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  // Buys the pass, or its supper alone for who has the rest; there is nothing to buy for who has all of it.
  Weak<SceneObject> m_activatePremiumPassButton;
  Weak<SceneObject> m_offersPass, m_offersSupper;

  void OnActivatePremiumPassButton();

 protected:
  void OnInitialise() override;
  void DoPlace() override;
  void DoCompleteShow() override;
  void DoCompleteClose() override;

 private:
  void claimQuests();
  void CheckForCompletedMilestones();
  void showTiers(bool hasReached);

  // From the quests to the tiers.
  bool m_areLightsUnderWay = false;
};

// The way from prize to prize, and the bar that grows beside it.
class SeasonPassPopup_RewardTierController final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_rewardTiersContainer, m_progressBarContainer, m_progressBarFill, m_ticketActive;
  Weak<ScrollView> m_scrollRect;
  TemplateOf<SeasonPassRewardTierCell> m_rewardTierFirstCell, m_rewardTierCell, m_bonusBankRewardTierCell;
  // Opens it beside the quests.
  Weak<Toggle> m_tab;

  // From here on it is the first look, which goes to where the player stands.
  void Open();
  // From here on nothing flies there, until it is looked at again.
  void Close();
  // Until the player has been told what he has reached, all stays as it was. Then he sees it open.
  void Hold() { m_isHeld = true; }
  void Release(bool hasReached);
  // Once, to a prize that can be taken: those that were left behind may lie out of sight.
  void LeadToPrize();

 protected:
  void Refresh() override;
  void lateUpdate() override;

 private:
  void SetupVisuals();
  // Of the bank there is one row: whichever of its tiers has something for the player.
  RewardTierGoal* GetBonusBankTier() const;
  // The first row, which is about to be explained.
  void SetLockedForTutorial(bool isLocked);
  void growBar();
  bool hasPrize(const Weak<SeasonPassRewardTierCell>& cell) const;
  // From what the player looks at.
  void leadToNearestPrize(InSight enough);

  std::vector<Weak<SeasonPassRewardTierCell>> m_cells;
  ptrdiff_t m_waitingPrizes = 0;
  bool m_isHeld = false, m_hasToScroll = false, m_hasLed = false;
  float m_scrollTime = 0;
};

// The quests of the day, and those that stay for the season.
class SeasonPassPopup_QuestController final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_questCellWrapper, m_noMoreQuestsWrapper, m_dailyQuestRefreshWrapper;
  Weak<LiveOpsTimer> m_dailyQuestRefreshTimer;

 protected:
  void Refresh() override;

 private:
  void SetupQuests(const std::vector<Ref<Quest>>& quests);

  std::vector<Weak<SeasonPassQuestCell>> m_cells;
};

// How many prizes and quests of an event wait.
class LiveOpBreadcrumb final : public LiveOpView {
 public:
  static const ComponentType Type;
  Weak<Label> m_text;
  // Plays when there is another number.
  Weak<PlayableDirector> m_changes;

 protected:
  void Refresh() override;
};

// So far the player has come.
class SeasonPassRewardTierUnlockedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  Weak<SeasonPassRewardTierProgressIndicator> m_tierProgressIndicator;
  void Initialise(const RewardTierGoal& tier, int32_t number);
};

// A prize with a story: who tells it, what comes to the town with it, and what is still missing.
class SeasonPassItemConfirmationPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_label, m_decorationText;
  Weak<AssetImage> m_narrativeIcon, m_container;
  Weak<SceneObject> m_decorationSection, m_previewButton, m_confirmButton, m_lockNoSeasonPass,
      m_lockNoQuestCompleted;

  void Initialise(ILiveOpEvent& event, RewardTierGoal& tier, SeasonPassSide side, SceneObject& cell);
  void OnConfirm();
  void OnPreview();

 private:
  Weak<ILiveOpEvent> m_liveOp;
  Weak<RewardTierGoal> m_tier;
  Weak<SceneObject> m_cell;
  SeasonPassSide m_side{};
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
};

// The looks of a season's own popups and quests; null for an event that isn't one.
const SeasonPassRunningPhaseAssets* seasonAssets(const ILiveOpEvent& event);
// Pays a side of the tier from its cell. After a story the season's page comes back.
void collectReward(ILiveOpEvent& event, RewardTierGoal& tier, SeasonPassSide side, SceneObject& cell);
// Tells what a story is about, before it begins. False for prizes without one.
bool showItemConfirmation(ILiveOpEvent& event, RewardTierGoal& tier, SeasonPassSide side, SceneObject& cell);
// What a side of the tier brings to the town, in its place there.
void showInTown(const ILiveOpEvent& event,
                const RewardTierGoal& tier,
                SeasonPassSide side,
                PrizePreview& preview);

}  // namespace mirrowen
