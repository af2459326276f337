/*
 * Brings orders into the slots of a board, pays for them when they are served and keeps the save
 * in step. Saved orders are rebuilt from their DTOs by createOrder and put into slots by place,
 * while new ones come through AddActiveOrder, which also moves the level's queue on or starts a
 * story order. CompleteOrder pays first and marks the order afterwards, so a refused payment
 * leaves it open. Both end in RegisterChange, which writes the model anew from what the slots and
 * sub-managers hold. The narrative manager has to exist before anything is loaded, because
 * loading, the queue and the choice of customers ask it without testing for null.
 */
#include "board/orders/AbstractOrdersManager.h"

#include <algorithm>
#include <map>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "board/orders/TimedOrderManager.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/RewardModifiers.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "services/Analytics.h"
#include "services/MomentScope.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

AbstractOrdersManager::AbstractOrdersManager() = default;
AbstractOrdersManager::~AbstractOrdersManager() = default;

// Both sub-managers are made before loadOrders, which hands them the model and then asks for their
// slots.
void AbstractOrdersManager::OnInitialize() {
  m_narrativeOrderManager = make<NarrativeOrderManager>(*this);
  m_timedOrderManager = make<TimedOrderManager>(*this);
  if (IOrderDataProvider* data = dataProvider()) {
    data->onLevelChange.add(*this, [this] { RefreshOrderProgression(); });
  }
  loadOrders(m_model->orders());
  // Comes after loading, because startLevel compares the saved level with the current one. Run
  // earlier, it would compare with a progress that loadOrders then overwrites.
  RefreshOrderProgression();
}

void AbstractOrdersManager::OnDestroy() {
  stopListening();
  for (ISubOrderManager* manager : subManagers()) manager->OnDestroy();
}

// Either manager may be null, and is left out so that callers can loop without a test. The timed
// one comes first, which also sets the order in which both load, save and hear of completed
// orders.
std::vector<ISubOrderManager*> AbstractOrdersManager::subManagers() const {
  std::vector<ISubOrderManager*> managers{m_timedOrderManager.get(), m_narrativeOrderManager.get()};
  std::erase(managers, nullptr);
  return managers;
}

NarrativeOrderManager* AbstractOrdersManager::narrativeOrderManager() const {
  return m_narrativeOrderManager.get();
}

AbstractOrderSettings* AbstractOrdersManager::settings() const {
  const BoardDefinition* board = m_manager ? m_manager->definition() : nullptr;
  return board ? board->m_orderSettings.value() : nullptr;
}

IOrderDataProvider* AbstractOrdersManager::dataProvider() const {
  IBoardOwner* owner = m_manager ? m_manager->boardOwner() : nullptr;
  return owner ? &owner->OrderDataProvider() : nullptr;
}

// ---- Questions

std::vector<GameplayOrderSlot*> AbstractOrdersManager::GetAllSlots() const {
  // The board's own slots come first, then the timed ones, then those of the story. A search that
  // stops at the first hit, such as GetSlotById, depends on this order.
  std::vector<GameplayOrderSlot*> slots = ownSlots();
  for (const ISubOrderManager* manager : subManagers()) {
    const std::vector<GameplayOrderSlot*> more = manager->GetSlots();
    slots.insert(slots.end(), more.begin(), more.end());
  }
  return slots;
}

// The slots of both kinds of boards have names of their own. Content and saves may use either.
GameplayOrderSlot* AbstractOrdersManager::GetSlotById(const std::string& id) const {
  static constexpr std::pair<std::string_view, std::string_view> names[] = {{"OrderSlot1", "lowValue1"},
                                                                            {"OrderSlot2", "lowValue2"},
                                                                            {"OrderSlot3", "mediumValue1"},
                                                                            {"OrderSlot4", "highValue1"},
                                                                            {"OrderSlot5", "veryHughValue1"}};
  // An id that isn't in the table keeps itself as its other name and so matches nothing else. With
  // "lowValue2" the other name becomes "OrderSlot2", and a slot with either id is found.
  std::string_view other = id;
  for (const auto& [one, another] : names) {
    if (id == one) other = another;
    if (id == another) other = one;
  }
  const std::vector<GameplayOrderSlot*> slots = GetAllSlots();
  const auto found =
      std::ranges::find_if(slots, [&](const auto* slot) { return slot->id() == id || slot->id() == other; });
  return found == slots.end() ? nullptr : *found;
}

// A slot can still hold an order that is no longer open, and such orders are left out. The
// references keep the orders alive for the caller even if a slot lets go of one in the meantime.
std::vector<Ref<GameplayOrder>> AbstractOrdersManager::GetCurrentActiveOrders() const {
  std::vector<Ref<GameplayOrder>> orders;
  for (const GameplayOrderSlot* slot : GetAllSlots()) {
    if (slot->hasOpenOrder()) orders.emplace_back(slot->order());
  }
  return orders;
}

bool AbstractOrdersManager::IsAnyOrderReady() const {
  return std::ranges::any_of(GetCurrentActiveOrders(),
                             [](const auto& order) { return order->isOrderReady(); });
}

// Goes by the address of the definition, not by its id. The slots are searched without asking
// whether the order is open, then the story orders that are still pending.
GameplayOrder* AbstractOrdersManager::GetOrderByDefinition(const CustomerOrderDefinition& definition) const {
  for (const GameplayOrderSlot* slot : GetAllSlots()) {
    auto* order = dynamic_cast<PredefinedGameplayOrder*>(slot->order());
    if (order && order->definition == &definition) return order;
  }
  return m_narrativeOrderManager ? m_narrativeOrderManager->GetPendingOrderByDefinition(definition) : nullptr;
}

// An order that wants the item twice is listed once, so the size of the result counts orders and
// not items.
std::vector<GameplayOrder*> AbstractOrdersManager::GetAllOrdersForItem(
    const GameEntityDefinition& item) const {
  std::vector<GameplayOrder*> orders;
  for (const GameplayOrderSlot* slot : GetAllSlots()) {
    if (slot->hasOpenOrder() && slot->order()->CollectsEntityItem(item)) orders.push_back(slot->order());
  }
  return orders;
}

GameplayMergePathDefinition* AbstractOrdersManager::GetHardestRequiredMergePathForOrderDifficulty(
    OrderSlotDifficulty difficulty) const {
  const auto& paths = Injection::Need<GameMergeModel>();
  // Slots of the sub-managers aren't asked, only the board's own.
  for (const GameplayOrderSlot* slot : ownSlots()) {
    if (!slot->hasOpenOrder() || difficultyOf(*slot) != difficulty) continue;
    const GameEntityDefinition* hardest = nullptr;
    int32_t highestCost = -1;
    for (const GameEntityDefinition* item : slot->order()->GetCollectedGameEntityDefinitions()) {
      const auto* bubble = item->GetComponentDefinition<BonusItemSpawnerComponent::Definition>();
      const int32_t cost = bubble && bubble->m_openingCost ? bubble->m_openingCost->m_amount : -1;
      // With costs of 5, none and 8, first 5 beats -1, then -1 fails against 5, then 8 beats 5, so
      // the third item is kept. An item without a cost stands at -1 and can't win, and of equal
      // costs the first one stays.
      if (cost <= highestCost) continue;
      highestCost = cost;
      hardest = item;
    }
    // An order whose items have no cost, or whose hardest item has no path, doesn't end the
    // search: the next slot of the same difficulty gets its turn.
    const MergePath* path = hardest ? paths.GetPath(*hardest) : nullptr;
    if (path) return path->definition.get();
  }
  return nullptr;
}

// Asking also tidies up: completed orders that nobody retains any more are dropped from the list
// here. Until then the list keeps them alive, even when their slot has gone on to another order.
bool AbstractOrdersManager::HasRetainedOrders() {
  std::erase_if(m_recentlyCompletedOrders, [](const auto& order) { return order->retainCount() == 0; });
  return !m_recentlyCompletedOrders.empty();
}

int32_t AbstractOrdersManager::GetCurrentActiveOrderLimit() const {
  const IOrderDataProvider* data = dataProvider();
  return data ? data->GetCurrentActiveOrderLimit() : 0;
}

PlayerLevelProceduralOrderMode AbstractOrdersManager::GetCurrentProceduralOrdersMode() const {
  const AbstractOrderSettings* orderSettings = settings();
  const IOrderDataProvider* data = dataProvider();
  // Missing settings or data count as disabled, so callers needn't test for them. The mode from
  // the data matters only once the board's settings allow such orders.
  if (!orderSettings || !orderSettings->m_enableProceduralOrders || !data) {
    return PlayerLevelProceduralOrderMode::Disabled;
  }
  return data->Procedural_OrdersMode();
}

CoreCustomerDefinition* AbstractOrdersManager::findCustomer(const GameplayOrder& order,
                                                            const IOrderDataProvider& data) const {
  const bool isTimed = dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
  std::vector<CoreCustomerDefinition*> choice =
      isTimed ? data.Customers_GetTimed() : data.Customers_GetAvailable();
  std::vector<Ref<GameplayOrder>> served;
  for (const GameplayOrderSlot* slot : GetAllSlots()) {
    // An order that is still in its slot but no longer open has been served, and its customer
    // should not come straight back.
    if (slot->order() && !slot->hasOpenOrder()) served.emplace_back(slot->order());
  }
  for (const auto& orders :
       {GetCurrentActiveOrders(), m_narrativeOrderManager->GetCurrentPendingOrders(), served}) {
    // Each group is taken out only if somebody remains. With customers A, B and C, where A and B
    // have active orders and C a pending one, the first round leaves C; the second would leave
    // nobody and is ignored, so C comes. The groups stand in order of weight: active customers are
    // avoided first, those just served last.
    std::vector<CoreCustomerDefinition*> others = choice;
    for (const Ref<GameplayOrder>& known : orders) std::erase(others, known->customerDefinition.get());
    if (!others.empty()) choice = others;
  }
  // Reached with nobody only when the data offered no customers at all, since the rounds above
  // never empty the choice.
  if (choice.empty()) return nullptr;
  return choice[size_t(Injection::Need<RandomNumberGenerators>().view.GetInt(int32_t(choice.size())))];
}

// ---- Rewards

std::vector<RewardModifierDefinition*> AbstractOrdersManager::GetRewardModifiers() const {
  return m_timedOrderManager ? m_timedOrderManager->GetRewardModifiers()
                             : std::vector<RewardModifierDefinition*>();
}

std::vector<IRewardContainer*> AbstractOrdersManager::GetRewardContainers() const {
  std::vector<IRewardContainer*> containers;
  for (const Ref<GameplayOrder>& order : GetCurrentActiveOrders()) containers.push_back(order.get());
  return containers;
}

// Those of seasonal events come last.
static RewardQueuePriorityType priorityOf(const Ref<RewardItem>& reward) {
  // Only a reward of board items that carries the modifier it came from has a priority of its own.
  // Everything else, currencies included, gets the default.
  const auto* item = dynamic_cast<const RewardItemGameEntity*>(reward.get());
  return item && item->m_rewardModifierSource ? item->m_rewardModifierSource->m_rewardQueuePriority
                                              : RewardQueuePriorityType::Default;
}

AbstractOrdersManager::OrderOrigin AbstractOrdersManager::originOf(const GameplayOrder& order) const {
  // The order must be in a slot here, because the slot's id serves as the reason. Derived classes
  // can tell more.
  return {order.orderSlot->id(), ""};
}

// ---- Orders come and go

void AbstractOrdersManager::startLevel() {
  // Safe to repeat, as it does nothing while the level stays the same. A progress of level 4 with
  // 3 activated orders keeps its 3 at level 4 and goes back to 0 at level 5. Without a data
  // provider the level counts as -1.
  const IOrderDataProvider* data = dataProvider();
  const int32_t level = data ? data->Queue_GetCurrentLevel() : -1;
  if (m_levelOrderProgress.m_playerLevel == level) return;
  m_levelOrderProgress.m_playerLevel = level;
  m_levelOrderProgress.m_activatedQueuedOrdersCount = 0;
}

// More than a question: entries that are passed over are skipped for good, because the loop counts
// directly in the saved progress. It stops on the order it returns without stepping past it, so
// asking again gives the same one until startPredefinedOrder takes it.
CustomerOrderDefinition* AbstractOrdersManager::GetNextPredefinedOrder() {
  const IOrderDataProvider* data = dataProvider();
  if (!data) return nullptr;
  startLevel();
  const std::vector<AbstractCustomerOrderDefinition*> orders = data->Queue_GetCurrentLevelOrders();
  // An entry that leads nowhere, an order for nothing, and one that came before from another list are passed
  // over.
  int32_t& next = m_levelOrderProgress.m_activatedQueuedOrdersCount;
  // A negative count is raised to 0 first, since it would turn into a huge index when cast to
  // size_t.
  for (next = std::max(0, next); size_t(next) < orders.size(); ++next) {
    CustomerOrderDefinition* order = orders[size_t(next)]->GetOrder();
    // Only a definition with a parent goes by an identifier, as in the constructor of
    // PredefinedGameplayOrder. The others are known just by their place in the queue and can't be
    // recognised in another list.
    const bool isKnown =
        order && order->parent() && m_narrativeOrderManager->IsIdentifiedOrderStarted(order->id());
    if (order && !isKnown && !order->GetEntities().empty()) return order;
  }
  return nullptr;
}

// Does what has to happen once per order: a story order hands out its start items and leaves the
// pending ones, any other takes its place in the level's queue. On false neither has happened, and
// the caller must not place the order.
bool AbstractOrdersManager::startPredefinedOrder(PredefinedGameplayOrder& order) {
  if (!order.identifier().empty() && m_narrativeOrderManager->IsIdentifiedOrderStarted(order.identifier())) {
    Log::Error("Trying to start a identified order that has already been started / completed. Id =" +
               order.identifier());
    return false;
  }
  if (auto* story = dynamic_cast<PredefinedNarrativeGameplayOrder*>(&order)) {
    // The start items are given before the order stops pending. If they are refused, it stays
    // among the pending orders and can be started later.
    auto& rewards = Injection::Need<RewardsManager>();
    if (!rewards.ApplyReward(ApplyRewardData(story->GetStartItems(),
                                             RewardContext::Customer(),
                                             RewardReason("NarrativeOrderStart"),
                                             story->identifier()))) {
      return false;
    }
    story->isPending = false;
    m_narrativeOrderManager->RemovePendingOrder(order);
  } else {
    // This call also moves the count on to the entry that it returns, so the index noted below is
    // that of this very order.
    const CustomerOrderDefinition* next = GetNextPredefinedOrder();
    if (next != order.definition.get()) {
      Log::Error(next ? "Trying to start a predefined Customer Order that is not next in queue"
                      : "Trying to start a predefined Customer Order that is not present in the queue.");
      return false;
    }
    order.level = m_levelOrderProgress.m_playerLevel;
    // The order gets the count from before the increase. With a count of 2 it is saved with index
    // 2, the third entry, where createPredefinedOrder looks it up again, and the queue goes on at
    // 3.
    order.index = m_levelOrderProgress.m_activatedQueuedOrdersCount++;
  }
  // From here on IsIdentifiedOrderStarted is what keeps an order with this identifier from being
  // started again.
  m_narrativeOrderManager->StartOrder(order.identifier());
  return true;
}

// Nobody stands at the counter twice, or while they wait to be called there. The story insists on its people:
// somebody else has their other wish.
void AbstractOrdersManager::chooseCustomers(GameplayOrder& order, const IOrderDataProvider& data) const {
  const auto isOfStory = [](const GameplayOrder& order) {
    return dynamic_cast<const PredefinedNarrativeGameplayOrder*>(&order) != nullptr;
  };
  // A customer named by the definition, or set earlier, is kept unless the loop below finds a
  // clash.
  if (!order.customerDefinition) order.customerDefinition = findCustomer(order, data);
  for (const auto& others : {GetCurrentActiveOrders(), m_narrativeOrderManager->GetCurrentPendingOrders()}) {
    for (const Ref<GameplayOrder>& other : others) {
      // An ordinary order that meets its customer elsewhere takes another one itself. A story
      // order keeps its customer and the other order changes, unless that is of the story too;
      // then both keep theirs. When there are too few customers findCustomer may return the same
      // one, so doubles are avoided as far as possible, not ruled out.
      if (other->customerDefinition != order.customerDefinition) continue;
      if (!isOfStory(order))
        order.customerDefinition = findCustomer(order, data);
      else if (!isOfStory(*other))
        other->customerDefinition = findCustomer(*other, data);
    }
  }
}

// The tests that change nothing come first. startPredefinedOrder is the last step that can refuse,
// because it gives out items and moves the queue; after it the order is certain to be placed.
bool AbstractOrdersManager::AddActiveOrder(const Ref<GameplayOrder>& order, GameplayOrderSlot& slot) {
  if (slot.hasOpenOrder()) {
    Log::Error("Trying to start an order in a slot that already has an order.");
    return false;
  }
  // The cooldown holds back orders that are made up. Those written in content may come while it
  // runs.
  if (slot.isCoolingDown() && dynamic_cast<const ProceduralGameplayOrder*>(order.get())) {
    Log::Error("Trying to start an order in a slot with active cooldown.");
    return false;
  }
  const MomentScope moment("AddActiveOrder", order->orderId + " " + slot.id());
  auto* predefined = dynamic_cast<PredefinedGameplayOrder*>(order.get());
  if (predefined && !startPredefinedOrder(*predefined)) return false;
  // Has to happen before place. Once in a slot, an ordinary order would meet itself among the
  // active ones and be given another customer for no reason. A story order has left the pending
  // ones by now.
  if (const IOrderDataProvider* data = dataProvider()) chooseCustomers(*order, *data);
  // The slot is filled before anything is announced or saved, since GetRewardContainers and
  // RegisterChange both read the orders from the slots.
  place(order, slot);
  onNewRewardContainersAdded.raise({order.get()});
  RegisterChange();
  tellMeta(OrderActivatedEvent(*this, *order));
  tellMeta(ActiveOrdersChangedEvent(*this));
  return true;
}

// Shared by new and loaded orders. It passes on later updates of the order but neither saves nor
// reports an activation, so that loading doesn't look like customers arriving.
void AbstractOrdersManager::place(const Ref<GameplayOrder>& order, GameplayOrderSlot& slot) {
  slot.setOrder(order);
  order->onUpdate.set(*this, [this](GameplayOrder& order) { tellMeta(OrderUpdatedEvent(*this, order)); });
}

bool AbstractOrdersManager::CompleteOrder(GameplayOrder& completed) {
  // Keeps the order alive to the end of this method, even if one of the calls below makes the slot
  // let go of it.
  const Ref<GameplayOrder> order(&completed);
  const MomentScope moment("CompleteOrder", order->orderId);
  const AnalyticsEventGroupScope together;
  const GameplayOrderSlot* slot = order->orderSlot.get();
  // The order must be the very one that its slot holds, and not completed yet. This makes a second
  // call for the same order fail before anything is paid.
  if (!slot || slot->order() != order.get() || order->isCompleted()) {
    Log::Error("Unable to complete order as it's not in the active orders list");
    return false;
  }
  const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(order.get());
  const auto* story = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(order.get());
  // Story orders and timed customers who were served too late pay without coins and gems. A
  // timed-out order for 50 coins and an item gives just the item; in time it gives both.
  Rewards rewards =
      story || (timed && timed->timedOut()) ? order->GetRewardsBesideMoney() : order->GetPlayerRewardItems();
  for (const Ref<RewardItem>& reward : rewards) {
    // Rewards that belong to a board are told which one before they are applied, as the order
    // itself doesn't know it.
    if (auto* forBoard = dynamic_cast<IRewardBoardSource*>(reward.get())) {
      forBoard->setBoardId(m_manager->boardId().id);
    }
  }
  // Stable, so that rewards of equal priority stay in the order in which they were listed.
  std::ranges::stable_sort(rewards, {}, priorityOf);
  const OrderOrigin origin = story ? OrderOrigin{slot->id(), story->identifier()} : originOf(*order);
  auto& manager = Injection::Need<RewardsManager>();
  // While something special is on, what it brings isn't kept waiting.
  const RewardScope scope(RunningEvents().empty() ? RewardScopeFlags::None
                                                  : RewardScopeFlags::PrioritiseInItemQueue);
  const ApplyRewardData grant(
      rewards, RewardContext::Customer(), RewardReason(origin.reason), origin.rewardId, order->orderId);
  // Paying comes before any mark of completion. When it fails, the order is still open in its slot
  // and can be completed later.
  if (!manager.ApplyReward(grant)) {
    Log::Error("OrdersManager: Unable to award one of the rewards. GameplayOrder: " +
               typeName(typeid(*order)) + ".");
    return false;
  }
  // Derived classes are called while the order isn't yet marked as completed.
  onCompleted(*order);
  // Listed before SetCompleted raises its update, so that a listener who asks HasRetainedOrders
  // from there already finds an order that is being retained.
  m_recentlyCompletedOrders.push_back(order);
  order->SetCompleted();
  for (ISubOrderManager* subManager : subManagers()) subManager->OnCompleteOrder(*order);
  tellMeta(OrderCompletedEvent(*this, *order));
  tellMeta(ActiveOrdersChangedEvent(*this));
  // Saved after the derived class, the sub-managers and the listeners have reacted, so that what
  // they changed is written too.
  RegisterChange();
  return true;
}

void AbstractOrdersManager::RefreshOrderProgression() {
  startLevel();
  m_narrativeOrderManager->CheckForNewNarrativeOrders();
}

void AbstractOrdersManager::OnStoreInitialised() {
  for (ISubOrderManager* manager : subManagers()) manager->OnStoreInitialised();
}

void AbstractOrdersManager::EvaluateSubModels() {
  for (ISubOrderManager* manager : subManagers()) manager->OnEvaluate();
}

// ---- Saved orders

void AbstractOrdersManager::RegisterChange() {
  // The list of orders is built anew each time and replaces the saved one as a whole. An order
  // that neither a slot nor a sub-manager reports is therefore gone from the save.
  OrdersModel& model = m_model->orders();
  std::vector<Ref<GameplayOrderDto>> orders;
  for (const Ref<GameplayOrder>& order : GetCurrentActiveOrders()) orders.push_back(order->ToDto());
  // The sub-managers get the list itself and can add orders that are in no slot, such as those
  // that still wait. They must do so before it is moved into the model below.
  for (ISubOrderManager* manager : subManagers()) manager->OnRegisterChange(model, orders);
  // The model gets a copy. Later steps of the queue stay out of it until the next call.
  model.setPlayerLevelOrderProgress(make<PlayerLevelOrderProgressDto>(m_levelOrderProgress));
  save(model);
  saveCooldowns(model);
  model.SetActiveOrders(std::move(orders));
}

// Slots can share one.
void AbstractOrdersManager::saveCooldowns(OrdersModel& model) const {
  // Keyed by the cooldown's id, so two slots with the same cooldown give one entry and not two.
  std::map<std::string, Ref<GameplayOrderCooldownDto>> cooldowns;
  for (const GameplayOrderSlot* slot : GetAllSlots()) {
    if (slot->cooldown) cooldowns[slot->cooldown->id] = slot->cooldown->ToDto();
  }
  std::vector<Ref<GameplayOrderCooldownDto>> values;
  for (const auto& cooldown : cooldowns) values.push_back(cooldown.second);
  model.SetOrderCooldowns(values);
}

// Each slot looks for its own cooldown, and one that is shared simply takes the same values more
// than once. A saved cooldown that no slot uses is ignored, and missing from the next save.
void AbstractOrdersManager::loadCooldowns(const OrdersModel& model) const {
  for (const GameplayOrderSlot* slot : GetAllSlots()) {
    for (const Ref<GameplayOrderCooldownDto>& saved : model.GetOrderCooldowns()) {
      if (saved && slot->cooldown && slot->cooldown->id == saved->m_cooldownId)
        slot->cooldown->FromDto(*saved);
    }
  }
}

void AbstractOrdersManager::loadOrders(OrdersModel& model) {
  m_levelOrderProgress = *model.playerLevelOrderProgress();
  // The sub-managers load first, because GetAllSlots and GetSlotById ask them for their slots in
  // the steps below.
  for (ISubOrderManager* manager : subManagers()) manager->OnLoadModel(model);
  loadCooldowns(model);
  for (const Ref<GameplayOrderDto>& dto : model.GetActiveOrders()) {
    if (!dto) continue;
    GameplayOrderSlot* slot = GetSlotById(dto->m_slotId);
    if (!slot) {
      // Timed customers have none while they are switched off.
      if (!dynamic_cast<const TimedProceduralGameplayOrderDto*>(dto.get()) ||
          FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Feature)) {
        Log::Error("Slot with ID " + dto->m_slotId + " was not found skipping order loading");
      }
      continue;
    }
    // The first saved order gets the slot. Two entries can lead to the same one even with
    // different ids, as "OrderSlot1" and "lowValue1" do.
    if (slot->order()) {
      Log::Error("Slot with ID " + dto->m_slotId + " already has a order assigned, can't load order.");
      continue;
    }
    // What can't be rebuilt is left out without an error, and its slot stays free for a new order.
    if (const Ref<GameplayOrder> order = createOrder(*dto)) place(order, *slot);
  }
  // Whom newer content sends may be here already.
  if (GameplayOrder* story = m_narrativeOrderManager->GetActiveStoryCustomer())
    chooseCustomers(*story, *dataProvider());
  // Derived classes load last and find the orders and cooldowns in their slots.
  load(model);
}

// Null for what content no longer has, or nobody can make on this board.
Ref<GameplayOrder> AbstractOrdersManager::createOrder(GameplayOrderDto& dto) const {
  const IOrderDataProvider* data = dataProvider();
  if (!data) return nullptr;
  Ref<GameplayOrder> order;
  if (const auto* predefined = dynamic_cast<const PredefinedGameplayOrderDto*>(&dto)) {
    order = createPredefinedOrder(*predefined);
  } else if (const auto* procedural = dynamic_cast<const ProceduralGameplayOrderDto*>(&dto)) {
    // Timed orders take this way too; createProceduralOrder tells them apart.
    order = createProceduralOrder(*procedural);
  }
  // An order whose definition has lost its items is built without content, and is dropped here
  // rather than shown as a customer who wants nothing.
  if (!order || order->GetOrderItems().empty()) return nullptr;
  // The story says itself who comes, and may have thought again.
  const bool isFixed =
      dynamic_cast<const PredefinedNarrativeGameplayOrder*>(order.get()) && order->customerDefinition;
  // The saved customer goes before the one that content names, except in a story order that names
  // somebody. If that leaves nobody, for instance because the saved customer no longer exists,
  // findCustomer chooses.
  auto* const customer = data->Customers_GetById(dto.m_customerId);
  if (customer && !isFixed) order->customerDefinition = customer;
  if (!order->customerDefinition) order->customerDefinition = findCustomer(*order, *data);
  order->sortIndex = dto.m_sortIndex;
  // One that was saved without an id keeps its first one.
  if (dto.m_orderId.empty()) dto.m_orderId = order->orderId;
  order->orderId = dto.m_orderId;
  return order;
}

Ref<GameplayOrder> AbstractOrdersManager::createPredefinedOrder(const PredefinedGameplayOrderDto& dto) const {
  const IOrderDataProvider& data = *dataProvider();
  CustomerOrderDefinition* definition = nullptr;
  // An order with an identifier is found by it, wherever its list has gone. One without is found
  // by its place: level 3 and index 2 mean the third entry of level 3, whatever content has there
  // now.
  if (!dto.m_dtoIdentifier.empty()) {
    definition = data.GetOrderById(dto.m_dtoIdentifier);
  } else {
    const std::vector<AbstractCustomerOrderDefinition*> orders = data.Queue_GetLevelOrders(dto.m_level);
    // The list may have become shorter since the order was saved. An index beyond its end leaves
    // the definition null, and the order is dropped.
    if (dto.m_queueIndex >= 0 && size_t(dto.m_queueIndex) < orders.size()) {
      definition = orders[size_t(dto.m_queueIndex)]->GetOrder();
    }
  }
  if (!definition) return nullptr;
  const CurrencyId currency = data.GetDefaultRewardCurrency();
  Ref<PredefinedGameplayOrder> order;
  if (dynamic_cast<const StoryCustomerOrderDefinition*>(definition)) {
    // One that never began comes again by itself.
    if (dto.m_state == OrderState::Pending) return nullptr;
    const auto story = make<PredefinedNarrativeGameplayOrder>(*definition, currency);
    // A loaded story order has begun already. It doesn't pass through startPredefinedOrder, which
    // would hand out its start items a second time, so the flag is cleared here.
    story->isPending = false;
    order = story;
  } else {
    order = make<PredefinedGameplayOrder>(*definition, currency);
  }
  // The place in the queue goes back into the order so that the next save can write it again.
  order->level = dto.m_level;
  order->index = dto.m_queueIndex;
  return order;
}

Ref<GameplayOrder> AbstractOrdersManager::createProceduralOrder(const ProceduralGameplayOrderDto& dto) const {
  std::vector<GameEntityDefinition*> items;
  for (const Ref<GameEntityDto>& saved : dto.m_entities) {
    GameEntityDefinition* item = GameEntityDtoUtil::FindGameEntityDefinition(saved.get());
    // Items are judged one by one: those that content no longer has, that have no price or that
    // the board doesn't accept are left out. An order for three items with one of them gone comes
    // back as an order for two.
    if (item && PriceOf({item}) > 0 && m_manager->definition()->AcceptsItem(item->id()))
      items.push_back(item);
  }
  if (items.empty()) return nullptr;
  const auto* timed = dynamic_cast<const TimedProceduralGameplayOrderDto*>(&dto);
  if (!timed) return make<ProceduralGameplayOrder>(items, dataProvider()->GetDefaultRewardCurrency());
  const auto* slot = m_timedOrderManager ? m_timedOrderManager->timedSlot() : nullptr;
  // Without the slot's definition there is no duration, and the order can't be rebuilt.
  if (!slot || !slot->timedDefinition) return nullptr;
  // Only the start is saved; the duration comes from current content. If content changes it, a
  // customer who is already waiting gets the new one, counted from the old start.
  const auto order = make<TimedProceduralGameplayOrder>(
      items, savedBoardTime(timed->m_orderStartTime), slot->timedDefinition->m_orderDuration);
  order->orderNewlyCreated = false;
  // The reward that was drawn when the customer came is taken over, not drawn again.
  order->rewardPoolItem = timed->m_rewardPoolItem;
  return order;
}

bool AbstractOrderSolver::HandlePredefinedOrders(AbstractOrdersManager& orders, GameplayOrderSlot& slot) {
  CustomerOrderDefinition* next = orders.GetNextPredefinedOrder();
  if (!next) return false;
  // The order is made just to see what it wants, and nothing is used up by that. The data provider
  // can't be null here, as there would have been no next order without it.
  const auto order = make<PredefinedGameplayOrder>(*next, orders.dataProvider()->GetDefaultRewardCurrency());
  // Where two others want the same, this customer comes after one of them.
  const bool isTooMuch = std::ranges::any_of(
      order->GetCollectedGameEntityDefinitions(),
      [&](const GameEntityDefinition* item) { return orders.GetAllOrdersForItem(*item).size() >= 2; });
  // When the customer has to wait, the queue stays where it is and the next call tries the same
  // order. With two active orders for one of its items it waits; once one of them is served the
  // count is 1 and it comes.
  return !isTooMuch && orders.AddActiveOrder(order, slot);
}

}  // namespace mirrowen
