#pragma once

#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class GameEntityDto;
class GameEntityGameplayItemQueueItem;
class GameplayItemQueueItem;
class ItemQueueManager;
class RewardItem;
class RewardItemSupportGameEntity;

// On the meta game's bus.
struct ItemQueueChangedEvent : IEvent {
  ItemQueueManager* itemQueueManager = nullptr;
};

// The items that wait beside a board until the player puts them onto a free cell: rewards, what a generator
// found no room for, what came back from elsewhere. Nothing that a player has earned is lost for lack of
// room.
class ItemQueueManager final : public AbstractBoardManagerComponent {
 public:
  // The next one first.
  const std::vector<Ref<GameplayItemQueueItem>>& GetAllItems() const { return m_items; }
  // Without those in which the content knows nothing: another version of the game may.
  std::vector<GameEntityGameplayItemQueueItem*> GetPlaceableItems() const;
  // Null when there is none to place.
  GameEntityGameplayItemQueueItem* GetNextItem() const;

  // A prioritised one goes to the front. One that is empty or waits already is refused with an error.
  void AddQueueItem(Ref<GameplayItemQueueItem> item, bool prioritised);
  // The same for a new entry of these items.
  Ref<GameEntityGameplayItemQueueItem> AddItems(std::vector<Ref<GameEntityDto>> items, bool prioritised);
  // An entry for each time that the reward is given. Within a reward scope that asks for it, at the front.
  void AddQueuedReward(RewardItem& reward);
  void AddQueuedSupportRewardItem(const RewardItemSupportGameEntity& gift);
  void RemoveQueuedItem(GameplayItemQueueItem& item);
  // An entry was changed in place.
  void RegisterChange();

 private:
  void OnInitialize() override;
  void OnDestroy() override { m_items.clear(); }

  std::vector<Ref<GameplayItemQueueItem>> m_items;
};

}  // namespace mirrowen
