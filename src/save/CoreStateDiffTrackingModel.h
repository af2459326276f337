#pragma once

#include "save/records/economy/BoardActivityTrackingRecords.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

// What happened on each board since analytics last told of it, in the save file "CoreStateDiff": so a restart
// loses nothing of it.
class CoreStateDiffTrackingModel final : public AbstractPersistentModel<CoreStateDiffTrackingDto> {
 public:
  std::string_view name() const override { return "CoreStateDiff"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }

  std::vector<Ref<CoreStateDiffTrackingBoardDto>> boards;

 protected:
  void SaveSelf(CoreStateDiffTrackingDto& dto) override { dto.m_boards = boards; }
  void LoadSelf(const CoreStateDiffTrackingDto& dto) override { boards = dto.m_boards; }
};

}  // namespace mirrowen
