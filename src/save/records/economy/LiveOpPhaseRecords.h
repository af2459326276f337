#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

// How far a phase of an event has come. The state is stored by its place in the order of states, from none
// (0) to complete (6). Each kind of phase has a record of its own, which adds nothing.
class LiveOpPhaseDto : public VeskItem {
 public:
  int32_t m_dep_phaseType = 0;
  int32_t m_state = 0;
  bool m_startPopupSeen = false;
  DateTime m_startTime;
  // What follows on its popup was begun and not seen to its end.
  bool m_hasMoreToShow = false;
  MIRROWEN_RECORD(LiveOpPhaseDto, VeskItem)
};

class ForeshadowingLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(ForeshadowingLiveOpPhaseDto, LiveOpPhaseDto)
};

class StartingLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(StartingLiveOpPhaseDto, LiveOpPhaseDto)
};

class RunningLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(RunningLiveOpPhaseDto, LiveOpPhaseDto)
};

class CompletedLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(CompletedLiveOpPhaseDto, LiveOpPhaseDto)
};

class CollectRewardsLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(CollectRewardsLiveOpPhaseDto, LiveOpPhaseDto)
};

class ResetCurrencyLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(ResetCurrencyLiveOpPhaseDto, LiveOpPhaseDto)
};

class SpendBufferLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(SpendBufferLiveOpPhaseDto, LiveOpPhaseDto)
};

class CommunityResultPendingPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(CommunityResultPendingPhaseDto, LiveOpPhaseDto)
};

class CommunityResultRewardPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(CommunityResultRewardPhaseDto, LiveOpPhaseDto)
};

class UnlockNewMapAreaPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(UnlockNewMapAreaPhaseDto, LiveOpPhaseDto)
};

class LastChancePurchaseLiveOpPhaseDto : public LiveOpPhaseDto {
  MIRROWEN_RECORD(LastChancePurchaseLiveOpPhaseDto, LiveOpPhaseDto)
};

extern const IVeskUnion LiveOpPhaseDtoInheritance;

}  // namespace mirrowen
