/*
 * Puts the board's items into the save model and announces each change on the meta game's bus.
 * Items come either as finished save data or as live entities, which are converted first and then
 * counted again in the snapshot. The model is written before the event goes out, so listeners read
 * the new state.
 */
#include "board/managers/GridManager.h"

#include "board/GameEntityDtoUtil.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

void GridManager::SetGameEntityDtos(std::vector<Ref<GameEntityDto>> items) {
  m_model->grid().SetEntityDtos(std::move(items));
  tellMeta(BoardGridChangedEvent{{}, this});
}

void GridManager::Save(const std::vector<GameEntity*>& entities) {
  std::vector<Ref<GameEntityDto>> items;
  for (const GameEntity* entity : entities) {
    // An entity that gives no save data is skipped, so the saved list can be shorter than the one
    // passed in.
    if (Ref<GameEntityDto> item = GameEntityDtoUtil::CreateGameEntityDto(*entity)) {
      items.push_back(std::move(item));
    }
  }
  m_model->grid().SetEntityDtos(std::move(items));
  RefreshTrackingState(entities);
}

void GridManager::SaveInitialBoardGeneration(const std::vector<GameEntity*>& entities) {
  if (initialBoardGenerated()) {
    Log::Error("Initial board was already saved, what are you trying to pull?");
    return;
  }
  // Set before saving, so that listeners told by Save already see the board as generated.
  m_model->grid().setInitialBoardGenerated(true);
  Save(entities);
}

void GridManager::RefreshTrackingState(const std::vector<GameEntity*>& entities) {
  m_snapshot.RefreshTrackingState(entities);
  // Zero means not counted yet. If the first count is 12 and a later one 9, 12 stays; a board that
  // starts with none is looked at again on each refresh.
  if (initialWreckageCount() == 0) m_model->grid().setInitialWreckageCount(m_snapshot.wreckageCount());
  RegisterChange();
}

void GridManager::RemoveMergeCoreSnapshotForGameEntityDto(const std::vector<Ref<GameEntityDto>>& items) {
  m_snapshot.RemoveMergeCoreSnapshotForGameEntityDto(items);
  RegisterChange();
}

void GridManager::RegisterChange() {
  m_model->grid().RegisterChange();
  tellMeta(BoardGridChangedEvent{{}, this});
}

}  // namespace mirrowen
