#pragma once

#include <map>
#include <string>
#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"
#include "engine/Math.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class GameEntity;
class GridManager;

// What stands on a cell, or how much of an item there is on the whole board, for reports on how players get
// along.
struct MergeCoreStateSnapshotComponent {
  std::string path;  // of the item, or its id when it is on none
  std::string id;
  std::string type;     // "gen" for a generator, else "obj"
  std::string subtype;  // of a generator: "pas", "temp" or "act"
  int32_t level = 0;    // from 1; -1 for what doesn't merge
  int32_t count = 0;
  bool locked = false;
  bool isFullyCovered = false;
  bool isPartiallyCovered = false;
  int32_t partialCoverageCount = 0;
};

// On the meta game's bus.
struct BoardGridChangedEvent : IEvent {
  GridManager* gridManager = nullptr;
};

// Keeps the items of a board as they are saved, also while the board is closed, and counts them for reports.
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

  // By item, the free ones and the buried ones.
  using Snapshot = std::map<std::string, MergeCoreStateSnapshotComponent>;
  const Snapshot& trackingObjects() const { return m_trackingObjects; }
  const Snapshot& trackingWreckage() const { return m_trackingWreckage; }
  // Buried cells now, and when the board was new.
  int32_t wreckageCount() const { return m_wreckageCount; }
  int32_t initialWreckageCount() const { return m_model->grid().initialWreckageCount(); }

 private:
  void track(const std::vector<GameEntity*>& entities);
  void arrangeSnapshot();

  int32_t m_wreckageCount = 0;
  std::map<std::pair<int32_t, int32_t>, MergeCoreStateSnapshotComponent> m_coreSnapshotTracking;  // by cell
  Snapshot m_trackingObjects, m_trackingWreckage;
};

}  // namespace mirrowen
