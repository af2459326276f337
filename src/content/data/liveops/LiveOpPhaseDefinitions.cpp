/*
 * Gives numbers to the fields of event phases and of goal targets, and lists the concrete classes
 * of each family in a union. The event logic definitions use the target union for their lists of
 * targets. Union numbers only tell classes apart; they say nothing about the order in which an
 * event goes through its phases. A class without fields of its own still has an empty table, and a
 * derived phase still has its own entry: the community reward phase is 9 although its parent is 5.
 */
#include "content/data/liveops/LiveOpPhaseDefinitions.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/settings/InjectedInterfaceDefinition.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/StoreOfferId.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// These fields belong to every phase, and subclasses number theirs afresh: 1 is
// m_showPhasePopupOnStart here but m_requireEndDateForCompletion in RunningPhaseDefinition. The
// extra assets need a union because their declared class is only a base.
MIRROWEN_FIELDS(AbstractLiveOpPhaseDefinition,
                FIELD(5, m_skinPhasePopup),
                FIELD(1, m_showPhasePopupOnStart),
                FIELD(2, m_extraPhaseAssets).of(AbstractLiveOpExtraAssetsInheritance),
                FIELD(4, m_interfaceInjection))

MIRROWEN_FIELDS(ForeshadowingPhaseDefinition, FIELD(1, m_timeSpentForeshadowing))

MIRROWEN_FIELDS(StartingPhaseDefinition)

MIRROWEN_FIELDS(RunningPhaseDefinition,
                FIELD(2, m_showPhasePopupOnProgression),
                FIELD(1, m_requireEndDateForCompletion))

MIRROWEN_FIELDS(CompletedPhaseDefinition, FIELD(1, m_timeSpentCompleted))

MIRROWEN_FIELDS(CollectRewardsPhaseDefinition)
MIRROWEN_FIELDS(CollectCommunityRewardPhaseDefinition)
MIRROWEN_FIELDS(CommunityResultPendingPhaseDefinition)

MIRROWEN_FIELDS(CurrencyResetSetting, FIELD(0, m_currency), FIELD(1, m_behaviour))

MIRROWEN_FIELDS(ResetCurrencyPhaseDefinition, FIELD(1, m_currency))

MIRROWEN_FIELDS(SpendBufferPhaseDefinition, FIELD(1, m_bufferTime))

MIRROWEN_FIELDS(UnlockNewMapAreaPhaseDefinition, FIELD(1, m_mapArea), FIELD(2, m_cutscene))

MIRROWEN_FIELDS(LastChancePurchasePhaseDefinition,
                FIELD(1, m_confirmationSkinAsset),
                FIELD(2, m_minimumMilestoneReached),
                FIELD(3, m_productId))

MIRROWEN_UNION(AbstractLiveOpPhaseDefinitionInheritance,
               {&AbstractLiveOpPhaseDefinition::Record, 0},
               {&ForeshadowingPhaseDefinition::Record, 1},
               {&StartingPhaseDefinition::Record, 2},
               {&RunningPhaseDefinition::Record, 3},
               {&CompletedPhaseDefinition::Record, 4},
               {&CollectRewardsPhaseDefinition::Record, 5},
               {&ResetCurrencyPhaseDefinition::Record, 6},
               {&SpendBufferPhaseDefinition::Record, 7},
               {&CommunityResultPendingPhaseDefinition::Record, 8},
               {&CollectCommunityRewardPhaseDefinition::Record, 9},
               {&UnlockNewMapAreaPhaseDefinition::Record, 10},
               {&LastChancePurchasePhaseDefinition::Record, 11})

MIRROWEN_FIELDS(AbstractLiveOpTargetDefinition)

MIRROWEN_FIELDS(CurrencyTargetDefinition, FIELD(1, m_currencyId))

MIRROWEN_UNION(AbstractLiveOpTargetDefinitionInheritance,
               {&AbstractLiveOpTargetDefinition::Record, 0},
               {&CurrencyTargetDefinition::Record, 1})

}  // namespace mirrowen
