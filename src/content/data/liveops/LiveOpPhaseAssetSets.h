#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class AbstractLiveOpExtraAssets : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpExtraAssets, VeskItem)
};

class LeaderboardStartPhaseAssets : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_profilePopup;
  Ref<VeskAssetReferenceWrapper> m_selectAvatarPopup;
  Ref<VeskAssetReferenceWrapper> m_foreshadowingPopup;
  Ref<VeskAssetReferenceWrapper> m_entrypoint;
  Ref<VeskAssetReferenceWrapper> m_deeplink;
  Ref<VeskAssetReferenceWrapper> m_eventUnavailablePopup;
  MIRROWEN_RECORD(LeaderboardStartPhaseAssets, VeskTableItem)
};

class LeaderboardRunningPhaseAssets : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  MIRROWEN_RECORD(LeaderboardRunningPhaseAssets, VeskTableItem)
};

class LeaderboardCompletedPhaseAssets : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_podiumPopup;
  Ref<VeskAssetReferenceWrapper> m_leaderboardPopup;
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  bool m_showPodiumOnlyIfPlayer = false;
  MIRROWEN_RECORD(LeaderboardCompletedPhaseAssets, VeskTableItem)
};

class BoardRunningPhaseAssets : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  MIRROWEN_RECORD(BoardRunningPhaseAssets, VeskTableItem)
};

class SeasonPassRunningPhaseAssets : public VeskTableItem {
 public:
  int32_t m_skinQuestCompletedPopup = 0;  // DRAFT 
  int32_t m_skinQuestRefreshPopup = 0;  // DRAFT 
  int32_t m_skinRewardTierUnlockedPopup = 0;  // DRAFT 
  int32_t m_skinMetaItemConfirmationPopup = 0;  // DRAFT 
  int32_t m_skinMetaItemConfirmationPremiumPopup = 0;  // DRAFT 
  int32_t m_skinMetaItemPreviewPopup = 0;  // DRAFT 
  int32_t m_seasonalQuestCellPopup = 0;  // DRAFT 
  int32_t m_seasonalPremiumQuestCellPopup = 0;  // DRAFT 
  int32_t m_dailyQuestCellPopup = 0;  // DRAFT 
  int32_t m_dailyPremiumQuestCellPopup = 0;  // DRAFT 
  int32_t m_refreshQuestCellWrapperPopup = 0;  // DRAFT 
  int32_t m_refreshPremiumQuestCellWrapperPopup = 0;  // DRAFT 
  MIRROWEN_RECORD(SeasonPassRunningPhaseAssets, VeskTableItem)
};

class GoodCauseRunningPhaseAssets : public VeskTableItem {
 public:
  int32_t m_playerStoryPopup = 0;  // DRAFT 
  int32_t m_rewardFlowPopup = 0;  // DRAFT 
  int32_t m_storyUnlockedPopup = 0;  // DRAFT 
  MIRROWEN_RECORD(GoodCauseRunningPhaseAssets, VeskTableItem)
};

extern const IVeskUnion AbstractLiveOpExtraAssetsInheritance;

}  // namespace mirrowen
