#pragma once

#include "content/data/rewards/RewardItem.h"
#include "engine/assets/Template.h"
#include "meta/hud/MetaEntrypointController.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class BreadcrumbUIController;
class CountedProgressBar;
class DailyQuestMilestoneDefinition;
class MergerRewardUISequenceQueue;
class Quest;
class QuestTargetPlaceholder;
class RewardsPanel;

// The list on the town's screen, with the number of things to take.
class MetaHudDailyQuestButton final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<BreadcrumbUIController> m_breadcrumb;

  int32_t GetBreadcrumbNumber() const override;
  void Initialise() override;
  void UpdateViewState() override;
  // The button.
  void OnEntryPointButton();
};

// One thing to do today: how far it is, what it brings, and the way to the board.
class DailyQuestCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_text;
  Weak<CountedProgressBar> m_progress;
  Weak<QuestTargetPlaceholder> m_target;
  Weak<RewardsPanel> m_rewards;
  Weak<SceneObject> m_hardMark;

  void Initialise(Quest& quest);
  // The buttons.
  void ClaimReward();
  void OnClickGoButton();

 protected:
  // Also when the list comes back from behind another popup: its animators begin anew.
  void onEnabled() override { show(); }

 private:
  void show();

  Weak<Quest> m_quest;
};

// A gift for so many days in a row.
class DailyQuestMilestoneCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_days;
  Weak<RewardsPanel> m_rewards;
  // On the way to it from the gift before: the whole days, and how much of today is done.
  Weak<ProgressBar> m_daysBehind, m_today;
  // How much of the way today's part lies below the round end of those.
  float m_overlap = 0;

  void Initialise(const DailyQuestMilestoneDefinition& milestone);
  bool isNext() const;

 protected:
  void onEnabled() override;
  void update() override;

 private:
  void show();
  void showDays();

  Weak<const DailyQuestMilestoneDefinition> m_milestone;
  std::string m_state;  // the animator's last trigger
  float m_wait = 0;
};

// All of today's quests, and the gifts for days in a row. It closes when the day is over.
class DailyQuestPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_quests, m_milestones;
  TemplateOf<DailyQuestCell> m_questCell;
  TemplateOf<DailyQuestMilestoneCell> m_milestoneCell;
  Weak<ScrollView> m_milestoneScroll;
  Weak<Label> m_completedToday, m_streakDays, m_timeRemaining;
  // The day counts, and there is a gift to take.
  Weak<SceneObject> m_dayCompletion;
  // The day has begun to count, and there is none.
  Weak<PlayableDirector> m_dayCounts;
  Weak<SceneObject> m_spark;

  static void ShowPopup();
  // Once the player is in town and has nothing else open.
  static void ShowWhenQuiet();
  // To the next gift of the streak, which comes nearer.
  void LetSparkFly(SceneObject& from);
  // The buttons.
  void ClaimCurrentMilestone();
  void OnInfoPopup();

 protected:
  void DoPlace() override;
  void DoCompleteShow() override;

 private:
  void show();
  DailyQuestMilestoneCell* nextMilestone() const;
  void scrollToNextMilestone();

  bool m_hasCounted = false;
};

// What was done and not taken yesterday. The player has it already, and sees it arrive.
class DailyQuestMissedRewardsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_rewards;

  // The list of the new day comes after it, when all has arrived.
  static void ShowPopup(const Rewards& rewards, const Ref<MergerRewardUISequenceQueue>& flight);
  // The button.
  void ClaimYesterdaysRewards() { Close(); }
};

}  // namespace mirrowen
