#pragma once

#include <map>
#include <string>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class GameEntityDto;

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

// Counts the items of a board for these reports.
class MergeCoreSnapshot {
 public:
  // By item.
  using Snapshot = std::map<std::string, MergeCoreStateSnapshotComponent>;

  void RefreshTrackingState(const std::vector<GameEntity*>& entities);
  // They count no more from the next time on.
  void RemoveMergeCoreSnapshotForGameEntityDto(const std::vector<Ref<GameEntityDto>>& items);

  // The free ones and the buried ones.
  const Snapshot& trackingObjects() const { return m_trackingObjects; }
  const Snapshot& trackingWreckage() const { return m_trackingWreckage; }
  // Buried cells.
  int32_t wreckageCount() const { return m_wreckageCount; }

 private:
  void arrange();

  int32_t m_wreckageCount = 0;
  std::map<std::pair<int32_t, int32_t>, MergeCoreStateSnapshotComponent> m_coreSnapshotTracking;  // by cell
  Snapshot m_trackingObjects, m_trackingWreckage;
};

}  // namespace mirrowen
