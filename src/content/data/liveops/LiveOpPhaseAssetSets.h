/*
 * Declares plain data holders for screen assets, without any behaviour. They share an empty base,
 * so code that receives a set must find out its concrete class before it can reach a popup. What a
 * set holds is either a Ref to an asset wrapper or a SkinAssetReference, and no set mixes the two.
 */
#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

// Popups and cells that the screens of one kind of event need beside the popup of the phase. A phase carries
// at most one set, an event's extra-assets component any number; screens look for the class they know. The
// sets of a leaderboard event come in two forms: with fixed assets, and with assets that follow the event's
// skin.
class AbstractLiveOpExtraAssets : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpExtraAssets, VeskItem)

 protected:
  // Protected, so that only a concrete set can be created, although the base has its own place in
  // the union.
  AbstractLiveOpExtraAssets() = default;
};

// The fixed form of the start set. The skinned form repeats its field names without a common
// parent that holds them, so a popup added for both forms has to be added in both classes and in
// both field tables.
class LeaderboardStartPhaseAssets : public AbstractLiveOpExtraAssets {
 public:
  Ref<VeskAssetReferenceWrapper> m_profilePopup;
  Ref<VeskAssetReferenceWrapper> m_selectAvatarPopup;
  Ref<VeskAssetReferenceWrapper> m_foreshadowingPopup;
  Ref<VeskAssetReferenceWrapper> m_entrypoint;
  Ref<VeskAssetReferenceWrapper> m_deeplink;
  Ref<VeskAssetReferenceWrapper> m_eventUnavailablePopup;
  MIRROWEN_RECORD(LeaderboardStartPhaseAssets, AbstractLiveOpExtraAssets)
};

// Not related to LeaderboardStartPhaseAssets except through the empty base: a cast to one form
// fails on the other, and a screen that supports both has to look for each.
class LeaderboardStartPhaseSkinnedAssets : public AbstractLiveOpExtraAssets {
 public:
  SkinAssetReference m_profilePopup;
  SkinAssetReference m_selectAvatarPopup;
  SkinAssetReference m_foreshadowingPopup;
  SkinAssetReference m_entrypoint;
  SkinAssetReference m_deeplink;
  SkinAssetReference m_eventUnavailablePopup;
  MIRROWEN_RECORD(LeaderboardStartPhaseSkinnedAssets, AbstractLiveOpExtraAssets)
};

class LeaderboardRunningPhaseAssets : public AbstractLiveOpExtraAssets {
 public:
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  MIRROWEN_RECORD(LeaderboardRunningPhaseAssets, AbstractLiveOpExtraAssets)
};

class LeaderboardRunningPhaseSkinnedAssets : public AbstractLiveOpExtraAssets {
 public:
  SkinAssetReference m_infoPopup;
  MIRROWEN_RECORD(LeaderboardRunningPhaseSkinnedAssets, AbstractLiveOpExtraAssets)
};

class LeaderboardCompletedPhaseAssets : public AbstractLiveOpExtraAssets {
 public:
  // Starts as false, and the skinned form has its own copy of the flag.
  bool m_showPodiumOnlyIfPlayer = false;
  Ref<VeskAssetReferenceWrapper> m_podiumPopup;
  Ref<VeskAssetReferenceWrapper> m_leaderboardPopup;
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  MIRROWEN_RECORD(LeaderboardCompletedPhaseAssets, AbstractLiveOpExtraAssets)
};

class LeaderboardCompletedPhaseSkinnedAssets : public AbstractLiveOpExtraAssets {
 public:
  bool m_showPodiumOnlyIfPlayer = false;
  SkinAssetReference m_podiumPopup;
  SkinAssetReference m_leaderboardPopup;
  SkinAssetReference m_infoPopup;
  MIRROWEN_RECORD(LeaderboardCompletedPhaseSkinnedAssets, AbstractLiveOpExtraAssets)
};

// Has the same single field as LeaderboardRunningPhaseAssets but stays a class of its own, because
// the class is what a screen searches by. It has no skinned counterpart.
class BoardRunningPhaseAssets : public AbstractLiveOpExtraAssets {
 public:
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  MIRROWEN_RECORD(BoardRunningPhaseAssets, AbstractLiveOpExtraAssets)
};

// Exists only in the skinned form. Seasonal quests, daily quests and the refresh wrapper each have
// a normal and a premium cell, while the quest completed and quest refresh popups have a single
// field each.
class SeasonPassRunningPhaseAssets : public AbstractLiveOpExtraAssets {
 public:
  SkinAssetReference m_skinQuestCompletedPopup;
  SkinAssetReference m_skinQuestRefreshPopup;
  SkinAssetReference m_skinRewardTierUnlockedPopup;
  SkinAssetReference m_skinMetaItemConfirmationPopup;
  SkinAssetReference m_skinMetaItemConfirmationPremiumPopup;
  SkinAssetReference m_skinMetaItemPreviewPopup;
  SkinAssetReference m_seasonalQuestCellPopup;
  SkinAssetReference m_seasonalPremiumQuestCellPopup;
  SkinAssetReference m_dailyQuestCellPopup;
  SkinAssetReference m_dailyPremiumQuestCellPopup;
  SkinAssetReference m_refreshQuestCellWrapperPopup;
  SkinAssetReference m_refreshPremiumQuestCellWrapperPopup;
  MIRROWEN_RECORD(SeasonPassRunningPhaseAssets, AbstractLiveOpExtraAssets)
};

class GoodCauseRunningPhaseAssets : public AbstractLiveOpExtraAssets {
 public:
  SkinAssetReference m_playerStoryPopup;
  SkinAssetReference m_rewardFlowPopup;
  SkinAssetReference m_storyUnlockedPopup;
  MIRROWEN_RECORD(GoodCauseRunningPhaseAssets, AbstractLiveOpExtraAssets)
};

// Phase definitions use this union to name the classes that their extra assets may have.
extern const IVeskUnion AbstractLiveOpExtraAssetsInheritance;

}  // namespace mirrowen
