#include "content/data/liveops/LiveOpLogicDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/VariableModifiers.h"
#include "content/data/leaderboards/LeaderboardContentRecords.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/shops/ItemShopContent.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpLogicDefinition)

MIRROWEN_FIELDS(GoalBasedLiveOpLogicDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(3, m_defaultGoalTarget).of(AbstractLiveOpTargetDefinitionInheritance),
                FIELD(5, m_rewardSource),
                FIELD(6, m_collectMissedRewardsAfterEventComplete),
                FIELD(8, m_characterTextConfig),
                FIELD(9, m_rewardBehaviourConfig))

MIRROWEN_FIELDS(GoalWithShopLiveOpLogicDefinition,
                FIELD(1, m_storeGoalTarget).of(AbstractLiveOpTargetDefinitionInheritance),
                FIELD(3, m_storeGoals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(5, m_storeRewardSource),
                FIELD(6, m_shopDefinition))

MIRROWEN_FIELDS(LeaderboardOfflineLiveOpLogicDefinition,
                FIELD(1, m_offlinePopup),
                FIELD(2, m_rewardSettings),
                FIELD(3, m_leaderboardDefinition),
                FIELD(4, m_profilePopup),
                FIELD(5, m_avatarPopup),
                FIELD(6, m_coinDonationSettings))

MIRROWEN_FIELDS(SeasonPassLiveOpLogicDefinition,
                FIELD(1, m_seasonalQuestSlots),
                FIELD(2, m_seasonQuestSets),
                FIELD(3, m_dailyQuestSlots),
                FIELD(4, m_dailyQuestSets),
                FIELD(5, m_rewardTiers),
                FIELD(6, m_seasonPassModifiers),
                FIELD(7, m_firstReward),
                FIELD(8, m_popupDefinitions),
                FIELD(9, m_bonusBankRewardTiers),
                FIELD(10, m_tiersAreRepeating),
                FIELD(11, m_dailyPremiumQuestSlots),
                FIELD(12, m_seasonalPremiumQuestSlots))

MIRROWEN_FIELDS(ShopLiveOpLogicDefinition,
                FIELD(1, m_shopDefinition))

MIRROWEN_FIELDS(RewardBehaviourConfig,
                FIELD(0, m_rewardBehaviour),
                FIELD(1, m_collectionBehaviour))

MIRROWEN_UNION(AbstractLiveOpLogicDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
