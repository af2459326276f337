#pragma once

#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LiveOpCharacterTextOptions;
class RewardDefinition;


// DRAFT
class AbstractLiveOpDataComponentDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpDataComponentDefinition, VeskItem)
};

class LiveOpStartingPhaseRewardComponent : public VeskTableItem {
 public:
  Ref<RewardDefinition> m_rewardDefinition;
  bool m_rewardOnPhaseComplete = false;
  MIRROWEN_RECORD(LiveOpStartingPhaseRewardComponent, VeskTableItem)
};

class LiveOpCompletedPhaseRewardComponent : public VeskTableItem {
 public:
  Ref<RewardDefinition> m_rewardDefinition;
  MIRROWEN_RECORD(LiveOpCompletedPhaseRewardComponent, VeskTableItem)
};

class UICharacterTextLiveOpComponent : public VeskTableItem {
 public:
  LocString m_foreshadowingText;
  LocString m_launchText;
  Ref<LiveOpCharacterTextOptions> m_textOptions;
  MIRROWEN_RECORD(UICharacterTextLiveOpComponent, VeskTableItem)
};

class InfoPopupLiveopComponent : public VeskTableItem {
 public:
  SkinAssetReference m_skinnedInfoPopup;
  MIRROWEN_RECORD(InfoPopupLiveopComponent, VeskTableItem)
};

}  // namespace mirrowen
