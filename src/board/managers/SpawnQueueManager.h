#pragma once

#include "board/managers/AbstractBoardManagerComponent.h"

namespace mirrowen {

class SpawnQueueDefinition;

// Some generators give their first items in a laid down order. Counts how far the orders that a whole board
// shares have come.
class SpawnQueueManager final : public AbstractBoardManagerComponent {
 public:
  int32_t GetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& definition) const;
  void SetItemsSpawnedForQueueDefinition(const SpawnQueueDefinition& definition, int32_t itemsSpawned);

 private:
  void OnInitialize() override;
};

}  // namespace mirrowen
