/*
 * Offers the call only after two conditions are met in turn: the board's order settings must name
 * call settings, and the feature must be active, after which the assets are requested. A call goes
 * through the orders' solver first, and only a success touches the shared call model, which holds
 * the number of uses and the last wanted path. The number of uses sets the price, so each paid
 * call changes the next one. GetNextCost also starts a new price cycle when one is due.
 */
#include "board/managers/CallACustomerManager.h"

#include "board/GameEvents.h"
#include "board/hud/CallACustomerPopup.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "services/AnalyticsEvents.h"
#include "state/DailyUtil.h"
#include "state/features/FeatureModel.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

const DeeplinkDefinition* CallACustomerManager::deeplinkDefinition() const {
  return m_settings ? m_settings->m_deeplink.value() : nullptr;
}

void CallACustomerManager::OnInitialize() {
  const BoardDefinition* board = m_manager->definition();
  // Order settings of another kind fail the cast and leave m_settings null, which keeps the whole
  // component off for this board.
  const auto* orders =
      board ? dynamic_cast<const LegacyOrderSettings*>(board->m_orderSettings.value()) : nullptr;
  m_settings = orders ? orders->m_callACustomer.value() : nullptr;
  GameFeature* feature = m_settings ? FeatureModel::GetFeature(GameFeature::CallACustomer_Feature) : nullptr;
  if (!feature) return;
  if (feature->IsActive()) return StartupManager();
  // The event is raised for both directions, so switching off is ignored. The first switch to
  // active ends the listening, which keeps StartupManager from running again.
  feature->onActiveChanged.add(*this, [this](GameFeature& changed) {
    if (!changed.IsActive()) return;
    stopListening();
    StartupManager();
  });
}

void CallACustomerManager::OnDestroy() {
  stopListening();
  m_isOn = false;
}

void CallACustomerManager::StartupManager() {
  m_isOn = true;
  RequireAssets(*m_settings);
}

// m_isOn has to be tested first: it becomes true only after settings were found, so m_settings is
// not dereferenced on a board without them.
bool CallACustomerManager::IsActive() const { return m_isOn && !IsPendingAssetDownload(*m_settings); }

std::vector<TutorialDefinition*> CallACustomerManager::GetTutorials() const {
  return IsActive() ? ExtractValues(m_settings->m_tutorials) : std::vector<TutorialDefinition*>();
}

// Gives an amount object even without settings; its fields then stay as they were constructed.
Ref<CurrencyAmount> CallACustomerManager::costAfter(int32_t calls) const {
  const auto cost = make<CurrencyAmount>();
  if (m_settings && m_settings->m_baseCost) cost->m_currency = m_settings->m_baseCost->m_currency;
  if (m_settings) cost->m_amount = m_settings->GetCostAmount(calls);
  return cost;
}

// Not const because a new cycle of the reset schedule is noticed here. The reset must come before
// the count is read, or the first price of the new cycle would still follow the old uses.
Ref<CurrencyAmount> CallACustomerManager::GetNextCost() {
  CallACustomerModel& calls = m_model->callACustomer();
  const int32_t today =
      m_settings ? DailyUtil::CalculateCyclesForPrices(m_settings->m_resetSchedule.value()) : 0;
  if (DailyUtil::HasBegunSince(calls.cyclesSinceOriginForLastReset(), today)) calls.ResetCost(today);
  return costAfter(calls.usesSinceLastReset());
}

// False when inactive, without orders, or when the solver makes no order; in these cases neither
// the count nor the last path changes.
bool CallACustomerManager::CreateCallACustomerOrder(bool isFree) {
  AbstractOrdersManager* orders = IsActive() ? m_manager->orders() : nullptr;
  if (!orders || !orders->solver().CreateCallACustomerOrder()) return false;
  GameplayOrder* order = orders->callACustomerSlot()->order();
  CallACustomerModel& calls = m_model->callACustomer();
  const auto& paths = Injection::Need<GameMergeModel>();
  const auto& items = order->GetOrderItems();
  const GameEntityDefinition* wanted = items.empty() ? nullptr : items.front()->gameEntityDefinition.get();
  // An order without items, or an item without a path, leaves the path of the earlier call in
  // place.
  const MergePath* path = wanted ? paths.GetPath(*wanted) : nullptr;
  if (path) calls.SetLastUsedMergePath(CmsId(*path->definition));
  // The price must be taken before the use is counted. With 2 uses so far, a paid call costs
  // costAfter(2), and the event below reports 3 uses; a free call reports price 0 and still 2
  // uses.
  const int32_t price = isFree ? 0 : costAfter(calls.usesSinceLastReset())->m_amount;
  if (!isFree) calls.IncrementUses();

  GameplayScreenController* screen =
      m_manager->assetManager() ? m_manager->assetManager()->gameplayScreenController() : nullptr;
  if (screen && screen->goalsController()) screen->goalsController()->ScrollToValue(1);
  track(CallACustomerEvent{order->orderId, calls.usesSinceLastReset(), price});
  return true;
}

bool CallACustomerManager::HasActiveCallACustomerOrder() const {
  const AbstractOrdersManager* orders = IsActive() ? m_manager->orders() : nullptr;
  const CallACustomerOrderSlot* slot = orders ? orders->callACustomerSlot() : nullptr;
  return slot && slot->hasOpenOrder();
}

void CallACustomerManager::ShowCallACustomerPopup() {
  // A board that is no longer open shows no popup, as no new call should start there.
  if (!m_settings || (m_manager && !m_manager->isOpen())) return;
  Injection::Need<MoravelUIPopupController>().ShowPopup<CallACustomerPopup>(
      assetGuid(m_settings->m_callACustomerPopup), [manager = Weak(this)](CallACustomerPopup& popup) {
        if (manager) popup.SetupPopup(*manager);
      });
}

MergePath* CallACustomerManager::GetLastUsedMergePath() const {
  const auto& paths = Injection::Need<GameMergeModel>();
  return m_model ? paths.GetMergePathById(m_model->callACustomer().lastUsedMergePath().m_Id) : nullptr;
}

}  // namespace mirrowen
