/*
 * Lists the fields of each gameplay tracker and answers which board items the item-specific ones
 * count. Several classes add no field of their own, since their type alone says what is counted.
 * Those that score amounts carry a multiplier or a currency instead, and leave the inherited score
 * unused.
 */
#include "content/data/quests/GameplayTrackerDefinitions.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Fields stand in the order of the header and not of their numbers, here 1 before 0.
MIRROWEN_FIELDS(BoardLogic, FIELD(1, m_inclusion), FIELD(0, m_boards))

MIRROWEN_FIELDS(BaseMergeTrackerDefinition, FIELD(1, m_boardLogic))

MIRROWEN_FIELDS(MergeAnyItemTrackerDefinition)

MIRROWEN_FIELDS(MergePathTrackerDefinition, FIELD(1, m_mergePaths))

MIRROWEN_FIELDS(MergeGameEntityTrackerDefinition, FIELD(1, m_gameEntities))

MIRROWEN_FIELDS(BaseGenerateTrackerDefinition)

MIRROWEN_FIELDS(GenerateAnyItemTrackerDefinition)

MIRROWEN_FIELDS(GenerateGameEntityTrackerDefinition, FIELD(1, m_gameEntities))

MIRROWEN_FIELDS(MakeItemTrackerDefinition)

MIRROWEN_FIELDS(RewardTrackerDefinition, FIELD(1, m_gameEntities))

MIRROWEN_FIELDS(BubbleTrackerDefinition, FIELD(1, m_gameEntities))

MIRROWEN_FIELDS(CustomerTrackerDefinition, FIELD(1, m_boardLogic))

MIRROWEN_FIELDS(EnergyTrackerDefinition)

MIRROWEN_FIELDS(AdWatchTrackerDefinition)

MIRROWEN_FIELDS(SellItemTrackerDefinition)

MIRROWEN_FIELDS(GemSpendTrackerDefinition)

MIRROWEN_FIELDS(RewardSourceData, FIELD(0, m_rewardSource))

MIRROWEN_FIELDS(CurrencyTrackerData, FIELD(0, m_id), FIELD(2, m_validSources), FIELD(3, m_excludedSources))

MIRROWEN_FIELDS(CurrencyTrackerDefinition, FIELD(1, m_currencies))

MIRROWEN_FIELDS(CurrencySpentTrackerDefinition, FIELD(1, m_id))

MIRROWEN_FIELDS(CurrentCurrencyTrackerDefinition, FIELD(1, m_id))

MIRROWEN_FIELDS(BubbleSpendTrackerDefinition, FIELD(2, m_scoreMultiplier), FIELD(1, m_gameEntities))

MIRROWEN_FIELDS(StoreItemSpendTrackerDefinition, FIELD(1, m_scoreMultiplier))

MIRROWEN_FIELDS(GeneratorSkipTrackerDefinition, FIELD(1, m_scoreMultiplier))

MIRROWEN_FIELDS(EnergyPurchaseTrackerDefinition, FIELD(1, m_scoreMultiplier))

using Items = std::vector<GameEntityDefinition*>;

// Returns a fresh vector on each call, holding plain pointers that the caller does not own. An
// empty result does not mean that nothing counts: it hands the choice to the items of the quest.
Items MergeGameEntityTrackerDefinition::GetTargets() const { return ExtractValues(m_gameEntities); }
Items GenerateGameEntityTrackerDefinition::GetTargets() const { return ExtractValues(m_gameEntities); }
Items RewardTrackerDefinition::GetTargets() const { return ExtractValues(m_gameEntities); }
// BubbleSpendTrackerDefinition has a list of the same type but is no ITrackerGameEntityProvider,
// so it has no GetTargets.
Items BubbleTrackerDefinition::GetTargets() const { return ExtractValues(m_gameEntities); }

}  // namespace mirrowen
