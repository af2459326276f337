#pragma once

#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"
#include "board/managers/MergeCoreSnapshot.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class GameEntity;
class GridManager;

// On the meta game's bus.
struct BoardGridChangedEvent : IEvent {
  GridManager* gridManager = nullptr;
};

// Keeps the items of a board as they are saved, also while the board is closed.
class GridManager final : public AbstractBoardManagerComponent {
 public:
  // False until the first layout was made: until then the board is built from content.
  bool initialBoardGenerated() const { return m_model->grid().initialBoardGenerated(); }
  const std::vector<Ref<GameEntityDto>>& GetEntityDto() const { return m_model->grid().GetEntityDto(); }
  void SetGameEntityDtos(std::vector<Ref<GameEntityDto>> items);

  // All items of the open board. Placeholders and what can't be saved are left out.
  void Save(const std::vector<GameEntity*>& entities);
  // The same once, when the board is new.
  void SaveInitialBoardGeneration(const std::vector<GameEntity*>& entities);
  // Counts again what was brought back from a save.
  void RefreshTrackingState(const std::vector<GameEntity*>& entities);
  void RemoveMergeCoreSnapshotForGameEntityDto(const std::vector<Ref<GameEntityDto>>& items);
  void RegisterChange();

  const MergeCoreSnapshot& snapshot() const { return m_snapshot; }
  // Buried cells when the board was new.
  int32_t initialWreckageCount() const { return m_model->grid().initialWreckageCount(); }

 private:
  MergeCoreSnapshot m_snapshot;
};

}  // namespace mirrowen
