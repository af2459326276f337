/*
 * Keeps, for each spawn queue, the number of items it has given. The counts live in the board's
 * model alone and are found by the queue's id, so the model has to be there before a call.
 * OnInitialize first rids the saved list of doubles, so that a lookup has one record to find.
 */
#include "board/managers/SpawnQueueManager.h"

#include <algorithm>
#include <set>

#include "content/data/gameplay/SpawnDefinitions.h"
#include "foundation/Log.h"

namespace mirrowen {

// Of several counts the first stays.
void SpawnQueueManager::OnInitialize() {
  std::set<std::string> known;
  auto states = m_model->spawnQueue().GetQueuedItems();
  const size_t doubles = std::erase_if(states, [&known](const Ref<GameplayQueueStateDto>& state) {
    // The insertion fails for an id that was seen before: of a=3, b=1, a=5 the last one goes. Null
    // records stay, which is why find checks for them.
    if (!state || known.insert(state->m_queueId).second) return false;
    Log::Error("Queue state with id=" + state->m_queueId + " already registered. Duplicate in save.");
    return true;
  });
  if (doubles > 0) m_model->spawnQueue().SetQueuedItems(std::move(states));
}

static auto find(const std::vector<Ref<GameplayQueueStateDto>>& states, const SpawnQueueDefinition& queue) {
  return std::ranges::find_if(
      states, [&queue](const auto& state) { return state && state->m_queueId == queue.id(); });
}

int32_t SpawnQueueManager::GetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& definition) const {
  const auto& states = m_model->spawnQueue().GetQueuedItems();
  const auto state = find(states, definition);
  // A queue without a record counts as not begun.
  return state == states.end() ? 0 : (*state)->m_itemsSpawned;
}

void SpawnQueueManager::SetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& definition,
                                                          int32_t itemsSpawned) {
  auto states = m_model->spawnQueue().GetQueuedItems();
  // A new record, because the copied list still shares its records with the model; changing one in
  // place would alter the model before SetQueuedItems.
  const auto state = make<GameplayQueueStateDto>();
  state->m_queueId = definition.id();
  state->m_itemsSpawned = itemsSpawned;
  const auto last = find(states, definition);
  if (last == states.end()) {
    states.push_back(state);
  } else {
    // The iterator from find is read-only, so its position is used to write into the list.
    states[size_t(last - states.begin())] = state;
  }
  m_model->spawnQueue().SetQueuedItems(std::move(states));
}

}  // namespace mirrowen
