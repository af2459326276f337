/*
 * Ties each kind of tracker to a number, along with the one field that all kinds inherit.
 * QuestDefinition passes the union below with its m_trackers list, whose elements are typed as the
 * abstract base, so one quest can mix kinds. A kind's number is written out and does not follow
 * from its place: CurrencySpentTrackerDefinition has 1017 and stands between 17 and 18.
 */
#include "content/data/quests/AbstractTrackerDefinition.h"

#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Field numbers count per class: this base uses 0, while BaseMergeTrackerDefinition and its child
// MergePathTrackerDefinition both use 1.
MIRROWEN_FIELDS(AbstractTrackerDefinition, FIELD(0, m_scoreAwarded))

MIRROWEN_UNION(AbstractTrackerDefinitionInheritance,
               {&AbstractTrackerDefinition::Record, 0},
               {&BaseMergeTrackerDefinition::Record, 1},
               {&MergeAnyItemTrackerDefinition::Record, 2},
               {&MergePathTrackerDefinition::Record, 3},
               {&MergeGameEntityTrackerDefinition::Record, 4},
               {&BaseGenerateTrackerDefinition::Record, 5},
               {&GenerateAnyItemTrackerDefinition::Record, 6},
               {&GenerateGameEntityTrackerDefinition::Record, 7},
               {&EnergyTrackerDefinition::Record, 8},
               {&CustomerTrackerDefinition::Record, 9},
               {&CurrencyTrackerDefinition::Record, 10},
               {&RewardTrackerDefinition::Record, 11},
               {&BubbleTrackerDefinition::Record, 12},
               {&MakeItemTrackerDefinition::Record, 13},
               {&CurrentCurrencyTrackerDefinition::Record, 14},
               {&BubbleSpendTrackerDefinition::Record, 15},
               {&StoreItemSpendTrackerDefinition::Record, 16},
               {&AdWatchTrackerDefinition::Record, 17},
               {&CurrencySpentTrackerDefinition::Record, 1017},
               {&SellItemTrackerDefinition::Record, 18},
               {&GemSpendTrackerDefinition::Record, 19},
               {&GeneratorSkipTrackerDefinition::Record, 20},
               {&EnergyPurchaseTrackerDefinition::Record, 21})

}  // namespace mirrowen
