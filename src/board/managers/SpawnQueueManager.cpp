#include "board/managers/SpawnQueueManager.h"

#include "content/data/gameplay/SpawnDefinitions.h"
#include "foundation/Log.h"

namespace mirrowen {

void SpawnQueueManager::OnInitialize() {
  m_itemsSpawned.clear();
  for (const Ref<GameplayQueueStateDto>& state : m_model->spawnQueue().GetQueuedItems()) {
    if (!state) continue;
    if (!m_itemsSpawned.emplace(state->m_queueId, state->m_itemsSpawned).second) {
      Log::Error("Queue state with id=" + state->m_queueId + " already registered. Duplicate in save.");
    }
  }
}

int32_t SpawnQueueManager::GetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& definition) const {
  const auto found = m_itemsSpawned.find(definition.id());
  return found == m_itemsSpawned.end() ? 0 : found->second;
}

void SpawnQueueManager::SetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& definition,
                                                          int32_t itemsSpawned) {
  m_itemsSpawned[definition.id()] = itemsSpawned;
  if (!m_model) return;
  std::vector<Ref<GameplayQueueStateDto>> states;
  for (const auto& [id, count] : m_itemsSpawned) {
    const auto state = make<GameplayQueueStateDto>();
    state->m_queueId = id;
    state->m_itemsSpawned = count;
    states.push_back(state);
  }
  m_model->spawnQueue().SetQueuedItems(std::move(states));
}

}  // namespace mirrowen
