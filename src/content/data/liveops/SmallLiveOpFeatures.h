#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/SkinReferences.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class AbstractStorePresentationRuleDefinition;
class CoinDonationSettings;
class MapMaterialOverrideDefinition;
class RewardDefinition;

// The parts of the store that are there only while the event runs.
class LiveOpMonetisationFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  std::vector<VeskItemReference<AbstractStorePresentationRuleDefinition>> m_presentationRules;
  std::vector<VeskItemReference<AbstractStorePlacementDefinition>> m_placements;
  bool m_forceEvaluateOnActivate = false;  // don't wait for the store's next look at its rules
  MIRROWEN_RECORD(LiveOpMonetisationFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// Which goals pay at the end of the event: all that were reached, or only the highest.
enum class RewardBehaviour : int32_t {
  EachGoal = 0,
  HighestGoal = 1,
};

enum class CollectionBehaviour : int32_t {
  OnGoalComplete = 0,
  OnEventEnd = 1,
};

enum class LiveOpEndBehaviour : int32_t {
  OnTimerExpire = 0,
  OnAllGoalsCollected = 1,
};

class RewardBehaviourLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  RewardBehaviour m_rewardBehaviour = RewardBehaviour::EachGoal;
  CollectionBehaviour m_collectionBehaviour = CollectionBehaviour::OnGoalComplete;
  LiveOpEndBehaviour m_liveOpEndBehaviour = LiveOpEndBehaviour::OnTimerExpire;
  MIRROWEN_RECORD(RewardBehaviourLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// A gift that the event's popup hands over.
class GiftOpLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  Ref<RewardDefinition> m_rewards;
  MIRROWEN_RECORD(GiftOpLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// Things that players can do for the good cause of a community event.
class ActionToolkitLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  SkinAssetReference m_actionToolkitPopup;
  SkinAssetReference m_actionPopup;  // for one of them
  MIRROWEN_RECORD(ActionToolkitLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

class CoinDonationLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  Ref<CoinDonationSettings> m_coinDonationSettings;
  SkinAssetReference m_exchangePopup;
  MIRROWEN_RECORD(CoinDonationLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// Keeps the reward items that lie on the event's boards when it ends.
class CollectRewardItemsFromBoardFeatureDefintion : public AbstractLiveOpFeatureDefinition {
  MIRROWEN_RECORD(CollectRewardItemsFromBoardFeatureDefintion, AbstractLiveOpFeatureDefinition)
};

// Ties the event's runs to the end of the story.
class ContentGateFeatureDefinition : public AbstractLiveOpFeatureDefinition {
  MIRROWEN_RECORD(ContentGateFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// Reports a plain result when the event ends.
class DefaultLiveOpResultFeatureDefinition : public AbstractLiveOpFeatureDefinition {
  MIRROWEN_RECORD(DefaultLiveOpResultFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// No feature belongs to it.
class LiveOpMaterialOverrideFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  std::vector<VeskItemReference<MapMaterialOverrideDefinition>> m_activeMaterialOverrides;
  MIRROWEN_RECORD(LiveOpMaterialOverrideFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

}  // namespace mirrowen
