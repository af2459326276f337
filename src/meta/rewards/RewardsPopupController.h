#pragma once

#include "content/data/rewards/RewardItem.h"
#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class RewardDefinition;
class RewardImageDisplay;
class TransformTweener;

// One reward of the popup below, unseen until its sequence plays.
class RewardsPopupItemController final : public Component {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_image;
  // What it is, in words.
  Weak<Label> m_label;
  Weak<PlayableDirector> m_showRewardSequence;
  // Lets it fly out of the box meanwhile. May be missing.
  Weak<TransformTweener> m_rewardMoveTween;

  void Setup(const RewardItem& reward);
  void Reveal();
  void Skip();
};

// Unpacks rewards one by one. Its intro says when: see RewardPopupItemClip.
class RewardsPopupController : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_rewardsContainer, m_callToAction;
  // The box that rewards fly out of, where they do.
  Weak<SceneObject> m_rewardTweenStartPosition;
  Weak<Label> m_currentDayText, m_nextDayText;
  // The last two may be missing.
  TemplateOf<RewardsPopupItemController> m_templateRewardItem, m_templateDecorationItem,
      m_templateCutsceneItem;
  Weak<PlayableDirector> m_intro;
  // So many rewards find room; those before them are put away. -1 for all.
  int32_t m_clearRewardsSize = -1;
  bool m_showCallToAction = true, m_hasNote = false;

  // Before it is shown.
  void SetDay(int32_t day);
  void SetReward(Rewards rewards) { m_rewardItems = std::move(rewards); }
  void SetReward(const RewardDefinition& reward);

  void ShowNextItem();
  // What is on its way out of the box is there at once.
  void SkipCurrentItem();
  int32_t remainingItemsCount() const { return int32_t(m_displayRewardItems.size()) - m_nextItem; }

 protected:
  void DoShow() override;

 private:
  const TemplateOf<RewardsPopupItemController>& templateFor(const RewardItem& reward) const;

  Rewards m_rewardItems;
  std::vector<Weak<RewardsPopupItemController>> m_displayRewardItems;
  int32_t m_currentItem = -1, m_nextItem = 0;
};

// The same out of a jar, which looks the better the more was won.
class LiveOpRewardsPopupController final : public RewardsPopupController {
 public:
  static const ComponentType Type;

  Weak<Image> m_closedJar, m_openJar;
  // By tier, the first for 1.
  std::vector<Ref<Picture>> m_closedJarPictures, m_openJarPictures;

  void SetReward(const RewardDefinition& reward, int32_t tier);
};

// A beat of a rewards popup: takes out the next reward, waits for a tap, or closes the popup. A tap ends the
// beat early.
class RewardPopupItemClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  Weak<Button> m_skipButton;
  bool m_loopWhenHasItems = true, m_skipWhenNoItems = true, m_skipWhenNoNote = false;
  bool m_inputStop = false, m_closePopUp = false;
  // Leaves out that much behind the beat, too.
  float m_extraSkipSeconds = 0;

 protected:
  void clipStarted() override;
  void clipEnded() override;

 private:
  void begin();
  void OnSkip();
  void leave();
  bool shouldSkip() const;
  bool shouldLoop() const;
  RewardsPopupController* popup() const;

  bool m_isLeaving = false;
};

// Opens a popup in the middle of another timeline, which goes on behind the clip when the popup has closed.
class RewardPopupItemSequenceClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;

 private:
  Async<> showPopup();
};

}  // namespace mirrowen
