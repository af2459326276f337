/*
 * Holds the slots of a board with the default order settings and answers what the orders in them
 * stand for. OnInitialize creates the slots and hands the settings to the queue manager, which
 * remembers the generation setting behind a made-up order. Difficulty, origin and analytics are
 * looked up there by slot or order id, and written orders, which have no entry, get a substitute
 * or no answer. OrderSolver2 decides what to bring and asks this class for free slots, excluded
 * difficulties and merge paths in use.
 */
#include "board/orders/OrdersManager2.h"

#include <algorithm>

#include "board/items/GameMergeModel.h"
#include "board/items/ItemEffortModel.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/OrderSolver2.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "engine/EnumNames.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

// The solver gets a reference to a manager that is still being built. That works because its
// constructor does no more than store it.
OrdersManager2::OrdersManager2() : m_orderSolver(make<OrderSolver2>(*this)) {}
OrdersManager2::~OrdersManager2() = default;

AbstractOrderSolver& OrdersManager2::solver() const { return *m_orderSolver; }

void OrdersManager2::OnInitialize() {
  if (const auto* orderSettings = dynamic_cast<const DefaultOrderSettings*>(settings())) {
    for (const Ref<OrderGenerationSlot>& slot : orderSettings->m_slots) {
      // An id that is already taken gets no second slot, since slots are looked up by id.
      if (slot && !GetSlotById(slot->m_id)) m_slots.push_back(make<GenericOrderSlot>(slot->m_id));
    }
    m_queueManager.SetSettings(*orderSettings);
  } else {
    Log::Error("ORDER MANAGER IS NOT USING DEFAULT ORDER SETTINGS");
  }
  // Called last, so that the slots and the queue's settings are in place when the base class sets
  // itself up. It runs with other settings too, but then there are no slots of this class.
  AbstractOrdersManager::OnInitialize();
}

std::vector<GameplayOrderSlot*> OrdersManager2::ownSlots() const {
  std::vector<GameplayOrderSlot*> slots;
  for (const Ref<GenericOrderSlot>& slot : m_slots) slots.push_back(slot.get());
  return slots;
}

std::vector<GenericOrderSlot*> OrdersManager2::GetAvailableSlots() const {
  const int32_t limit = GetCurrentActiveOrderLimit();
  std::vector<GenericOrderSlot*> slots;
  // The limit counts positions, not free slots. With 5 slots, a limit of 3 and the first one
  // taken, the second and third are returned and the last two are not. A negative limit lets all
  // slots in.
  for (size_t i = 0; i < m_slots.size() && (limit < 0 || i < size_t(limit)); ++i) {
    if (m_slots[i]->IsAvailable()) slots.push_back(m_slots[i].get());
  }
  return slots;
}

std::set<OrderSlotDifficulty> OrdersManager2::GetExcludedDifficulties(const GameplayOrderSlot& slot) const {
  std::set<OrderSlotDifficulty> excluded;
  const auto* orderSettings = dynamic_cast<const DefaultOrderSettings*>(settings());
  if (!orderSettings) return excluded;
  for (const Ref<OrderGenerationSlot>& row : orderSettings->m_slots) {
    // The search goes on after a match, so rows that share an id add up their exclusions.
    if (!row || row->m_id != slot.id()) continue;
    for (const Ref<ExclusionDifficulty>& entry : row->m_excludeDifficulties) {
      if (entry) excluded.insert(entry->m_difficulty);
    }
  }
  return excluded;
}

// ---- What the orders want

GameplayMergePathDefinition* OrdersManager2::GetHardestEffortMergePathForOrder(const GameplayOrder& order) {
  // An order is represented by the merge path of its hardest item. Items without an effort record
  // are passed over, and of equally hard ones the first counts. The result is null when no item
  // has a record or the hardest one has no path.
  const auto& efforts = Injection::Need<ItemEffortModel>();
  const auto& paths = Injection::Need<GameMergeModel>();
  const ItemEffortRecord* hardest = nullptr;
  for (const GameEntityDefinition* item : order.GetCollectedGameEntityDefinitions()) {
    const ItemEffortRecord* record = efforts.TryGetEffortRecord(*item);
    if (record && (!hardest || record->effort() > hardest->effort())) hardest = record;
  }
  const MergePath* path = hardest ? paths.GetPath(*hardest->definition) : nullptr;
  return path ? path->definition.get() : nullptr;
}

std::optional<OrderSlotDifficulty> OrdersManager2::difficultyOf(const GameplayOrderSlot& slot) const {
  // The difficulty comes from the setting that the queue has for this slot. Without an entry it is
  // left open, and GetActiveMergePathsForDifficulty then goes by the slot's id.
  const OrderGenerationItem* item = m_queueManager.GetGenerationItemForSlotId(slot.id());
  return item ? std::optional(item->settings->m_difficulty) : std::nullopt;
}

OrdersQueueManager::MergePaths OrdersManager2::GetActiveMergePathsForDifficulty(
    OrderSlotDifficulty difficulty) const {
  // What orders that are written in content count as.
  static const std::map<std::string, OrderSlotDifficulty> bySlot{
      {"OrderSlot3", OrderSlotDifficulty::medium},
      {"OrderSlot4", OrderSlotDifficulty::hard},
      {"OrderSlot5", OrderSlotDifficulty::veryHard}};
  OrdersQueueManager::MergePaths paths;
  for (const Ref<GenericOrderSlot>& slot : m_slots) {
    if (!slot->hasOpenOrder()) continue;
    const auto found = bySlot.find(slot->id());
    // The table is just a substitute for a difficulty that the queue doesn't know. A written order
    // in OrderSlot4 counts as hard, but one made up there from a medium setting counts as medium.
    // Slots that aren't in the table count as easy.
    const auto usual = found == bySlot.end() ? OrderSlotDifficulty::easy : found->second;
    if (difficultyOf(*slot).value_or(usual) != difficulty) continue;
    // Two orders can add the same path twice, which does no harm to a solver that just checks
    // whether a path is in the list.
    if (auto* path = GetHardestEffortMergePathForOrder(*slot->order())) paths.push_back(path);
  }
  return paths;
}

// ---- Orders that were made up

void OrdersManager2::onCompleted(GameplayOrder& order) {
  // Written orders were never marked as active in the queue, so there is no setting of theirs to
  // complete. The path passed along may be null.
  if (dynamic_cast<const ProceduralGameplayOrder*>(&order)) {
    m_queueManager.SetSettingCompleted(order.orderSlot->id(), GetHardestEffortMergePathForOrder(order));
  }
}

AbstractOrdersManager::OrderOrigin OrdersManager2::originOf(const GameplayOrder& order) const {
  const OrderGenerationItem* item = m_queueManager.GetGenerationItemForSlotId(order.orderSlot->id());
  // Orders that weren't made from a setting are left to the base class.
  if (!item) return AbstractOrdersManager::originOf(order);
  return {item->settings->id(), item->rangeStr()};
}

std::optional<OrdersManager2::Orders2AnalyticsInfo> OrdersManager2::GetAnalyticsInfoForOrder(
    const GameplayOrder& order) const {
  // Looked up by the order's id and not by its slot, so the answer belongs to this very order even
  // if the slot has another one by now.
  const OrderGenerationItem* made = m_queueManager.GetGenerationItemForOrderId(order.orderId);
  // Timed orders count as procedural in the cast, so they need a test of their own to be left out.
  if (!made || !dynamic_cast<const ProceduralGameplayOrder*>(&order) ||
      dynamic_cast<const TimedProceduralGameplayOrder*>(&order)) {
    return {};
  }
  const auto nameOf = [](OrderEffortType type) {
    return std::string(enumName<OrderEffortType>(int32_t(type)));
  };
  Orders2AnalyticsInfo info{made->isSessionExtender ? "session_extender" : "default",
                            made->settings->id(),
                            made->rangeStr(),
                            nameOf(made->settings->m_type),
                            {}};
  // Fetched with Get and checked for null, unlike the Need used elsewhere: without these models
  // the info is still returned, just with no requirements.
  const auto* efforts = Injection::Get<ItemEffortModel>();
  const auto* paths = Injection::Get<GameMergeModel>();
  for (const GameEntityDefinition* item : order.GetCollectedGameEntityDefinitions()) {
    const ItemEffortRecord* record = efforts ? efforts->TryGetEffortRecord(*item) : nullptr;
    const MergePath* path = record && paths ? paths->GetPath(*item) : nullptr;
    // An item is left out of the requirements if it lacks an effort record or a merge path, since
    // the values below come from both.
    if (!path) continue;
    std::vector<EffortInfo> effort;
    for (const auto type : {OrderEffortType::Overall, OrderEffortType::Energy, OrderEffortType::Cooldown})
      effort.push_back({nameOf(type), record->GetEffortFromSetting(type)});
    // The path is reported by what follows the last hyphen of its id: "a-b-c" gives "c". An id
    // without a hyphen is kept whole, because npos + 1 wraps around to 0.
    info.requirements.push_back({item->id(),
                                 1,
                                 effort,
                                 m_manager->trackingId(),
                                 path->id().substr(path->id().rfind('-') + 1),
                                 path->GetLevelNumber(*item)});
  }
  return info;
}

void OrdersManager2::load(OrdersModel& model) {
  // Without saved generation data the queue stays as OnInitialize left it.
  if (!model.GetGenerationDto()) return;
  // Maps slot ids to the ids of the orders open in them, which tells the queue what is really on
  // the board. The orders must therefore be back in their slots before this runs.
  std::map<std::string, std::string> openOrders;
  for (const Ref<GenericOrderSlot>& slot : m_slots) {
    if (slot->hasOpenOrder()) openOrders[slot->id()] = slot->order()->orderId;
  }
  m_queueManager.Load(*model.GetGenerationDto(), openOrders);
}

}  // namespace mirrowen
