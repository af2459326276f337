#pragma once

#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Stage.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/screens/LiveOpView.h"
#include "meta/map/PrizePreview.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractGoodCauseRewardItem;
class ActionToolKitPopupContent;
class AssetImage;
class ILiveOpEvent;
class ILiveOpGoal;
class LiveOpGoal;
class RewardImageDisplay;
class RewardItemGoodCausePlayerStory;
class RewardsPanel;

// A story has come with a milestone: a letter from a player, or one of the town.
class CommunityGoalStoryUnlockedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  void Setup(const AbstractGoodCauseRewardItem& story);

  Weak<SceneObject> m_playerStoryText, m_marqueeStoryText;
  Weak<AssetImage> m_storyIcon;
};

// What a player has written. The first time it is a present; later it can be read again.
class CommunityGoalPlayerStoryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  void Setup(const RewardItemGoodCausePlayerStory& story, const ILiveOpEvent& event, bool isPresent);

  Weak<Label> m_storyText, m_playerName, m_playerCountry;
  Weak<AssetImage> m_profileImage;
  Weak<SceneObject> m_giftButton, m_quitButton;

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  Weak<const ILiveOpEvent> m_liveOpEvent;
  std::string m_trackingId;
};

// The player writes, too, and gets something for it.
class CommunityGoalShareStoryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  void Initialise(ILiveOpEvent& event);
  void OnSurveyLinkButton();
  void ClaimRewardsButton();
  // A prize for the town can be looked at there.
  void OnClickCell();

  Weak<RewardImageDisplay> m_container;
  Weak<SceneObject> m_shareYourStoryButton, m_claimRewardButton;
  Weak<SceneObject> m_breadcrumb, m_claimed;

 private:
  void SetButtonState();
  Weak<ILiveOpEvent> m_liveOpEvent;
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
};

// A good deed in the toolkit. Those to come are locked, and say how many lights open them. Once the player
// has these, he sees the padlock open.
class CommunityGoalToolkitCell final : public Component {
 public:
  static const ComponentType Type;
  void Initialise(const ActionToolkitLiveOpFeature::Action& action, int64_t pointsUpToIt);
  // After so many seconds.
  void Open(double wait);

  Weak<AssetImage> m_picture;
  Weak<Label> m_title, m_targetNumberText;
  Weak<SceneObject> m_locked, m_breadcrumb;
  Weak<PlayableDirector> m_opens;

 private:
  bool m_isNew = false;
};

class CommunityGoalToolkitPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  void Initialise(ILiveOpEvent& event);

  Weak<SceneObject> m_itemParent;
  TemplateOf<CommunityGoalToolkitCell> m_itemTemplate;

 protected:
  void DoCompleteShow() override;

 private:
  void show();
  void openNewOnes();
  Weak<ILiveOpEvent> m_liveOpEvent;
  std::vector<Weak<CommunityGoalToolkitCell>> m_cells;
};

// A picture or a few words about a good deed. Links in the words can be tapped.
class CommunityGoalActionContent final : public Component, public ClickListener {
 public:
  static const ComponentType Type;
  void Initialise(const ActionToolKitPopupContent& content);
  void pointerClick(const Pointer& pointer) override;

  Weak<SceneObject> m_image;
  Weak<AssetImage> m_picture;
  Weak<Label> m_text;
};

class CommunityGoalActionPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  // One that a milestone brought.
  void Initialise(ILiveOpEvent& event, const RewardItem& deed);
  // All others.
  void ShowMoreButton();

  Weak<Label> m_title;
  Weak<SceneObject> m_contentParent;
  TemplateOf<CommunityGoalActionContent> m_contentTemplate;

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  Weak<ILiveOpEvent> m_liveOpEvent;
  std::string m_trackingId;
  std::vector<Weak<CommunityGoalActionContent>> m_contentItems;
};

// Shows once more the letter, the story or the deed that a goal has brought.
void ShowStoryAgain(ILiveOpEvent& event, const ILiveOpGoal& goal);

// A milestone of all players together, and all that it brings.
class GoodCauseRewardCell final : public Component {
 public:
  static const ComponentType Type;
  void Initialise(ILiveOpEvent& event, const LiveOpGoal& milestone, int64_t pointsUpToIt);
  void OnClickCell();

  Weak<SceneObject> m_locked, m_completed;
  Weak<Label> m_targetNumberText;
  Weak<RewardsPanel> m_rewards;

 private:
  Weak<ILiveOpEvent> m_liveOp;
  Weak<const LiveOpGoal> m_goal;
};

class GoodCauseMilestoneTrack final : public LiveOpView {
 public:
  static const ComponentType Type;
  Weak<SceneObject> m_cellParent;
  TemplateOf<GoodCauseRewardCell> m_cell;

 protected:
  void Refresh() override;

 private:
  std::vector<Weak<GoodCauseRewardCell>> m_cells;
};

}  // namespace mirrowen
