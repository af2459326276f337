#pragma once

#include <algorithm>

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
  // Each board once, whatever the file has.
  void LoadSelf(const CoreStateDiffTrackingDto& dto) override {
    boards.clear();
    for (const auto& board : dto.m_boards) {
      const auto isSame = [&](const auto& known) { return known->m_boardId == board->m_boardId; };
      if (!board || board->m_boardId.empty() || std::ranges::any_of(boards, isSame)) continue;
      for (auto* items : {&board->m_objectsMerged,
                          &board->m_objectsCreated,
                          &board->m_objectsSpawned,
                          &board->m_generatorsActivated,
                          &board->m_objectsPlacedFromRewardQueue,
                          &board->m_objectsSold})
        std::erase(*items, nullptr);
      std::erase(board->m_energyEarned, nullptr);
      boards.push_back(board);
    }
  }
};

}  // namespace mirrowen
