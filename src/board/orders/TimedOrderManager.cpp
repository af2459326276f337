/*
 * Runs the single slot for customers who leave when their time is up, and walks it through a
 * schedule of slot definitions. OnEvaluate drives it: while an order is open it only checks the
 * clock; otherwise it ends pauses that are over, moves on in the schedule and tries to bring the
 * next customer. TimeoutOrder and OnCompleteOrder end a visit and withdraw its store offers. The
 * place in the schedule is in m_timedOrdersProgress, which OnLoadModel restores and
 * OnRegisterChange saves; refreshSlot makes m_timedOrderSlot follow it and has to run before a
 * customer is brought.
 */
#include "board/orders/TimedOrderManager.h"

#include <algorithm>
#include <limits>

#include "board/GameEvents.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/GeneratorMergePathOrderSolver.h"
#include "board/orders/OrderEvents.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "services/Analytics.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"

namespace mirrowen {

static DateTime now() { return Injection::Need<TimersManager>().GetServerPreferredNow(); }

// ---- Schedules

const std::vector<Ref<TimedProceduralOrderScheduleMappingItem>>& TimedOrderManager::schedules() const {
  // Static, because the function returns a reference and needs an empty list that outlives the
  // call.
  static const std::vector<Ref<Schedule>> none;
  AbstractOrderSettings* settings = m_parent.settings();
  if (const auto* standard = dynamic_cast<DefaultOrderSettings*>(settings))
    return standard->m_timedSlotSchedules;
  if (const auto* legacy = dynamic_cast<LegacyOrderSettings*>(settings)) return legacy->m_timedSlotSchedules;
  return none;
}

// Looked up by id each time, so the result follows m_timedOrdersProgress. It is null when the id
// isn't among the board's current schedules.
TimedProceduralOrderScheduleMappingItem* TimedOrderManager::currentTimedOrderSchedule() const {
  for (const Ref<Schedule>& schedule : schedules()) {
    if (schedule && schedule->m_scheduleId == m_timedOrdersProgress.m_scheduleId) return schedule.get();
  }
  return nullptr;
}

// Takes the first schedule from `first` on that has iterations and slots and that the player
// hasn't completed. If there is none, or TimedCustomers_Continue is off, m_timedOrdersProgress
// keeps its old content, so callers can't count on a new schedule.
void TimedOrderManager::startSchedule(size_t first) {
  if (!FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Continue)) return;
  const auto& player = Injection::Need<PlayerModel>();
  for (size_t i = first; i < schedules().size(); ++i) {
    const Ref<Schedule>& schedule = schedules()[i];
    if (!schedule || schedule->m_scheduleIterations == 0 || schedule->m_timedSlotDefinitions.empty() ||
        player.timedCustomerSchedulesModel.HasScheduleBeenCompleted(schedule->m_scheduleId)) {
      continue;
    }
    // Starts from a blank record, so that the index and round count of the previous schedule don't
    // carry over.
    m_timedOrdersProgress = {};
    m_timedOrdersProgress.m_scheduleId = schedule->m_scheduleId;
    return;
  }
}

// Records the current schedule as completed, then searches only behind it: when the third of five
// ends, the search begins at the fourth. The current one has to be found before startSchedule
// replaces the id it is looked up by.
void TimedOrderManager::startNextSchedule() {
  if (!FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Continue)) return;
  m_scheduleCooldown.reset();
  m_timedOrdersProgress.m_scheduleCooldown.reset();
  Injection::Need<PlayerModel>().timedCustomerSchedulesModel.AddCompletedScheduleId(
      m_timedOrdersProgress.m_scheduleId);
  const auto current = std::ranges::find(schedules(), currentTimedOrderSchedule(), &Ref<Schedule>::get);
  startSchedule(size_t(current - schedules().begin()) + 1);
}

// With 3 definitions and 2 iterations, index goes 0, 1, 2, back to 0 with rounds at 1, then 1, 2
// and 3 with rounds at 2. There the schedule is over, and either its cooldown starts or the next
// schedule does. During that cooldown the place doesn't change.
void TimedOrderManager::moveOn(DateTime now) {
  const Schedule* schedule = currentTimedOrderSchedule();
  if (!schedule || m_scheduleCooldown ||
      !FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Continue)) {
    return;
  }
  // Both refer into m_timedOrdersProgress, which startNextSchedule may replace as a whole, so
  // their values mean something else after that call.
  int32_t &index = m_timedOrdersProgress.m_definitionIndex, &rounds = m_timedOrdersProgress.m_iterationCount;
  const auto count = int32_t(schedule->m_timedSlotDefinitions.size());
  index = std::min(index + 1, count);
  if (index == count) {
    ++rounds;
    if (schedule->m_scheduleIterations == Schedule::endless || rounds < schedule->m_scheduleIterations) {
      index = 0;
    } else if (schedule->m_scheduleCooldown) {
      m_scheduleCooldown =
          make<GameplayOrderCooldown>(schedule->m_scheduleId, schedule->m_scheduleCooldown.get());
      m_scheduleCooldown->Start(now);
      m_timedOrdersProgress.m_scheduleCooldown = m_scheduleCooldown->ToDto();
    } else {
      startNextSchedule();
    }
  }
  refreshSlot();
}

bool TimedOrderManager::isLegacy() const {
  return dynamic_cast<const LegacyOrderSettings*>(m_parent.settings()) != nullptr;
}

// ---- The slot

void TimedOrderManager::refreshSlot() {
  const Schedule* schedule = currentTimedOrderSchedule();
  if (!schedule || schedule->m_timedSlotDefinitions.empty()) return;
  const auto last = int32_t(schedule->m_timedSlotDefinitions.size()) - 1;
  // After the last round the index equals the number of definitions; the clamp then keeps the last
  // definition.
  const Ref<TimedProceduralSlotMappingItem>& entry =
      schedule->m_timedSlotDefinitions[size_t(std::clamp(m_timedOrdersProgress.m_definitionIndex, 0, last))];
  CustomerTimedProceduralOrderSlotDefinition* definition = entry ? entry->m_slotDefinition.value() : nullptr;
  // An unchanged definition keeps the slot object, and with it its cooldown. OnEvaluate calls this
  // again and again, and a new slot each time would lose a running cooldown.
  if (!definition || (m_timedOrderSlot && m_timedOrderSlot->timedDefinition == definition)) return;
  m_timedOrderSlot = make<GameplayTimedProceduralOrderSlot>(definition->id(), *definition);
  m_timedOrderSlot->cooldown = make<GameplayOrderCooldown>(definition->id(), definition->m_cooldown.get());
  // GetRewardModifiers reads the slot's definition, so its result can change with the new slot.
  m_parent.onModifiersChanged.raise();
}

std::vector<GameplayOrderSlot*> TimedOrderManager::GetSlots() const {
  return m_timedOrderSlot ? std::vector<GameplayOrderSlot*>{m_timedOrderSlot.get()}
                          : std::vector<GameplayOrderSlot*>();
}

// Depends on the slot's definition alone, so the modifiers are returned whether or not a customer
// is there.
std::vector<RewardModifierDefinition*> TimedOrderManager::GetRewardModifiers() const {
  const CustomerTimedProceduralOrderSlotDefinition* definition =
      m_timedOrderSlot ? m_timedOrderSlot->timedDefinition.get() : nullptr;
  return definition ? ExtractValues(definition->m_rewardModifiers) : std::vector<RewardModifierDefinition*>();
}

void TimedOrderManager::OnLoadModel(OrdersModel& model) {
  // Copied before the feature check, so that with the feature off OnRegisterChange still writes
  // back the saved progress and not a blank one.
  m_timedOrdersProgress = *model.timedOrderScheduleProgress();
  if (!FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Feature)) return;
  const Schedule* schedule = currentTimedOrderSchedule();
  if (!schedule) {
    // An index at or past the end means that the schedule was run through, or has fewer
    // definitions than the saved index needs. It then counts as completed and the search goes on
    // behind it.
    startSchedule(0);
  } else if (m_timedOrdersProgress.m_definitionIndex >= int32_t(schedule->m_timedSlotDefinitions.size())) {
    startNextSchedule();
  }
  refreshSlot();
}

void TimedOrderManager::OnRegisterChange(OrdersModel& model, std::vector<Ref<GameplayOrderDto>>&) {
  model.setTimedOrderScheduleProgress(make<TimedOrdersProgressDto>(m_timedOrdersProgress));
}

// ---- Customers come and go

// Of the boards with the newer settings only the market has them. On the others nobody comes during the pause
// after a schedule.
bool TimedOrderManager::canComeHere() const {
  const AbstractOrderSettings* settings = m_parent.settings();
  if (!settings || !settings->m_enableProceduralOrders) return false;
  if (isLegacy()) {
    return !m_scheduleCooldown && FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Continue);
  }
  return m_parent.boardManager()->boardId() == BoardId::Default;
}

void TimedOrderManager::OnEvaluate() {
  const DateTime time = now();
  // An open order blocks the rest, since refreshSlot could otherwise put a new slot in place of
  // the one that holds it.
  if (m_timedOrderSlot && m_timedOrderSlot->hasOpenOrder()) {
    auto* order = dynamic_cast<TimedProceduralGameplayOrder*>(m_timedOrderSlot->order());
    if (order) watch(*order, time);
    return;
  }
  if (!FeatureModel::IsFeatureActive(GameFeature::TimedCustomers_Feature)) return;
  if (!currentTimedOrderSchedule()) startSchedule(0);
  // Has to come before refreshSlot, which would otherwise still go by the schedule whose pause has
  // just ended.
  if (m_scheduleCooldown && m_scheduleCooldown->isOver(time)) startNextSchedule();
  refreshSlot();
  if (!m_timedOrderSlot) return;
  // The schedule moves on only when the pause after a customer is over, so that pause is the one
  // set in the definition he came from. RegisterChange follows because the place in the schedule
  // has changed.
  if (m_timedOrderSlot->isCoolingDown()) {
    if (!m_timedOrderSlot->cooldown->isOver(time)) return;
    m_timedOrderSlot->cooldown->Stop();
    moveOn(time);
    m_parent.RegisterChange();
  }
  bringCustomer(time);
}

void TimedOrderManager::bringCustomer(DateTime now) {
  // Worked out anew on each call, before IsAvailable is asked, so a change in the schedule's
  // conditions counts from the next evaluation.
  m_timedOrderSlot->isEnabled = DataConditionalResolver::Instance().Resolve(
      currentTimedOrderSchedule()->m_conditions, ResolveLogic::All);
  const CustomerTimedProceduralOrderSlotDefinition& definition = *m_timedOrderSlot->timedDefinition;
  // A return from here on leaves the slot without an order, so the next OnEvaluate tries again.
  if (!canComeHere() || !m_timedOrderSlot->IsAvailable()) return;
  if (IsMissingAssets(definition)) Log::Message("Timed Customer required feature package download.");
  if (!RequireAssets(definition)) return;
  GeneratorMergePathOrderSolver solver(*m_parent.boardManager());
  const auto items = solver.FindProceduralOrder(definition);
  // On the market two customers are enough for one thing: he thinks again.
  const auto isWantedEnough = [this](const GameEntityDefinition* item) {
    return m_parent.GetAllOrdersForItem(*item).size() >= 2;
  };
  if (items.empty() || (!isLegacy() && std::ranges::any_of(items, isWantedEnough))) return;
  Log::Message(solver.trace());
  const auto order = make<TimedProceduralGameplayOrder>(items, now, definition.m_orderDuration);
  order->sortIndex = std::numeric_limits<int32_t>::max();
  // Offers wait until the order is accepted, because it is the end of that order that withdraws
  // them.
  if (m_parent.AddActiveOrder(order, *m_timedOrderSlot)) presentOffers(false);
}

// Covers a customer who is already there when the store becomes ready. For one who comes later,
// bringCustomer presents the offers.
void TimedOrderManager::OnStoreInitialised() {
  if (m_timedOrderSlot && m_timedOrderSlot->hasOpenOrder()) presentOffers(true);
}

// True only for a plain presentation rule with a scripted activation. Other types of rules, and
// rules without an activation, give false because a cast yields null.
static bool isOnlySwitchedOnByCode(const AbstractStorePresentationRuleDefinition& rule) {
  const auto* plain = dynamic_cast<const StorePresentationRuleDefinition*>(&rule);
  return plain && dynamic_cast<const ScriptedActivationControlDefinition*>(plain->m_activation.get());
}

// What the store has for this customer's time. What is on sale anyway stays there when he goes.
void TimedOrderManager::presentOffers(bool wasHere) {
  auto* bank = Injection::Get<IBank>();
  if (!bank || !FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature)) return;
  for (const auto& reference : m_timedOrderSlot->timedDefinition->m_storePresentationRules) {
    const AbstractStorePresentationRuleDefinition* rule = reference.value();
    if (!rule) continue;
    // Each rule is activated either way, but the result counts only for a customer who has just
    // come. What goes into m_ownOffers is what withdrawOffers switches off again.
    const bool isNew = bank->ActivatePresentationRule(*rule);
    // Who was here before the last start has switched on his then. The store can't tell: it isn't loaded yet.
    if (wasHere ? isOnlySwitchedOnByCode(*rule) : isNew) m_ownOffers.emplace_back(rule);
  }
}

// His board may end while he is there. Where only the game is built anew he stays, and his offers with him.
void TimedOrderManager::OnDestroy() {
  const GameplayBoardList& boards = Injection::Need<GameplayModel>().boards();
  if (!boards.GetBoard(m_parent.boardManager()->boardId())) withdrawOffers();
}

void TimedOrderManager::withdrawOffers() {
  auto* bank = Injection::Get<IBank>();
  // The list is emptied before it is gone through, so a second call finds nothing to withdraw.
  // Without a store the entries are dropped as well.
  for (const auto& rule : std::exchange(m_ownOffers, {})) {
    if (bank && rule) bank->DeactivatePresentationRule(*rule);
  }
}

// With 30 minutes for the order and a threshold of 5, left is 4 minutes after 26, which marks the
// order once; after 30 it is 0 and the time-out is reported. During a lesson the report waits for
// the first check after it. The slot isn't touched here: TimeoutOrder clears it.
void TimedOrderManager::watch(TimedProceduralGameplayOrder& order, DateTime now) {
  const TimeSpan left = order.startTime + order.orderDuration - now;
  if (!order.lowOnTime() && left < m_timedOrderSlot->timedDefinition->m_lowOnTimeThreshold) {
    order.SetLowOnTime();
  }
  if (left <= TimeSpan() && !isLessonOn()) tellMeta(OrderTimedOutEvent(m_parent, order));
}

void TimedOrderManager::TimeoutOrder(GameplayOrder& timedOut) {
  const AnalyticsEventGroupScope together;
  // Holds the order past setOrder(nullptr), since SetTimedOut is still called on it afterwards.
  const Ref<TimedProceduralGameplayOrder> order(dynamic_cast<TimedProceduralGameplayOrder*>(&timedOut));
  if (!order || !m_timedOrderSlot || m_timedOrderSlot->order() != order.get() || order->isCompleted()) {
    Log::Error("Unable to timeout order as it's not in the active orders list");
    return;
  }
  // Counts from the moment the time ran out, not from now. If that was 2 hours ago while nobody
  // played, and the cooldown is 1 hour, the pause is already over at the next evaluation.
  m_timedOrderSlot->cooldown->Start(order->startTime + order->orderDuration);
  m_timedOrderSlot->setOrder(nullptr);
  order->SetTimedOut();
  withdrawOffers();
  tellMeta(ActiveOrdersChangedEvent(m_parent));
  m_parent.RegisterChange();
}

void TimedOrderManager::OnCompleteOrder(GameplayOrder& order) {
  // The completion of an order from another slot must not end this customer's offers or start his
  // cooldown.
  if (!m_timedOrderSlot || order.orderSlot != m_timedOrderSlot.get()) return;
  withdrawOffers();
  // Older boards count their orders themselves, and pause after some of them.
  if (!isLegacy()) m_timedOrderSlot->cooldown->Start(now());
}

// ---- For testers

void TimedOrderManager::ResetTimedCustomerSlotCooldown() {
  // Stopping the cooldown here bypasses moveOn, which OnEvaluate calls when a cooldown runs out,
  // so the place in the schedule stays the same.
  if (m_timedOrderSlot) m_timedOrderSlot->cooldown->Stop();
  m_parent.RegisterChange();
}

void TimedOrderManager::CancelTimedCustomerScheduleCooldown() {
  // Ends the pause as if it had run out: the schedule counts as completed and the search goes on
  // behind it. The slot follows at the next refreshSlot.
  if (m_scheduleCooldown) startNextSchedule();
  m_parent.RegisterChange();
}

void TimedOrderManager::ResetTimedCustomerSchedules() {
  // Has to come first, as startSchedule skips completed schedules and would otherwise not go back
  // to the beginning.
  Injection::Need<PlayerModel>().timedCustomerSchedulesModel.ResetCompletedSchedules();
  // A pause left running would make OnEvaluate call startNextSchedule at its end and so leave the
  // schedule that is started below.
  m_scheduleCooldown.reset();
  startSchedule(0);
  if (isLegacy()) {
    for (const GameplayOrderSlot* slot : m_parent.GetAllSlots()) {
      if (slot->cooldown) slot->cooldown->Stop();
    }
  }
  // Also registers the change, which covers the new progress.
  ResetTimedCustomerSlotCooldown();
}

}  // namespace mirrowen
