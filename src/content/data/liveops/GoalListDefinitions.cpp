/*
 * Numbers the fields of the goal lists and answers GetGoals for each family of them. The lists
 * keep their goals under different member types, so one template turns any of them into a plain
 * vector of the common goal type. The reward ladders share the answer of their abstract base.
 * Neither m_firstReward nor the shop slots are part of what GetGoals returns.
 */
#include "content/data/liveops/GoalListDefinitions.h"

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The base list and the lists derived from it both use number 1, for m_defaultGoalTarget here and
// for m_goals or m_rewards there.
MIRROWEN_FIELDS(GoalListLiveOpFeatureDefinition,
                FIELD(1, m_defaultGoalTarget).of(AbstractLiveOpTargetDefinitionInheritance))

MIRROWEN_FIELDS(CollectionGoalListLiveOpFeatureDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance))

MIRROWEN_FIELDS(ShopSlotDefinition, FIELD(0, m_upgradeProduct), FIELD(1, m_replacementProduct))

MIRROWEN_FIELDS(ShopGoalListLiveOpFeatureDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(4, m_hasShopTrack),
                FIELD(3, m_shopSlots))

MIRROWEN_FIELDS(AbstractRewardTiersLiveOpFeatureDefinition,
                FIELD(1, m_rewards).of(AbstractLiveOpGoalDefinitionInheritance))

MIRROWEN_FIELDS(RewardTiersLiveOpFeatureDefinition, FIELD(1, m_firstReward))

MIRROWEN_FIELDS(BonusBankRewardTiersLiveOpFeatureDefinition, FIELD(1, m_tiersAreRepeating))

template <class Goal>
static std::vector<AbstractLiveOpGoalDefinition*> goalsOf(const std::vector<Ref<Goal>>& list) {
  std::vector<AbstractLiveOpGoalDefinition*> goals;
  goals.reserve(list.size());
  // Nulls are kept, so an index in the result is the index in the list: three entries with an
  // empty second one give three pointers, the second null. Callers check before use.
  for (const Ref<Goal>& goal : list) goals.push_back(goal.get());
  return goals;
}

std::vector<AbstractLiveOpGoalDefinition*> CollectionGoalListLiveOpFeatureDefinition::GetGoals() const {
  return goalsOf(m_goals);
}

std::vector<AbstractLiveOpGoalDefinition*> ShopGoalListLiveOpFeatureDefinition::GetGoals() const {
  return goalsOf(m_goals);
}

std::vector<AbstractLiveOpGoalDefinition*> AbstractRewardTiersLiveOpFeatureDefinition::GetGoals() const {
  // RewardTiersLiveOpFeatureDefinition inherits this, so with a first reward and five listed tiers
  // it returns five goals.
  return goalsOf(m_rewards);
}

}  // namespace mirrowen
