#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneDefinition;
class IdentifiedVariableModifiersList;
class StoreOfferId;

class SeasonPassGoalConfirmationPopupData;
class SeasonPassGoalPopupDefinition;

class SeasonPassLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<SeasonPassGoalPopupDefinition>> m_popupDefinitions;
  std::vector<Ref<IdentifiedVariableModifiersList>> m_seasonPassModifiers;
  VeskItemReference<StoreOfferId> m_seasonPass;
  VeskItemReference<StoreOfferId> m_seasonPassPlus;
  VeskItemReference<StoreOfferId> m_seasonPassUpsell;
  MIRROWEN_RECORD(SeasonPassLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

class SeasonPassGoalPopupDefinition : public VeskItem {
 public:
  VeskItemReference<CutsceneDefinition> m_key;
  Ref<SeasonPassGoalConfirmationPopupData> m_popupData;
  MIRROWEN_RECORD(SeasonPassGoalPopupDefinition, VeskItem)
};

class SeasonPassGoalConfirmationPopupData : public VeskItem {
 public:
  LocString m_description;
  Ref<VeskAssetReferenceWrapper> m_chathead;
  MIRROWEN_RECORD(SeasonPassGoalConfirmationPopupData, VeskItem)
};

}  // namespace mirrowen
