/*
 * Describes the season pass part of a live event: the store offers that belong to it, the
 * modifiers it brings and the popups for cutscene rewards. The feature holds a list of popup
 * entries; each pairs a reference to a cutscene with popup data, which in turn holds the text and
 * a picture.
 */
#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

// Declaring these is enough here, since they appear only inside Ref and VeskItemReference.
class CutsceneDefinition;
class IdentifiedVariableModifiersList;
class StoreOfferId;

class SeasonPassGoalConfirmationPopupData : public VeskItem {
 public:
  LocString m_description;
  Ref<VeskAssetReferenceWrapper> m_chathead;
  MIRROWEN_RECORD(SeasonPassGoalConfirmationPopupData, VeskItem)
};

// What the player is told before taking the cutscene as a reward.
class SeasonPassGoalPopupDefinition : public VeskItem {
 public:
  VeskItemReference<CutsceneDefinition> m_key;
  Ref<SeasonPassGoalConfirmationPopupData> m_popupData;
  MIRROWEN_RECORD(SeasonPassGoalPopupDefinition, VeskItem)
};

class SeasonPassLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  // Nothing in the type stops two entries from having the same m_key.
  std::vector<Ref<SeasonPassGoalPopupDefinition>> m_popupDefinitions;
  std::vector<Ref<IdentifiedVariableModifiersList>> m_seasonPassModifiers;  // for owners of the premium pass
  VeskItemReference<StoreOfferId> m_seasonPass;
  VeskItemReference<StoreOfferId> m_seasonPassPlus;
  VeskItemReference<StoreOfferId> m_seasonPassUpsell;
  MIRROWEN_RECORD(SeasonPassLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

}  // namespace mirrowen
