/*
 * Keeps the waiting entries of a board in m_items, the front one first, and writes them back to
 * the board's model whenever one is added or removed. OnInitialize fills the list from the model
 * and has to come before anything is added, since it clears what is there. Rewards become item
 * records, AddItems wraps these into an entry, and AddQueueItem checks it and puts it in. Adding
 * and removing both end in RegisterChange, which saves the whole list and tells the meta game.
 */
#include "board/managers/ItemQueueManager.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "economy/RewardScope.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"

namespace mirrowen {
namespace {

// Of one reward: gifts come from outside, and an amount must not fill the memory.
constexpr int32_t mostEntries = 1000;

bool isPrioritised() {
  // Only this one bit is tested, so other flags set along with it make no difference.
  return (int32_t(RewardScope::Flags()) & int32_t(RewardScopeFlags::PrioritiseInItemQueue)) != 0;
}

// An item of an event belongs to the run in which it was won.
void markLiveOpItem(GameEntityDto& item, const GameEntityDefinition* definition) {
  const auto* liveOpItem =
      definition ? definition->GetComponentDefinition<LiveOpItemComponent::Definition>() : nullptr;
  const ILiveOpEvent* event = liveOpItem ? RunningEvent(liveOpItem->m_liveOpId.value()) : nullptr;
  // Without a definition, without the component or with no such event running, the record stays
  // unmarked.
  if (!event) return;
  const auto record = make<LiveOpItemComponentDto>();
  record->m_liveOpInstanceId = event->instanceId();
  item.m_components.push_back(record);
}

// One record for each layout item that can be made. Null and failed ones are logged and left out,
// so the list can be shorter than the reward's, or empty, which the caller has to check.
std::vector<Ref<GameEntityDto>> makeItems(const RewardItemGameEntity& reward) {
  std::vector<Ref<GameEntityDto>> items;
  for (const Ref<LevelLayoutItem>& layoutItem : reward.m_items) {
    if (!layoutItem) {
      Log::Error("Null layout item in Reward.");
      continue;
    }
    const Ref<GameEntityDto> item = GameEntityDtoUtil::CreateGameEntityDto(*layoutItem);
    if (!item) {
      Log::Error("Unable to create a GameEntityDto from LevelLayoutItem");
      continue;
    }
    markLiveOpItem(*item, layoutItem->GetGameEntityDefinition());
    items.push_back(item);
  }
  return items;
}

}  // namespace

// One known record is enough for an entry to count, so a placeable entry may still hold unknown
// ones. The pointers are borrowed from m_items and keep nothing alive.
std::vector<GameEntityGameplayItemQueueItem*> ItemQueueManager::GetPlaceableItems() const {
  const auto isKnown = [](const auto& record) {
    return GameEntityDtoUtil::FindGameEntityDefinition(record.get()) != nullptr;
  };
  std::vector<GameEntityGameplayItemQueueItem*> placeable;
  for (const Ref<GameplayItemQueueItem>& item : m_items) {
    auto* entry = dynamic_cast<GameEntityGameplayItemQueueItem*>(item.get());
    if (entry && std::ranges::any_of(entry->gameEntityDto(), isKnown)) placeable.push_back(entry);
  }
  return placeable;
}

// Entries that can't be placed are passed over, not removed: with such an entry in front and a
// placeable one behind it, the second is given.
GameEntityGameplayItemQueueItem* ItemQueueManager::GetNextItem() const {
  const auto placeable = GetPlaceableItems();
  return placeable.empty() ? nullptr : placeable.front();
}

void ItemQueueManager::OnInitialize() {
  m_items.clear();
  for (const Ref<GameplayItemQueueDto>& record : m_model->itemQueue().GetQueuedItems()) {
    const auto item = make<GameEntityGameplayItemQueueItem>();
    item->FromDto(record.get());
    // Refused records are missing from m_items only; the saved queue isn't rewritten until the
    // next RegisterChange.
    if (item->IsValid()) m_items.push_back(item);
  }
}

void ItemQueueManager::AddQueueItem(Ref<GameplayItemQueueItem> item, bool prioritised) {
  if (!item || !item->IsValid()) {
    Log::Error("Attempting to place an invalid QueueItem: " + (item ? typeName(typeid(*item)) : "none"));
    return;
  }
  // An entry is in the list at most once, which lets RemoveQueuedItem stop at the first match.
  if (contains(m_items, item)) {
    Log::Error("GameplayItemQueueItem already added");
    return;
  }
  // Prioritised entries that come one by one end up in reverse: A and then B in front of C gives
  // B, A, C.
  m_items.insert(prioritised ? m_items.begin() : m_items.end(), std::move(item));
  RegisterChange();
}

// The entry comes back even when AddQueueItem refused it, so having one doesn't prove that it
// waits.
Ref<GameEntityGameplayItemQueueItem> ItemQueueManager::AddItems(std::vector<Ref<GameEntityDto>> items,
                                                                bool prioritised) {
  const auto entry = make<GameEntityGameplayItemQueueItem>();
  entry->setGameEntityDto(std::move(items));
  AddQueueItem(entry, prioritised);
  return entry;
}

void ItemQueueManager::RemoveQueuedItem(GameplayItemQueueItem& item) {
  const auto found = std::find(m_items.begin(), m_items.end(), &item);
  if (found == m_items.end()) {
    Log::Error("GameplayItemQueueItem already removed");
    return;
  }
  // The list may hold the last reference, so a caller that needs the item afterwards has to keep
  // one of its own.
  m_items.erase(found);
  RegisterChange();
}

void ItemQueueManager::RegisterChange() {
  // Without a model nothing is saved, but the event is still sent.
  if (m_model) {
    std::vector<Ref<GameplayItemQueueDto>> records;
    for (const Ref<GameplayItemQueueItem>& item : m_items) records.push_back(item->ToDto());
    m_model->itemQueue().SetQueuedItems(std::move(records));
  }
  tellMeta(ItemQueueChangedEvent{{}, this});
}

void ItemQueueManager::AddQueuedReward(RewardItem& reward) {
  // Gifts branch off first because they name their items by id and have no use for makeItems.
  if (const auto* gift = dynamic_cast<const RewardItemSupportGameEntity*>(&reward)) {
    return AddQueuedSupportRewardItem(*gift);
  }
  const auto* things = dynamic_cast<const RewardItemGameEntity*>(&reward);
  if (!things) {
    Log::Error("GameplayItemQueueModel cannot handle a reward of type " +
               std::string(reward.recordType().name) + ".");
    return;
  }
  // An amount of 3 makes three entries, 5000 makes 1000, and zero or less makes none.
  for (int32_t i = 0; i < std::min(reward.m_rewardAmount, mostEntries); ++i) {
    // Made anew in each round, because AddItems takes the list over.
    std::vector<Ref<GameEntityDto>> items = makeItems(*things);
    if (items.empty()) {
      Log::Error("Unable to create a Board Queued Item from reward " + reward.GetDescriptiveString() +
                 " as no entities were found.");
      // The remaining rounds would start from the same layout items, so the first empty result
      // ends them all.
      return;
    }
    AddItems(std::move(items), isPrioritised());
  }
}

void ItemQueueManager::AddQueuedSupportRewardItem(const RewardItemSupportGameEntity& gift) {
  // Other than above, a gift counts at least once: an amount of 0 gives one entry, 5000 gives
  // 1000.
  for (int32_t i = 0; i < std::clamp(gift.m_rewardAmount, 1, mostEntries); ++i) {
    std::vector<Ref<GameEntityDto>> items;
    for (const std::string& id : gift.m_entityIds) {
      items.push_back(GameEntityDtoUtil::CreateGameEntityDto(id));
      // An unknown id is only logged and its record stays in the entry. GetPlaceableItems holds
      // the entry back only if none of its records is known.
      if (!GameEntityDtoUtil::FindGameEntityDefinition(items.back().get()))
        Log::Error("Support gives an item that the content doesn't know: " + id);
    }
    AddItems(std::move(items), isPrioritised());
  }
}

}  // namespace mirrowen
