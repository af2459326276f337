#pragma once

#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"

namespace mirrowen {

class LiveOpCharacterTextOptions;
class RewardDefinition;

class AbstractLiveOpComponentDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpComponentDefinition, VeskItem)

 protected:
  AbstractLiveOpComponentDefinition() = default;
};

// One optional aspect of a live event, such as its own board or its background music: the game asks an event
// for the component of a class, and an event without it simply lacks that aspect.
class AbstractLiveOpDataComponentDefinition : public AbstractLiveOpComponentDefinition {
  MIRROWEN_RECORD(AbstractLiveOpDataComponentDefinition, AbstractLiveOpComponentDefinition)

 protected:
  AbstractLiveOpDataComponentDefinition() = default;
};

extern const IVeskUnion AbstractLiveOpComponentDefinitionInheritance;

// Granted when the starting phase begins, or when it is over.
class LiveOpStartingPhaseRewardComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<RewardDefinition> m_rewardDefinition;
  bool m_rewardOnPhaseComplete = false;
  MIRROWEN_RECORD(LiveOpStartingPhaseRewardComponent, AbstractLiveOpDataComponentDefinition)
};

// Granted when the completed phase begins.
class LiveOpCompletedPhaseRewardComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<RewardDefinition> m_rewardDefinition;
  MIRROWEN_RECORD(LiveOpCompletedPhaseRewardComponent, AbstractLiveOpDataComponentDefinition)
};

// What the event's character says.
class UICharacterTextLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  LocString m_foreshadowingText;  // in the popups that announce and start the event
  LocString m_launchText;         // shown nowhere
  Ref<LiveOpCharacterTextOptions> m_textOptions;
  MIRROWEN_RECORD(UICharacterTextLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

class InfoPopupLiveopComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  SkinAssetReference m_skinnedInfoPopup;
  MIRROWEN_RECORD(InfoPopupLiveopComponent, AbstractLiveOpDataComponentDefinition)
};

}  // namespace mirrowen
