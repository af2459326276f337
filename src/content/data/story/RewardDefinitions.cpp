/*
 * Gives the reward records their slots: 0 for a plain item's amount, 1 for the one member of the
 * others.
 */
#include "content/data/story/RewardDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(RewardItem,
                FIELD(0, m_rewardAmount))

MIRROWEN_FIELDS(RewardDefinition,
                FIELD(1, m_rewardItems))

MIRROWEN_FIELDS(SupportGiftsDto,
                FIELD(1, m_gifts))

MIRROWEN_UNION(RewardItemInheritance)  // DRAFT

}  // namespace mirrowen
