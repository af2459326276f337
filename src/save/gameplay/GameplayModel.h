#pragma once

#include <map>

#include "save/CloudSaveMetadataModel.h"
#include "save/KeptSubModel.h"
#include "save/gameplay/BoardModel.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class GameplayMergePathDefinition;
class SpawnListDefinition;
class SpawnQueueDefinition;

// The main board, which is always there, and those of live events.
class GameplayBoardList : public AbstractPersistentSubModel<GameplayModelDto> {
 public:
  GameplayBoardList() { Reset(); }

  BoardModel& defaultBoard() const { return *m_defaultBoard; }
  const std::vector<Ref<BoardModel>>& GetAdditionalBoards() const { return m_boards; }
  // Null where there is none.
  BoardModel* GetBoard(const BoardId& id) const;
  // The one that is there when the id is taken; null for the main board's id.
  BoardModel* CreateBoard(const BoardId& id);
  // Saved with the next change.
  void RemoveBoard(const BoardId& id);

  void Reset() override;
  void SaveToDto(GameplayModelDto& dto) override;
  void LoadFromDto(const GameplayModelDto& dto) override;

 private:
  Ref<BoardModel> listened(Ref<BoardModel> board);

  Ref<BoardModel> m_defaultBoard;
  std::vector<Ref<BoardModel>> m_boards;
};

// What generators share across boards: how often each group of a shared spawn list was drawn, and how far the
// global spawn queues have come.
class GameplayGlobalTallyModel : public AbstractPersistentSubModel<GameplayModelDto> {
 public:
  // Empty for a list that nothing was drawn from.
  std::vector<int32_t> GetTallyForSpawnList(const std::string& id) const;
  std::vector<int32_t> GetTallyForSpawnList(const SpawnListDefinition& list) const;
  void SetTallyForSpawnList(const std::string& id, std::vector<int32_t> tally);
  void SetTallyForSpawnList(const SpawnListDefinition& list, std::vector<int32_t> tally);
  int32_t GetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& queue) const;
  void SetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& queue, int32_t itemsSpawned);

  void Reset() override;
  void SaveToDto(GameplayModelDto& dto) override;
  void LoadFromDto(const GameplayModelDto& dto) override;

 private:
  std::map<std::string, std::vector<int32_t>> m_tallies;
  std::map<std::string, int32_t> m_queues;
};

// Which items the player has seen, and which of them uncovered or made. Only items of merge paths are
// counted; all others are known to everybody.
class GameplayItemDiscoveryModel : public AbstractPersistentSubModel<GameplayModelDto> {
 public:
  bool HasPlayerSeenItem(const GameEntityIdentifierDto* item) const;
  bool HasPlayerCreatedItem(const GameEntityIdentifierDto* item) const;
  // Saved with the next change.
  void SetItemSeen(const GameEntityIdentifierDto* item);
  void SetItemCreated(const GameEntityIdentifierDto* item);
  void SetItemSeen(const GameplayMergePathDefinition& path, int32_t level);
  void SetItemCreated(const GameplayMergePathDefinition& path, int32_t level);

  // One for each level of the path.
  std::vector<bool> GetSeenValuesForPath(const GameplayMergePathDefinition& path) const;
  std::vector<bool> GetCreatedValuesForPath(const GameplayMergePathDefinition& path) const;
  // 0 also when none was made.
  int32_t HighestLevelCreatedItemForPath(const GameplayMergePathDefinition& path) const;

  void Reset() override;
  void SaveToDto(GameplayModelDto& dto) override;
  void LoadFromDto(const GameplayModelDto& dto) override;

 private:
  struct Item {
    std::string path;
    int32_t level;
    auto operator<=>(const Item&) const = default;
  };
  struct SeenCreatedInfo {
    bool seen = false, created = false;
  };
  const SeenCreatedInfo* find(const Item& item) const;

  std::map<Item, SeenCreatedInfo> m_discoveryRecords;
};

// All progress on the merge boards, saved as "Gameplay".
class GameplayModel final : public AbstractPersistentModel<GameplayModelDto>, public ICloudPersistentModel {
 public:
  GameplayModel();

  std::string_view name() const override { return "Gameplay"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }
  int64_t RequiredSaveByteSize() const override { return 50000; }
  bool UseBackupFiles() const override { return true; }
  CloudSaveMetadata& cloudMetadata() override { return m_cloudSaveMetadata; }

  GameplayBoardList& boards() { return *m_boards; }
  GameplayGlobalTallyModel& globalTally() { return *m_globalTally; }
  GameplayItemDiscoveryModel& itemDiscovery() { return *m_itemDiscovery; }
  // Those that the game makes up the opponents of; LocalLeaderboards has them.
  auto& localLeaderboards() { return m_localLeaderboard; }

 private:
  const Ref<GameplayBoardList> m_boards = make<GameplayBoardList>();
  const Ref<GameplayGlobalTallyModel> m_globalTally = make<GameplayGlobalTallyModel>();
  const Ref<GameplayItemDiscoveryModel> m_itemDiscovery = make<GameplayItemDiscoveryModel>();
  CloudSaveMetadataModel<GameplayModelDto> m_cloudSaveMetadata;
  KeptSubModel<&GameplayModelDto::m_localLeaderboard> m_localLeaderboard;
};

}  // namespace mirrowen
