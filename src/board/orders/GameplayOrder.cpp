/*
 * Keeps what an order wants, what it pays and what state it is in, and turns it into the DTO that
 * is saved. The constructors of the different kinds fill in items and rewards through setContent.
 * For saving, ToDto lets the kind make its own DTO and then adds the fields that they share. The
 * methods that change the state set it first and raise onUpdate afterwards, so listeners see the
 * new value.
 */
#include "board/orders/GameplayOrder.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/items/ItemEffortModel.h"
#include "board/orders/GameplayOrderSlot.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/RewardConversions.h"
#include "content/data/settings/RewardModifiers.h"
#include "economy/RewardModifierManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/gameplay/BoardId.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/OrderSaveRecords.h"

namespace mirrowen {

EntityGameplayOrderItem::EntityGameplayOrderItem(GameEntityDefinition& item) : gameEntityDefinition(&item) {}

// Each order starts with a fresh unique id; one that is loaded gets its saved id over it later. A
// holder that is lost without calling Release raises an update as well, so that listeners notice
// the change.
GameplayOrder::GameplayOrder() : orderId(Guid::unique().toString()) {
  m_lockRefCounter.onLostOwner.add(*this, [this](Entity&) { onUpdate.raise(*this); });
}

// Meant for one call per order, from the constructor: items are added to those already there,
// while the rewards are replaced.
void GameplayOrder::setContent(const std::vector<GameEntityDefinition*>& items, Rewards rewards) {
  for (GameEntityDefinition* item : items) m_items.push_back(make<EntityGameplayOrderItem>(*item));
  std::erase(rewards, nullptr);  // of a currency that nobody can be given, or that the board doesn't name
  m_rewards = std::move(rewards);
}

// Takes coins and gems out of a copy, so the order itself still lists its full pay. Other rewards
// stay in their order.
Rewards GameplayOrder::GetRewardsBesideMoney() const {
  Rewards rewards = GetPlayerRewardItems();
  std::erase_if(rewards, [](const Ref<RewardItem>& reward) {
    return dynamic_cast<const RewardItemCoin*>(reward.get()) ||
           dynamic_cast<const RewardItemGem*>(reward.get());
  });
  return rewards;
}

void GameplayOrder::SetCompleted() {
  m_isCompleted = true;
  onUpdate.raise(*this);
}

void GameplayOrder::SetIsOrderReady(bool ready) {
  // Nothing is raised when the value stays the same, so this can be called on every check of the
  // board without waking the listeners.
  if (ready == m_isOrderReady) return;
  m_isOrderReady = ready;
  onUpdate.raise(*this);
}

// Whoever retains a completed order keeps it in the manager's list of recently completed ones
// until the count is back at 0.
void GameplayOrder::Retain(Object& owner) {
  m_lockRefCounter.Retain(owner);
  onUpdate.raise(*this);
}

void GameplayOrder::Release(Object& owner) {
  m_lockRefCounter.Release(owner);
  onUpdate.raise(*this);
}

// An item that is wanted twice is listed twice, so sums and saved orders count it twice too.
std::vector<GameEntityDefinition*> GameplayOrder::GetCollectedGameEntityDefinitions() const {
  std::vector<GameEntityDefinition*> items;
  for (const Ref<EntityGameplayOrderItem>& item : m_items) {
    if (item->gameEntityDefinition) items.push_back(item->gameEntityDefinition.get());
  }
  return items;
}

// Asks what the order wants, not what is still missing: an item that is already on the board
// counts as well.
bool GameplayOrder::CollectsEntityItem(const GameEntityDefinition& item) const {
  return std::ranges::any_of(m_items,
                             [&](const auto& wanted) { return wanted->gameEntityDefinition == &item; });
}

int32_t GameplayOrder::GetNumberOfItemsReady() const {
  return int32_t(std::ranges::count_if(m_items, [](const auto& item) { return item->isOnBoard; }));
}

// Items without a record add nothing. Efforts of 2.5, none and 4 give 6.5, so a sum can be too low
// but one unknown item doesn't spoil it.
template <class F>
float GameplayOrder::sumOfEfforts(F effortOf) const {
  const auto& efforts = Injection::Need<ItemEffortModel>();
  float sum = 0;
  for (const GameEntityDefinition* item : GetCollectedGameEntityDefinitions()) {
    if (const ItemEffortRecord* record = efforts.TryGetEffortRecord(*item)) sum += effortOf(*record);
  }
  return sum;
}

float GameplayOrder::GetEnergyEffort() const {
  return sumOfEfforts([](const ItemEffortRecord& record) { return record.energyEffort; });
}
float GameplayOrder::GetCooldownEffort() const {
  return sumOfEfforts([](const ItemEffortRecord& record) { return record.cooldownEffort; });
}
float GameplayOrder::GetTotalEffort() const {
  return sumOfEfforts([](const ItemEffortRecord& record) { return record.effort(); });
}

// Fields that every kind has are written here, and overrides of makeDto need to care only for
// their own. An order without a customer or a slot is saved with an empty id for it.
Ref<GameplayOrderDto> GameplayOrder::ToDto() const {
  Ref<GameplayOrderDto> dto = makeDto();
  dto->m_customerId = customerDefinition ? customerDefinition->id() : "";
  dto->m_slotId = orderSlot ? orderSlot->id() : "";
  dto->m_sortIndex = sortIndex;
  dto->m_orderId = orderId;
  return dto;
}

// ---- Written in content

PredefinedGameplayOrder::PredefinedGameplayOrder(CustomerOrderDefinition& definition, CurrencyId currency)
    : definition(&definition) {
  // Can be null when the definition names nobody; the manager chooses somebody then.
  customerDefinition = definition.m_customer.value();
  // Without a parent the identifier stays empty, and the order is saved and found again by level
  // and index.
  if (definition.parent()) m_identifier = definition.id();

  const std::vector<GameEntityDefinition*> items = definition.GetEntities();
  // The order still exists but has neither items nor rewards. Code that makes orders has to look
  // for that, as createOrder does.
  if (items.empty()) {
    Log::Error("CustomerOrderDefinition has no valid items");
    return;
  }
  Rewards rewards;
  // A reward of 0 coins adds no entry at all. The money comes first, and the additional rewards
  // follow in the order of the definition.
  if (definition.m_coinReward > 0) rewards.push_back(CreateCurrencyReward(currency, definition.m_coinReward));
  rewards.insert(rewards.end(), definition.m_additionalReward.begin(), definition.m_additionalReward.end());
  setContent(items, std::move(rewards));
}

// Writes what createPredefinedOrder needs to find the definition again: the identifier, or else
// level and index.
Ref<GameplayOrderDto> PredefinedGameplayOrder::makeDto() const {
  const auto dto = make<PredefinedGameplayOrderDto>();
  dto->m_level = level;
  dto->m_queueIndex = index;
  dto->m_dtoIdentifier = m_identifier;
  return dto;
}

const Rewards& PredefinedNarrativeGameplayOrder::GetStartItems() const {
  // Static because a reference is returned, which must outlive the call.
  static const Rewards none;
  const auto* story = dynamic_cast<const StoryCustomerOrderDefinition*>(definition.get());
  return story ? story->m_startItems : none;
}

Ref<GameplayOrderDto> PredefinedNarrativeGameplayOrder::makeDto() const {
  const Ref<GameplayOrderDto> dto = PredefinedGameplayOrder::makeDto();
  // Only the pending state is written; otherwise the DTO keeps its default. The cast holds because
  // the base method has just made exactly this type.
  if (isPending) static_cast<PredefinedGameplayOrderDto&>(*dto).m_state = OrderState::Pending;
  return dto;
}

// ---- Made up

int32_t PriceOf(const std::vector<GameEntityDefinition*>& items) {
  // Items that are no target for customers count as 0, so costs of 30, none and 20 give 50. Asked
  // for a single item, a result of 0 means that it can't be ordered. Null items aren't allowed.
  int32_t sum = 0;
  for (const GameEntityDefinition* item : items) {
    const auto* target = item->GetComponentDefinition<CustomerTargetComponent::Definition>();
    sum += target ? target->m_cost : 0;
  }
  return sum;
}

ProceduralGameplayOrder::ProceduralGameplayOrder(const std::vector<GameEntityDefinition*>& targets,
                                                 CurrencyId currency,
                                                 int32_t pay) {
  setContent(targets, {CreateCurrencyReward(currency, pay)});
}

std::vector<Ref<GameEntityDto>> ProceduralGameplayOrder::makeItemDtos() const {
  std::vector<Ref<GameEntityDto>> items;
  for (const GameEntityDefinition* item : GetCollectedGameEntityDefinitions()) {
    // An item for which no DTO can be made is left out, and the others are still saved.
    if (Ref<GameEntityDto> dto = GameEntityDtoUtil::CreateGameEntityDto(*item)) items.push_back(dto);
  }
  return items;
}

Ref<GameplayOrderDto> ProceduralGameplayOrder::makeDto() const {
  const auto dto = make<ProceduralGameplayOrderDto>();
  dto->m_entities = makeItemDtos();
  return dto;
}

// Saves the start but not the duration, nor whether time has run out or is running low. Those have
// to be worked out again after loading.
Ref<GameplayOrderDto> TimedProceduralGameplayOrder::makeDto() const {
  const auto dto = make<TimedProceduralGameplayOrderDto>();
  dto->m_entities = makeItemDtos();
  dto->m_orderStartTime = startTime;
  dto->m_rewardPoolItem = rewardPoolItem;
  return dto;
}

// From now on CompleteOrder pays this customer's rewards without coins and gems.
void TimedProceduralGameplayOrder::SetTimedOut() {
  m_timedOut = true;
  onUpdate.raise(*this);
}

void TimedProceduralGameplayOrder::SetLowOnTime() {
  m_lowOnTime = true;
  onUpdate.raise(*this);
}

void TimedProceduralGameplayOrder::SetPersistentRewardPoolItem(RewardItemGameEntity& item) {
  // Only the first item of the reward is kept, with the reward's amount. If there is none, an item
  // that was set earlier stays as it is.
  const GameEntityDefinition* definition =
      item.m_items.empty() || !item.m_items[0] ? nullptr : item.m_items[0]->GetGameEntityDefinition();
  if (!definition) return;
  rewardPoolItem = make<GameEntityRewardDto>();
  rewardPoolItem->m_gameEntity = GameEntityDtoUtil::CreateGameEntityDto(*definition);
  rewardPoolItem->m_count = item.m_rewardAmount;
}

// Nothing while no modifier that draws from a pool is active.
Ref<RewardItemGameEntity> TimedProceduralGameplayOrder::GetRewardPoolItem() const {
  const auto& modifiers = Injection::Need<RewardModifierManager>();
  GameEntityDefinition* const definition =
      rewardPoolItem ? GameEntityDtoUtil::FindGameEntityDefinition(rewardPoolItem->m_gameEntity.get())
                     : nullptr;
  std::vector<RewardModifierDefinition*> active;
  // Both are needed: an item that was drawn and can still be found in content, and a modifier that
  // is active now. The drawn item stays saved while the modifier is off, and is offered again once
  // one is active.
  if (!definition || !modifiers.IsModifierActiveForSource(GetRewardSource(), active)) {
    return nullptr;
  }
  // Searched from the back, so the last one in the list wins. Of a pool modifier, another kind and
  // a second pool modifier, the second pool modifier is taken.
  const auto modifier =
      std::find_if(active.rbegin(), active.rend(), [](const RewardModifierDefinition* modifier) {
        return dynamic_cast<const CurrencyToRewardPoolConversion*>(modifier->m_conversion.get());
      });
  if (modifier == active.rend()) return nullptr;

  // The reward is made anew on each call, so a caller who changes it doesn't change what the order
  // has saved.
  const auto layoutItem = make<GameEntityLevelLayoutItem>();
  layoutItem->m_entity.setValue(definition);
  const auto reward = make<RewardItemGameEntity>();
  reward->m_items.push_back(layoutItem);
  reward->m_rewardAmount = rewardPoolItem->m_count;
  reward->m_boardId = BoardId::Default;
  // Tells the manager where the reward came from; its queue priority is read from this modifier
  // when the order is completed.
  reward->m_rewardModifierSource = *modifier;
  return reward;
}

}  // namespace mirrowen
