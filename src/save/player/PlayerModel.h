#pragma once

#include "save/player/CurrencyModel.h"
#include "save/player/TimersModel.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// All that the player owns and has done outside the boards, in the save file "Player". Each part has a model
// of its own, which the room that it belongs to reads and changes.
class PlayerModel final : public AbstractPersistentModel<PlayerModelDto> {
 public:
  PlayerModel();
  std::string_view name() const override { return "Player"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }
  int64_t RequiredSaveByteSize() const override { return 10000; }
  bool UseBackupFiles() const override { return true; }

  CurrencyModel currency;
  TimersModel timers;
};

}  // namespace mirrowen
