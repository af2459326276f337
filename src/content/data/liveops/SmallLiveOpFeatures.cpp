/*
 * Numbers the fields of the small live event features, from store rules and reward timing to gifts
 * and donations. Three of the features have an empty list because they declare no members: all
 * they can tell is that they are there. The features that do have fields count from 1.
 */
#include "content/data/liveops/SmallLiveOpFeatures.h"

#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StorePlacements.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The first two fields hold references to rules and placements, not the items themselves; the
// third is a plain flag that starts as false.
MIRROWEN_FIELDS(LiveOpMonetisationFeatureDefinition,
                FIELD(1, m_presentationRules),
                FIELD(2, m_placements),
                FIELD(3, m_forceEvaluateOnActivate))

MIRROWEN_FIELDS(RewardBehaviourLiveOpFeatureDefinition,
                FIELD(1, m_rewardBehaviour),
                FIELD(2, m_collectionBehaviour),
                FIELD(3, m_liveOpEndBehaviour))

MIRROWEN_FIELDS(GiftOpLiveOpFeatureDefinition, FIELD(1, m_rewards))

MIRROWEN_FIELDS(ActionToolkitLiveOpFeatureDefinition, FIELD(1, m_actionToolkitPopup), FIELD(2, m_actionPopup))

MIRROWEN_FIELDS(CoinDonationLiveOpFeatureDefinition,
                FIELD(1, m_coinDonationSettings),
                FIELD(2, m_exchangePopup))

MIRROWEN_FIELDS(CollectRewardItemsFromBoardFeatureDefintion)
MIRROWEN_FIELDS(ContentGateFeatureDefinition)
MIRROWEN_FIELDS(DefaultLiveOpResultFeatureDefinition)

MIRROWEN_FIELDS(LiveOpMaterialOverrideFeatureDefinition, FIELD(1, m_activeMaterialOverrides))

}  // namespace mirrowen
