/*
 * Gives waiting rewards and watched cutscenes their save slots.
 */
#include "save/records/player/PendingMetaRewardRecords.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The rewards name a union, as the list can mix kinds of RewardItem. Slot 1 is unassigned.
MIRROWEN_FIELDS(PendingMetaRewardsDto, FIELD(0, m_items), FIELD(2, m_rewards).of(RewardItemInheritance))

MIRROWEN_FIELDS(PendingMetaRewardItemDto, FIELD(0, m_cutscene), FIELD(1, m_shopItem))

MIRROWEN_FIELDS(LiveOpCutsceneDataDto, FIELD(0, m_viewedCutscenes))

}  // namespace mirrowen
