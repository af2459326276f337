#pragma once

#include <array>

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class AdRecordDto;
class PlayerModelDto;
enum class RewardedAdType : int32_t;

// When the player last watched ads of each kind.
class AdsModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  // Null for a kind that was never watched.
  const AdRecordDto* GetRecord(RewardedAdType type) const;
  void SetRecord(RewardedAdType type, Ref<AdRecordDto> record);

  void Reset() override { m_records = {}; }
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::array<Ref<AdRecordDto>, 17> m_records;  // by type
};

}  // namespace mirrowen
