#pragma once

#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/LiveOpView.h"
#include "liveops/screens/SeasonPassCells.h"
#include "meta/map/PrizePreview.h"
#include "ui/localisation/EngineLocTextReference.h"

namespace mirrowen {

class LocTextField;

// All goals of an event in a row, those of its bonus bank behind them, on the bar that leads from one to the
// next and ends with the last.
class LiveOpMultipleGoalsProgressBarBase final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_goalParent;
  Weak<ProgressBar> m_barFill;
  Weak<ScrollView> m_scrollRect;
  TemplateOf<class LiveOpGoalTierIcon> m_goalCell;

 protected:
  void Refresh() override;
  void lateUpdate() override;

 private:
  std::vector<Weak<class LiveOpGoalTierIcon>> m_cells;
  float m_progress = 0;
  bool m_hasToScroll = false;
};

// One of them: its prize, and the place on the bar where it waits. That of the goal that the player works on
// stands out; one that he missed is pale. A prize for the town can be looked at there, another that waits
// leads to where it is taken, and a letter can be read again.
class LiveOpGoalTierIcon final : public Component {
 public:
  static const ComponentType Type;

  Weak<GenericRewardCell> m_prize;
  Weak<SceneObject> m_isMiniGrandPrize, m_isGrandPrize, m_current, m_completed;
  Weak<Label> m_targetNumberText;

  void Setup(ILiveOpEvent& event, const ILiveOpGoal& goal, bool isCurrent, int64_t pointsBefore);

 private:
  void answerTap();

  Weak<ILiveOpEvent> m_event;
  Weak<const ILiveOpGoal> m_goal;
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
};

// What an event has collected towards the next prize, and what that brings. Prizes that wait come first.
class LiveOpGoalDisplayHelper final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_barFill;
  Weak<Label> m_progressText;
  Weak<SceneObject> m_reached;  // in the text's place while a prize waits
  Weak<RewardsPanel> m_rewardContainer;

  // Null before there is an event with goals.
  ILiveOpGoal* GetVisibleGoal() const;

 protected:
  void Refresh() override;

 private:
  Weak<ILiveOpGoal> m_shownGoal;
};

// Every so many points a prize, without end. The player takes each when it is there.
class LiveOpsRunningPopup_MiniCookie final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  Weak<LiveOpGoalDisplayHelper> m_displayHelper;
  Weak<Button> m_button;

  void OnClaimRewardClicked();

 protected:
  void OnInitialise() override;

 private:
  void refresh();

  // Of cards, which come one after the other.
  Ref<MergerRewardUISequenceQueue> m_flight;
};

// A present: the player has it before he sees it, and it flies to him when the popup has gone.
class LiveOpsRunningPopup_GiftOp final : public LiveOpRewardsPopup {
 public:
  static const ComponentType Type;

 protected:
  void OnInitialise() override;
};

// A rank on the way up, what it takes, and above it what it brings. At his own the player sees his points,
// and a ring that closes until the next one.
class LiveOpBoardRankCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_locked, m_current, m_completed, m_gone;
  Weak<SceneObject> m_light;  // of the next one
  Weak<SceneObject> m_ownPoints, m_taken;
  Weak<ProgressBar> m_progressBar;
  Weak<Label> m_levelText, m_progressText;
  Weak<RewardsPanel> m_rewards;

  void Initialize(
      int64_t score, float progress, int32_t rank, bool isComplete, bool isCurrent, const Rewards& rewards);
};

// How far the next rank is, on a board's card.
class LiveOpBoardRadialProgressController final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_progressBar;
  Weak<Label> m_levelText;

 protected:
  void Refresh() override;
};

// Goals as ranks to climb.
class LiveOpsRunningPopup_TierProgression final : public LiveOpsRunningPopup {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_cellContainer;
  Weak<ScrollView> m_scrollRect;
  TemplateOf<LiveOpBoardRankCell> m_rankCell;
  // All that was earned on the way, or what will be there.
  Weak<RewardsPanel> m_rewardPool;
  // The last rank closes, its prize comes to the others, and the next rank rises. It has stand-ins for them.
  Weak<PlayableDirector> m_rankUpSequence;

  void SetHasJustCompletedGoal() override;

 protected:
  void OnInitialise() override;
  void DoCompleteShow() override;
  void lateUpdate() override;

 private:
  Weak<LiveOpBoardRankCell> m_previousCell, m_currentCell;
  Weak<SceneObject> m_newestPrize;
  bool m_hasToScroll = false, m_hasRankedUp = false;
};

// The rank that was reached. All that it has brought is given now.
class LiveOpsCompletedPopup_TierProgression final : public LiveOpRewardsPopup {
 public:
  static const ComponentType Type;

  Weak<LiveOpBoardRankCell> m_rankCell;
  Weak<LocTextField> m_buttonText;
  EngineLocTextReference m_farewellText;  // when there is nothing to take

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"post", "visit"}; }
};

}  // namespace mirrowen
