#pragma once

#include <vector>

#include "engine/ComponentType.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "meta/map/PrizePreview.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

class AssetImage;
class CountedProgressBar;
class ILiveOpEvent;
class ILiveOpGoal;
class LiveOpsTimer;
class Quest;
class QuestTargetPlaceholder;
class RewardDefinition;
class RewardImageDisplay;
class RewardTierGoal;
class RewardsPanel;
class SeasonPassLiveOpFeature;
enum class SeasonPassSide;

enum class RewardCellState { Locked, Completed, Collected };

// What a goal brings: a prize or two or three, a story, or something for the town; and whether it can be
// taken.
class GenericRewardCell final : public Component {
 public:
  static const ComponentType Type;

  // For exactly one prize, two and three.
  std::vector<Weak<SceneObject>> m_rewardGroups;
  Weak<SceneObject> m_narrative, m_decoration, m_decorationTag;
  // What comes with a story, or with something for the town.
  Weak<RewardsPanel> m_besides;
  Weak<AssetImage> m_narrativeIcon, m_decorationIcon;
  Weak<Label> m_decorationTagText;
  // What can be taken lies in a warm light. The lock says that the pass is missing.
  Weak<SceneObject> m_ready, m_claim, m_tick, m_lock;
  // Plays when it becomes free before the player's eyes.
  Weak<PlayableDirector> m_opens;

  Event<> onClicked, onClaim, onLook;
  void OnClickCell() { onClicked.raise(); }
  void OnClaim() { onClaim.raise(); }
  void OnLook() { onLook.raise(); }

  // Whoever tells the story stands on it, where that is known. False when it has no room for so many prizes.
  bool SetReward(const RewardDefinition& reward, const Guid& speaker = {});
  void SetState(RewardCellState state, bool isLocked = false);

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void tryOpen(double wait);

  bool m_wasShut = false, m_hasToOpen = false;
};

// The number of a tier, and how far the player is with the one that he works on.
class SeasonPassRewardTierProgressIndicator final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_locked, m_inProgress, m_completed, m_isDifficult, m_progress;
  Weak<Label> m_indexLabel, m_progressLabel;
  Weak<RewardImageDisplay> m_targetIcon;
  Weak<CountedProgressBar> m_progressBar;

  void Setup(const RewardTierGoal& tier, int32_t number, bool isActive);
};

// A step of the season: its free prize and that of the pass. The lights that the player earns fly to the one
// that he works on.
class SeasonPassRewardTierCell final : public Component, public IFlyTarget {
 public:
  static const ComponentType Type;

  Weak<GenericRewardCell> m_freeRewardCell, m_premiumRewardCell;
  Weak<SeasonPassRewardTierProgressIndicator> m_tierProgressIndicator;

  void Initialise(ILiveOpEvent& event, RewardTierGoal& tier);
  void Refresh();
  // Whether the season's lights fly there.
  void SetFlyTarget(bool isTarget);
  // Nothing of it can be taken for as long.
  void SetLockedForTutorial(bool isLocked);
  bool isLockedForTutorial() const { return m_isLockedForTutorial; }
  RewardTierGoal* tier() const { return m_tier.get(); }
  // From 0 to 1, as it was last shown.
  float progress() const { return m_progress; }

  SceneObject& GetTarget() override;

 protected:
  void onDestroyed() override { SetFlyTarget(false); }

 private:
  SeasonPassLiveOpFeature* pass() const;
  GenericRewardCell* cellOf(SeasonPassSide side) const;
  void show(SeasonPassSide side);
  void collect(SeasonPassSide side);
  void touch(SeasonPassSide side);

  Weak<ILiveOpEvent> m_liveOp;
  Weak<RewardTierGoal> m_tier;
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
  float m_progress = 0;
  bool m_isFlyTarget = false, m_isLockedForTutorial = false;
};

// A quest of the season: what to do, how far it is, and what it brings. One that comes with the pass leads to
// the pass while that is missing.
class SeasonPassQuestCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<QuestTargetPlaceholder> m_target;
  Weak<SceneObject> m_done, m_questLockedOverlayButton;
  Weak<Label> m_descriptionText;
  Weak<CountedProgressBar> m_progressBar;
  Weak<RewardsPanel> m_rewards;
  Weak<LiveOpsTimer> m_timer;

  // Without a pass no lock is shown.
  void Initialise(Quest& quest, const SeasonPassLiveOpFeature* pass);
  void SetTimer(DateTime endTime);
  // Of the button over a locked quest.
  void OnLockedQuest();
  Quest* quest() const { return m_quest.get(); }

 private:
  Weak<Quest> m_quest;
  Weak<const SeasonPassLiveOpFeature> m_pass;
};

// Makes one more of what that template shows; null, with an error, for another kind.
SceneObject* instantiateNow(const Guid& source, SceneObject& parent);
template <class T>
T* instantiateNow(const Guid& source, SceneObject& parent) {
  SceneObject* made = instantiateNow(source, parent);
  return made ? made->find<T>() : nullptr;
}

}  // namespace mirrowen
