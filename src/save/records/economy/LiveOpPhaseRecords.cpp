/*
 * Numbers the members that event phases save and gives each kind of phase a tag. The specific
 * kinds have empty tables, so what they store is in LiveOpPhaseDto and the tag alone tells which
 * kind a saved phase was.
 */
#include "save/records/economy/LiveOpPhaseRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Don't confuse m_state with the tags below. LiveOpEventDto::GetCurrentPhase takes state 6 as
// complete, while tag 6 is ResetCurrencyLiveOpPhaseDto and CompletedLiveOpPhaseDto has tag 4.
MIRROWEN_FIELDS(LiveOpPhaseDto,
                FIELD(0, m_dep_phaseType).deprecated(),
                FIELD(1, m_state),
                FIELD(2, m_startPopupSeen),
                FIELD(3, m_startTime),
                FIELD(4, m_hasMoreToShow))

MIRROWEN_FIELDS(ForeshadowingLiveOpPhaseDto)

MIRROWEN_FIELDS(StartingLiveOpPhaseDto)

MIRROWEN_FIELDS(RunningLiveOpPhaseDto)

MIRROWEN_FIELDS(CompletedLiveOpPhaseDto)

MIRROWEN_FIELDS(CollectRewardsLiveOpPhaseDto)

MIRROWEN_FIELDS(ResetCurrencyLiveOpPhaseDto)

MIRROWEN_FIELDS(SpendBufferLiveOpPhaseDto)

MIRROWEN_FIELDS(CommunityResultPendingPhaseDto)

MIRROWEN_FIELDS(CommunityResultRewardPhaseDto)

MIRROWEN_FIELDS(UnlockNewMapAreaPhaseDto)

MIRROWEN_FIELDS(LastChancePurchaseLiveOpPhaseDto)

MIRROWEN_UNION(LiveOpPhaseDtoInheritance,
               {&LiveOpPhaseDto::Record, 0},
               {&ForeshadowingLiveOpPhaseDto::Record, 1},
               {&StartingLiveOpPhaseDto::Record, 2},
               {&RunningLiveOpPhaseDto::Record, 3},
               {&CompletedLiveOpPhaseDto::Record, 4},
               {&CollectRewardsLiveOpPhaseDto::Record, 5},
               {&ResetCurrencyLiveOpPhaseDto::Record, 6},
               {&SpendBufferLiveOpPhaseDto::Record, 7},
               {&CommunityResultPendingPhaseDto::Record, 8},
               {&CommunityResultRewardPhaseDto::Record, 9},
               {&UnlockNewMapAreaPhaseDto::Record, 10},
               {&LastChancePurchaseLiveOpPhaseDto::Record, 11})

}  // namespace mirrowen
