#pragma once

#include "content/data/rewards/RewardItem.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class ActionToolKitPopupContent;
class CutsceneDefinition;
class PlayerAvatarIconDefinition;

// What the goals of a community event for a good cause unlock. These are shown on the event's screens, not
// granted.
class AbstractGoodCauseRewardItem : public RewardItem {
 public:
  SkinAssetReference m_rewardIcon;
  MIRROWEN_RECORD(AbstractGoodCauseRewardItem, RewardItem)

 protected:
  AbstractGoodCauseRewardItem() = default;
};

// A player tells what the cause means to them.
class RewardItemGoodCausePlayerStory : public AbstractGoodCauseRewardItem {
 public:
  LocString m_storyText;
  VeskItemReference<PlayerAvatarIconDefinition> m_playerAvatarIcon;
  LocString m_playerName;
  LocString m_playerCountry;
  std::string m_trackingId;
  MIRROWEN_RECORD(RewardItemGoodCausePlayerStory, AbstractGoodCauseRewardItem)
};

class RewardItemGoodCauseMarqueeStory : public AbstractGoodCauseRewardItem {
 public:
  VeskItemReference<CutsceneDefinition> m_cutscene;
  MIRROWEN_RECORD(RewardItemGoodCauseMarqueeStory, AbstractGoodCauseRewardItem)
};

// A page of the tool kit: what a player can do for the cause.
class RewardItemGoodCauseActionToolKitItem : public AbstractGoodCauseRewardItem {
 public:
  LocString m_actionTitle;
  std::vector<Ref<ActionToolKitPopupContent>> m_actionContentItems;
  Ref<VeskAssetReferenceWrapper> m_rewardThumbnail;
  std::string m_trackingId;
  MIRROWEN_RECORD(RewardItemGoodCauseActionToolKitItem, AbstractGoodCauseRewardItem)
};

// A paragraph or a picture of such a page.
class ActionToolKitPopupContent : public VeskItem {
  MIRROWEN_RECORD(ActionToolKitPopupContent, VeskItem)

 protected:
  ActionToolKitPopupContent() = default;
};

// The text may hold links to web pages.
class ActionToolKitPopupTextItem : public ActionToolKitPopupContent {
 public:
  LocString m_text;
  MIRROWEN_RECORD(ActionToolKitPopupTextItem, ActionToolKitPopupContent)
};

class ActionToolKitPopupImageItem : public ActionToolKitPopupContent {
 public:
  Ref<VeskAssetReferenceWrapper> m_image;
  MIRROWEN_RECORD(ActionToolKitPopupImageItem, ActionToolKitPopupContent)
};

extern const IVeskUnion ActionToolKitPopupContentInheritance;

}  // namespace mirrowen
