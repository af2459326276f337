/*
 * Keeps the progress on the merge boards: the boards themselves, the shared spawn counts and the
 * record of discovered items. Each of these is a sub model that writes its share into a common
 * GameplayModelDto and reads it back from there. Between loads they work on their own maps and
 * lists, which are turned into records on saving. Changes inside a board travel through its
 * onChange to the board list, which registers them; some setters register nothing and rely on a
 * later change.
 */
#include "save/gameplay/GameplayModel.h"

#include <algorithm>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/SpawnDefinitions.h"

namespace mirrowen {

// Ties a board to this list, so that a change in any of its parts counts as a change of the list.
// A board has to pass through here before it is stored, or its changes would go unnoticed.
Ref<BoardModel> GameplayBoardList::listened(Ref<BoardModel> board) {
  board->onChange.add(*this, [this] { RegisterChange(); });
  return board;
}

BoardModel* GameplayBoardList::GetBoard(const BoardId& id) const {
  // The main board is kept apart from m_boards, so its id is answered before the search.
  if (id == BoardId::Default) return m_defaultBoard.get();
  const auto found =
      std::ranges::find_if(m_boards, [&](const auto& board) { return board->boardId() == id; });
  return found == m_boards.end() ? nullptr : found->get();
}

BoardModel* GameplayBoardList::CreateBoard(const BoardId& id) {
  if (id == BoardId::Default) {
    Log::Error("Attempting to create a default board. Use GameplayModel.boards.defaultBoard instead.");
    return nullptr;
  }
  if (BoardModel* existing = GetBoard(id)) {
    Log::Error("Attempting to create a new BoardModel with id=" + id.id +
               " but it already exists. Returning existing model.");
    return existing;
  }
  const auto board = make<BoardModel>();
  // The id is set before the board is listened to, so this raises no change in the list; the one
  // RegisterChange below covers the whole creation.
  board->SetBoardId(id);
  m_boards.push_back(listened(board));
  RegisterChange();
  return board.get();
}

void GameplayBoardList::RemoveBoard(const BoardId& id) {
  if (id == BoardId::Default) {
    Log::Error(
        "Attempting to remove the default board?! What in the name of what is holy are you trying to do?");
    return;
  }
  // An unknown id removes nothing. Pointers obtained from GetBoard don't keep a board alive, so
  // they must not be used after its removal.
  std::erase_if(m_boards, [&](const Ref<BoardModel>& board) { return board->boardId() == id; });
}

// Leaves a fresh main board and no others. The constructor calls this too, which is why
// defaultBoard can dereference its pointer from the start.
void GameplayBoardList::Reset() {
  AbstractSubModel::Reset();
  stopListening();
  m_boards.clear();
  const auto board = make<BoardModel>();
  board->SetBoardId(BoardId::Default);
  m_defaultBoard = listened(board);
}

void GameplayBoardList::SaveToDto(GameplayModelDto& dto) {
  dto.m_defaultBoard = m_defaultBoard->SaveToDto();
  // Emptied first, so that a record used before doesn't keep boards that have since been removed.
  dto.m_additionalBoards.clear();
  for (const Ref<BoardModel>& board : m_boards) dto.m_additionalBoards.push_back(board->SaveToDto());
}

void GameplayBoardList::LoadFromDto(const GameplayModelDto& dto) {
  Reset();
  const auto main = make<BoardModel>();
  main->LoadFromDto(dto.m_defaultBoard.get());
  // Done after loading, because the load overwrites the id. A missing record or a blank saved id
  // thus ends up as "default"; if "default" was saved, this does nothing.
  main->SetBoardId(BoardId::Default);
  m_defaultBoard = listened(main);
  for (const Ref<GameplayBoardDto>& saved : dto.m_additionalBoards) {
    const auto board = make<BoardModel>();
    // A null entry makes the load return false, and the board made for it is dropped.
    if (board->LoadFromDto(saved.get())) m_boards.push_back(listened(board));
  }
}

std::vector<int32_t> GameplayGlobalTallyModel::GetTallyForSpawnList(const std::string& id) const {
  const auto found = m_tallies.find(id);
  return found == m_tallies.end() ? std::vector<int32_t>() : found->second;
}

std::vector<int32_t> GameplayGlobalTallyModel::GetTallyForSpawnList(const SpawnListDefinition& list) const {
  return GetTallyForSpawnList(list.id());
}

void GameplayGlobalTallyModel::SetTallyForSpawnList(const std::string& id, std::vector<int32_t> tally) {
  // Replaces the whole tally of the list, so callers pass the full counts and not just an
  // increment.
  m_tallies[id] = std::move(tally);
  RegisterChange();
}

void GameplayGlobalTallyModel::SetTallyForSpawnList(const SpawnListDefinition& list,
                                                    std::vector<int32_t> tally) {
  SetTallyForSpawnList(list.id(), std::move(tally));
}

int32_t GameplayGlobalTallyModel::GetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& queue) const {
  const auto found = m_queues.find(queue.id());
  return found == m_queues.end() ? 0 : found->second;
}

void GameplayGlobalTallyModel::SetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& queue,
                                                                 int32_t itemsSpawned) {
  m_queues[queue.id()] = itemsSpawned;
  RegisterChange();
}

void GameplayGlobalTallyModel::Reset() {
  AbstractSubModel::Reset();
  m_tallies.clear();
  m_queues.clear();
}

void GameplayGlobalTallyModel::SaveToDto(GameplayModelDto& dto) {
  // A new record for each save, so entries from an earlier one can't linger.
  dto.m_globalTally = make<GameplayGlobalTallyModelDto>();
  for (const auto& [id, tally] : m_tallies) {
    const auto& state = dto.m_globalTally->m_tallyStates.emplace_back(make<GameplayGlobalTallyStateDto>());
    state->m_id = id;
    state->m_tally = tally;
  }
  for (const auto& [id, itemsSpawned] : m_queues) {
    const auto& state = dto.m_globalTally->m_queueStates.emplace_back(make<GameplayQueueStateDto>());
    state->m_queueId = id;
    state->m_itemsSpawned = itemsSpawned;
  }
}

void GameplayGlobalTallyModel::LoadFromDto(const GameplayModelDto& dto) {
  // Without a record the present tallies stay as they are.
  if (!dto.m_globalTally) return;
  m_tallies.clear();
  m_queues.clear();
  for (const auto& state : dto.m_globalTally->m_tallyStates) {
    // emplace doesn't overwrite, so of two entries with the same id the first is kept and the
    // second logged. Null entries are skipped before that.
    if (state && !m_tallies.emplace(state->m_id, state->m_tally).second) {
      Log::Error("Tally state with id=" + state->m_id + " already registered. Duplicate in save.");
    }
  }
  for (const auto& state : dto.m_globalTally->m_queueStates) {
    // A negative count is raised to zero: a saved -3 is loaded as 0.
    if (state && !m_queues.emplace(state->m_queueId, std::max(state->m_itemsSpawned, 0)).second) {
      Log::Error("Queue state with id=" + state->m_queueId + " already registered. Duplicate in save.");
    }
  }
}

// Null for a null item as well as for an identifier of another kind; callers treat the two alike.
static const GameEntityMergePathIdentifierDto* onPath(const GameEntityIdentifierDto* item) {
  return dynamic_cast<const GameEntityMergePathIdentifierDto*>(item);
}

// The pointer leads into the map. Adding other items leaves it valid, but Reset and loading clear
// the map and end its life.
const GameplayItemDiscoveryModel::SeenCreatedInfo* GameplayItemDiscoveryModel::find(const Item& item) const {
  const auto found = m_discoveryRecords.find(item);
  return found == m_discoveryRecords.end() ? nullptr : &found->second;
}

bool GameplayItemDiscoveryModel::HasPlayerSeenItem(const GameEntityIdentifierDto* item) const {
  const auto* id = onPath(item);
  const SeenCreatedInfo* info = id ? find({id->m_pathId, id->m_pathLevel}) : nullptr;
  // An item off the merge paths, or a null one, counts as seen; one on a path needs an entry with
  // the flag set.
  return !id || (info && info->seen);
}

bool GameplayItemDiscoveryModel::HasPlayerCreatedItem(const GameEntityIdentifierDto* item) const {
  const auto* id = onPath(item);
  const SeenCreatedInfo* info = id ? find({id->m_pathId, id->m_pathLevel}) : nullptr;
  return !id || (info && info->created);
}

void GameplayItemDiscoveryModel::SetItemSeen(const GameEntityIdentifierDto* item) {
  // Looking up a new item adds an entry with both flags false, and then seen is set. An existing
  // created flag is untouched.
  if (const auto* id = onPath(item)) m_discoveryRecords[{id->m_pathId, id->m_pathLevel}].seen = true;
}

void GameplayItemDiscoveryModel::SetItemCreated(const GameEntityIdentifierDto* item) {
  const auto* id = onPath(item);
  if (!id) return;
  // Created implies seen, so both flags are set together, even if the item was never reported as
  // seen.
  m_discoveryRecords[{id->m_pathId, id->m_pathLevel}] = {true, true};
  RegisterChange();
}

void GameplayItemDiscoveryModel::SetItemSeen(const GameplayMergePathDefinition& path, int32_t level) {
  m_discoveryRecords[{path.id(), level}].seen = true;
}

void GameplayItemDiscoveryModel::SetItemCreated(const GameplayMergePathDefinition& path, int32_t level) {
  m_discoveryRecords[{path.id(), level}] = {true, true};
  RegisterChange();
}

std::vector<bool> GameplayItemDiscoveryModel::GetSeenValuesForPath(
    const GameplayMergePathDefinition& path) const {
  std::vector<bool> seen;
  for (size_t level = 0; level < path.m_items.size(); ++level) {
    const SeenCreatedInfo* info = find({path.id(), int32_t(level)});
    // Levels count from zero and match the positions in m_items. With three items of which the
    // first two were seen, the result is true, true, false.
    seen.push_back(info && info->seen);
  }
  return seen;
}

std::vector<bool> GameplayItemDiscoveryModel::GetCreatedValuesForPath(
    const GameplayMergePathDefinition& path) const {
  std::vector<bool> created;
  for (size_t level = 0; level < path.m_items.size(); ++level) {
    const SeenCreatedInfo* info = find({path.id(), int32_t(level)});
    created.push_back(info && info->created);
  }
  return created;
}

int32_t GameplayItemDiscoveryModel::HighestLevelCreatedItemForPath(
    const GameplayMergePathDefinition& path) const {
  const std::vector<bool> created = GetCreatedValuesForPath(path);
  // Runs from the top level down. The test comes before the decrement, so the unsigned index never
  // wraps inside the body: for created values true, false, true it starts at 2 and returns 2, and
  // for an empty path the body doesn't run.
  for (size_t level = created.size(); level-- > 0;) {
    if (created[level]) return int32_t(level);
  }
  return 0;
}

void GameplayItemDiscoveryModel::Reset() {
  AbstractSubModel::Reset();
  m_discoveryRecords.clear();
}

void GameplayItemDiscoveryModel::SaveToDto(GameplayModelDto& dto) {
  dto.m_itemDiscovery = make<GameplayItemDiscoveryModelDto>();
  for (const auto& [item, info] : m_discoveryRecords) {
    const auto record = make<GameEntityDiscoveryRecordDto>();
    record->m_entityId = make<GameEntityMergePathIdentifierDto>();
    record->m_entityId->m_pathId = item.path;
    record->m_entityId->m_pathLevel = item.level;
    record->m_seen = info.seen;
    record->m_created = info.created;
    dto.m_itemDiscovery->m_itemDiscoveryRecords.push_back(record);
  }
}

void GameplayItemDiscoveryModel::LoadFromDto(const GameplayModelDto& dto) {
  // Cleared before the check, so a save without a discovery record leaves nothing discovered.
  m_discoveryRecords.clear();
  if (!dto.m_itemDiscovery) return;
  for (const auto& record : dto.m_itemDiscovery->m_itemDiscoveryRecords) {
    if (!record || !record->m_entityId) continue;
    // Plain assignment: if an item occurs twice, the later record wins. The flags are taken as
    // saved, without deriving seen from created.
    m_discoveryRecords[{record->m_entityId->m_pathId, record->m_entityId->m_pathLevel}] = {record->m_seen,
                                                                                           record->m_created};
  }
}

// The parts are members and so are already built when this body hands them to the base class.
GameplayModel::GameplayModel() {
  AddSubModel(*m_boards);
  AddSubModel(*m_globalTally);
  AddSubModel(*m_itemDiscovery);
  AddSubModel(m_cloudSaveMetadata);
  AddSubModel(m_localLeaderboard);
}

}  // namespace mirrowen
