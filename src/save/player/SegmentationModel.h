#pragma once

#include <set>
#include <string>

#include "services/PlayerTraits.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;

// The player in numbers, and the groups of players that follow from them.
class SegmentationModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  SegmentationModel() { SegmentationModel::Reset(); }

  PlayerTraits traits;
  // The names of those that the backend told last, and the ids of those that this device decides on.
  std::set<std::string> segments;

  // All of them, into the log.
  void LogTraits() const;

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;
};

}  // namespace mirrowen
