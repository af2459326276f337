#pragma once

#include "save/KeptSubModel.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

enum class RewardedAdType : int32_t;

// When the player last watched ads of each kind.
class AdsModel final : public KeptSubModel<&PlayerModelDto::m_ads> {
 public:
  // Null for a kind that was never watched.
  const AdRecordDto* GetRecord(RewardedAdType type) const;
  void SetRecord(RewardedAdType type, Ref<AdRecordDto> record);
};

}  // namespace mirrowen
