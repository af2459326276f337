/*
 * Lists the fields of quest sets and of the quest features; daily and seasonal quests add none to
 * those of their shared base, so they differ only in type.
 */
#include "content/data/liveops/QuestFeatureDefinitions.h"

#include "content/data/quests/QuestContent.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(QuestSet, FIELD(2, m_selectionType), FIELD(0, m_questList), FIELD(1, m_premiumQuestList))

MIRROWEN_FIELDS(AbstractQuestsLiveOpFeatureDefinition,
                FIELD(1, m_questSlots),
                FIELD(2, m_premiumQuestSlots),
                FIELD(3, m_questSets),
                FIELD(4, m_rewardCurrency),
                FIELD(5, m_rewardSource))

MIRROWEN_FIELDS(DailyQuestsLiveOpFeatureDefinition)
MIRROWEN_FIELDS(SeasonalQuestsLiveOpFeatureDefinition)

}  // namespace mirrowen
