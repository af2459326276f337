#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/SkinReferences.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLiveOpExtraAssets;
class CutsceneDefinition;
class InjectedInterfaceDefinition;
class MapAreaDefinition;
class StoreOfferId;

// One phase of a live event: its class says what the event does in it, its fields how. An event runs through
// its phases in the order in which its definition lists them.
class AbstractLiveOpPhaseDefinition : public VeskItem {
 public:
  SkinAssetReference m_skinPhasePopup;
  bool m_showPhasePopupOnStart = false;
  Ref<AbstractLiveOpExtraAssets> m_extraPhaseAssets;
  std::vector<Ref<InjectedInterfaceDefinition>> m_interfaceInjection;
  MIRROWEN_RECORD(AbstractLiveOpPhaseDefinition, VeskItem)

 protected:
  AbstractLiveOpPhaseDefinition() = default;
};

// The event is announced until it starts.
class ForeshadowingPhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  TimeSpan m_timeSpentForeshadowing;
  MIRROWEN_RECORD(ForeshadowingPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

class StartingPhaseDefinition : public AbstractLiveOpPhaseDefinition {
  MIRROWEN_RECORD(StartingPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

class RunningPhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  bool m_showPhasePopupOnProgression = true;   // again after each goal
  bool m_requireEndDateForCompletion = false;  // goes on until its end, also with all goals reached
  MIRROWEN_RECORD(RunningPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

class CompletedPhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  TimeSpan m_timeSpentCompleted;
  MIRROWEN_RECORD(CompletedPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

// Hands out what the player earned but did not collect.
class CollectRewardsPhaseDefinition : public AbstractLiveOpPhaseDefinition {
  MIRROWEN_RECORD(CollectRewardsPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

class CollectCommunityRewardPhaseDefinition : public CollectRewardsPhaseDefinition {
  MIRROWEN_RECORD(CollectCommunityRewardPhaseDefinition, CollectRewardsPhaseDefinition)
};

// Waits for the result that all players reached together.
class CommunityResultPendingPhaseDefinition : public AbstractLiveOpPhaseDefinition {
  MIRROWEN_RECORD(CommunityResultPendingPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

enum class CurrencyResetBehaviour : int32_t {
  Zero = 0,
  Default = 1,  // the value that the currency starts with
};

class CurrencyResetSetting : public VeskItem {
 public:
  CurrencyId m_currency = CurrencyId::None;
  CurrencyResetBehaviour m_behaviour = CurrencyResetBehaviour::Zero;
  MIRROWEN_RECORD(CurrencyResetSetting, VeskItem)
};

class ResetCurrencyPhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  std::vector<Ref<CurrencyResetSetting>> m_currency;
  MIRROWEN_RECORD(ResetCurrencyPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

// Keeps the event's shop open for a while, so that players can spend what they have left.
class SpendBufferPhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  TimeSpan m_bufferTime;
  MIRROWEN_RECORD(SpendBufferPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

class UnlockNewMapAreaPhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  VeskItemReference<MapAreaDefinition> m_mapArea;
  VeskItemReference<CutsceneDefinition> m_cutscene;  // plays after the unlock
  MIRROWEN_RECORD(UnlockNewMapAreaPhaseDefinition, AbstractLiveOpPhaseDefinition)
};

// Offers the premium pass once more to players who came far without it.
class LastChancePurchasePhaseDefinition : public AbstractLiveOpPhaseDefinition {
 public:
  SkinAssetReference m_confirmationSkinAsset;  // asks before the offer closes
  int32_t m_minimumMilestoneReached = 0;
  VeskItemReference<StoreOfferId> m_productId;
  MIRROWEN_RECORD(LastChancePurchasePhaseDefinition, AbstractLiveOpPhaseDefinition)
};

extern const IVeskUnion AbstractLiveOpPhaseDefinitionInheritance;

// What counts towards a goal.
class AbstractLiveOpTargetDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpTargetDefinition, VeskItem)

 protected:
  AbstractLiveOpTargetDefinition() = default;
};

class CurrencyTargetDefinition : public AbstractLiveOpTargetDefinition {
 public:
  CurrencyId m_currencyId = CurrencyId::None;
  MIRROWEN_RECORD(CurrencyTargetDefinition, AbstractLiveOpTargetDefinition)
};

extern const IVeskUnion AbstractLiveOpTargetDefinitionInheritance;

}  // namespace mirrowen
