/*
 * Ties the fields of the older event logic classes to numbers and names the kind of scheduled run
 * that belongs to each. The field tables and the union carry the data side: a list whose elements
 * are of an abstract class names the union that lists its concrete classes. The GetOccurrenceType
 * overrides carry the type side by handing out the static Record of an occurrence class, so a
 * caller learns the class of a run without creating one.
 */
#include "content/data/liveops/LiveOpLogicDefinitions.h"

#include "content/data/conditions/VariableModifiers.h"
#include "content/data/leaderboards/LeaderboardDefinitions.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/shops/ShopDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Field numbers count separately in each class, also along a line of inheritance:
// GoalWithShopLiveOpLogicDefinition gives 1, 3, 5 and 6 to its own fields although its base uses
// the same four. The number goes with the field and not with its place in the table, so a new
// field needs a number that is free in its own class.
MIRROWEN_FIELDS(AbstractLiveOpLogicDefinition)

MIRROWEN_FIELDS(RewardBehaviourConfig, FIELD(0, m_rewardBehaviour), FIELD(1, m_collectionBehaviour))

MIRROWEN_FIELDS(GoalBasedLiveOpLogicDefinition,
                FIELD(9, m_rewardBehaviourConfig),
                FIELD(3, m_defaultGoalTarget).of(AbstractLiveOpTargetDefinitionInheritance),
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(5, m_rewardSource),
                FIELD(6, m_collectMissedRewardsAfterEventComplete),
                FIELD(8, m_characterTextConfig))

MIRROWEN_FIELDS(GoalWithShopLiveOpLogicDefinition,
                FIELD(6, m_shopDefinition),
                FIELD(1, m_storeGoalTarget).of(AbstractLiveOpTargetDefinitionInheritance),
                FIELD(3, m_storeGoals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(5, m_storeRewardSource))

MIRROWEN_FIELDS(LeaderboardOfflineLiveOpLogicDefinition,
                FIELD(3, m_leaderboardDefinition),
                FIELD(1, m_offlinePopup),
                FIELD(4, m_profilePopup),
                FIELD(5, m_avatarPopup),
                FIELD(2, m_rewardSettings),
                FIELD(6, m_coinDonationSettings))

MIRROWEN_FIELDS(SeasonPassLiveOpLogicDefinition,
                FIELD(1, m_seasonalQuestSlots),
                FIELD(12, m_seasonalPremiumQuestSlots),
                FIELD(2, m_seasonQuestSets),
                FIELD(3, m_dailyQuestSlots),
                FIELD(11, m_dailyPremiumQuestSlots),
                FIELD(4, m_dailyQuestSets),
                FIELD(7, m_firstReward),
                FIELD(5, m_rewardTiers),
                FIELD(10, m_tiersAreRepeating),
                FIELD(9, m_bonusBankRewardTiers),
                FIELD(8, m_popupDefinitions),
                FIELD(6, m_seasonPassModifiers))

MIRROWEN_FIELDS(ShopLiveOpLogicDefinition, FIELD(1, m_shopDefinition))

MIRROWEN_UNION(AbstractLiveOpLogicDefinitionInheritance,
               {&AbstractLiveOpLogicDefinition::Record, 0},
               {&GoalBasedLiveOpLogicDefinition::Record, 1},
               {&SeasonPassLiveOpLogicDefinition::Record, 3},
               {&GoalWithShopLiveOpLogicDefinition::Record, 4},
               {&ShopLiveOpLogicDefinition::Record, 5})

const RecordType& GoalBasedLiveOpLogicDefinition::GetOccurrenceType() const {
  // Also the answer for GoalWithShopLiveOpLogicDefinition, which inherits this override.
  return LiveOpScheduleOccurrenceDefinition::Record;
}

const RecordType& LeaderboardOfflineLiveOpLogicDefinition::GetOccurrenceType() const {
  // The one logic class here whose runs are of another occurrence class; code that expects
  // LiveOpScheduleOccurrenceDefinition must not take it for granted.
  return EndOfContentScheduleOccurrenceDefinition::Record;
}

const RecordType& SeasonPassLiveOpLogicDefinition::GetOccurrenceType() const {
  // The same class as for goal events: the fixed duration of a season pass shows in
  // GetFixedDuration, not in its occurrence type.
  return LiveOpScheduleOccurrenceDefinition::Record;
}

const RecordType& ShopLiveOpLogicDefinition::GetOccurrenceType() const {
  return LiveOpScheduleOccurrenceDefinition::Record;
}

}  // namespace mirrowen
