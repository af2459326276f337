/*
 * Applies the active modifiers to an order's raw rewards in three passes: additions, overwrites,
 * then single additions. The passes share one working list and a flag that tells whether anything
 * changed, and within a pass modifiers run in the order of the active list. Conditions and reward
 * source are not checked here, so the caller must pass only modifiers that apply, none of them
 * null.
 */
#include "content/data/settings/RewardModifiers.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/rewards/IRewardContainer.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/RewardConversions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// RewardModifierOwner is not listed, as it is set while the game runs. Conditions and conversion
// name a union because their fields are typed by a base class.
MIRROWEN_FIELDS(RewardModifierDefinition,
                FIELD(6, m_modifierType),
                FIELD(1, m_rewardSource),
                FIELD(7, m_rewardQueuePriority),
                FIELD(2, m_conditions).of(DataConditionInheritance),
                FIELD(4, m_conversion).of(RewardConversionInheritance))

MIRROWEN_FIELDS(GlobalRewardModifiers, FIELD(0, m_endOfContentModifiers))

std::vector<Ref<RewardItem>> ApplyRewardModifiers(const std::vector<RewardModifierDefinition*>& active,
                                                  IRewardContainer& container,
                                                  RandomNumberGenerator& random) {
  const std::vector<Ref<RewardItem>> raw = container.GetRawRewards();
  // An order without raw rewards gets nothing, not even a single addition.
  if (raw.empty()) return {};
  std::vector<Ref<RewardItem>> rewards = raw;
  bool changed = false;

  const auto eachOf = [&](RewardModifierType type, auto apply) {
    for (RewardModifierDefinition* modifier : active) {
      if (modifier->m_modifierType == type && modifier->m_conversion) apply(*modifier);
    }
  };
  // Board items remember which modifier made them.
  const auto mark = [&](const Ref<RewardItem>& reward, RewardModifierDefinition& modifier) {
    // Must run before the reward is moved away. A board item may be the content's shared record,
    // so the mark names the latest modifier that produced it.
    changed = true;
    if (reward->recordType().isA(RewardItemGameEntity::Record)) {
      static_cast<RewardItemGameEntity&>(*reward).m_rewardModifierSource = &modifier;
    }
  };

  eachOf(RewardModifierType::Addition, [&](RewardModifierDefinition& modifier) {
    // Reads raw and not rewards, so additions do not build on each other and the growing list is
    // not the one being walked.
    for (const Ref<RewardItem>& reward : raw) {
      if (!reward) continue;
      if (Ref<RewardItem> added = modifier.m_conversion->ConvertRewardItem(*reward, &container, random)) {
        mark(added, modifier);
        rewards.push_back(std::move(added));
      }
    }
  });
  eachOf(RewardModifierType::Overwrite, [&](RewardModifierDefinition& modifier) {
    // Walks additions too, and each modifier sees what the one before it left: with A to B and
    // then B to C, A ends as C; in the opposite order it ends as B.
    for (Ref<RewardItem>& reward : rewards) {
      if (!reward) continue;
      if (Ref<RewardItem> converted = modifier.m_conversion->ConvertRewardItem(*reward, &container, random)) {
        mark(converted, modifier);
        reward = std::move(converted);
      }
    }
  });
  eachOf(RewardModifierType::SingleAddition, [&](RewardModifierDefinition& modifier) {
    // Other conversions return null here. Coming last keeps these rewards from being overwritten.
    if (Ref<RewardItem> added = modifier.m_conversion->CreateConstantReward()) {
      mark(added, modifier);
      rewards.push_back(std::move(added));
    }
  });
  // Empty means unchanged, not that the order pays nothing.
  return changed ? rewards : std::vector<Ref<RewardItem>>();
}

}  // namespace mirrowen
