/*
 * Starts the store once its feature is active and from then on passes updates, ticks and newly
 * activated products to it. Products with a popup are queued by OnProductActivated; on ticks
 * requestTurn asks for a quiet moment, and useTurn shows what fits that moment and leaves the rest
 * queued. The first turn is the morning turn, which may invoke the welcome trigger before any
 * popup. Update does nothing until start() has run.
 */
#include "store/framework/StoreManagerTask.h"

#include "content/data/store/StoreProductFeatures.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "meta/MetaPriorityManager.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "store/StorePlacementId.h"
#include "store/bank/IAPService.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/screens/GreatDealsPopup.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// The store may be switched on while the game is played.
void StoreManagerTask::Enter() {
  GameFeature* shop = FeatureModel::GetFeature(GameFeature::Monetisation_Feature);
  if (!shop) return;
  // The listener is added before IsActive is read. Both may lead to start(), which ignores a
  // second call while it is running.
  shop->onActiveChanged.add(*this, [this](GameFeature& feature) {
    if (feature.IsActive()) start();
  });
  if (shop->IsActive()) start();
}

void StoreManagerTask::start() {
  if (std::exchange(m_isRunning, true)) return;
  auto& store = Injection::Need<StoreManager>();
  if (store.Load()) store.StartupEvaluation();
  // Added after loading and the startup evaluation, so products that those two activate queue no
  // popup.
  store.Products.onProductActivated.add(
      *this, [this](AbstractStoreProduct& product) { OnProductActivated(product); });
  Injection::Need<TimersManager>().onTick.add(*this, [this] { requestTurn(); });
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::All, [&store] { store.EvaluateConditionItems(); });
}

void StoreManagerTask::Exit() {
  m_isRunning = false;
  Injection::Need<ConditionUpdater>().RemoveConditionUpdater(*this);
}

void StoreManagerTask::Update() {
  if (!m_isRunning) return;
  auto& store = Injection::Need<StoreManager>();
  // Saving goes first, so whatever the pending rules change comes too late for this pass.
  store.SavePendingChanges();
  store.PresentationRules.ActivatePendingRules();
}

void StoreManagerTask::OnProductActivated(AbstractStoreProduct& product) {
  const auto* popup = product.GetFeatureDefinition<PopupStoreProductFeatureDefinition>();
  if (popup && popup->m_showOnProductBecomingAvailable) {
    m_productsToShow.push_back({&product, popup->m_showOnlyInMeta});
  }
}

// Popups that belong to the town wait until the board is closed.
void StoreManagerTask::requestTurn() {
  auto* priorities = Injection::Get<MetaPriorityManager>();
  if (!priorities) return;
  const bool hasPopup = !m_productsToShow.empty();
  // The morning turn is asked for even with an empty queue, because it has the welcome trigger to
  // invoke.
  if (!m_isMorning && !hasPopup) return;
  // Nothing is offered that nobody could buy.
  const auto* platform = Injection::Get<IIAPService>();
  if (!m_isMorning && platform && !platform->IsInitialized()) return;
  // One popup that may show on the board is enough to accept a moment there; useTurn then holds
  // back the others.
  const bool mayBeOnBoard = !m_isMorning && std::ranges::any_of(m_productsToShow, [](const auto& popup) {
    return !popup.onlyInMeta;
  });
  priorities->WhenQuiet(
      *this, 0, mayBeOnBoard ? MetaIdleFlags::Idle | MetaIdleFlags::Core : MetaIdleFlags::Idle, [this] {
        useTurn();
      });
}

void StoreManagerTask::useTurn() {
  StoreManager& store = Injection::Need<StoreManager>();
  PopupControllerScope scope;
  scope.ShowFirstItemOnTop = true;
  if (std::exchange(m_isMorning, false)) {
    // Where the player has heard enough, the morning's present comes with the next visit.
    if (!Injection::Need<MetaPriorityManager>().MayTell(2)) return;
    auto* morning = store.Placements.GetPlacement(StorePlacementId::Trigger_Welcome_Morning);
    const auto* cycle = morning ? morning->RefreshCycle() : nullptr;
    // Refreshed at 06:00 and last seen at 20:00 the day before, it is invoked; seen at 07:00, it
    // is not.
    if (cycle && cycle->LastCycleRefreshDate() > morning->DateSeen()) {
      store.Placements.InvokeTriggerPlacement(morning->id(), nullptr);
    }
  }
  const bool isOnBoard =
      hasAny(Injection::Need<MetaPriorityManager>().GetMetaIdleFlags(), MetaIdleFlags::Core);
  std::vector<WaitingPopup> now;
  // The queue is emptied into a list of its own before anything is shown, so a product activated
  // meanwhile can join the queue without disturbing the loop. Entries whose product is gone are
  // dropped.
  std::erase_if(m_productsToShow, [&](const WaitingPopup& popup) {
    if (popup.product && !(popup.onlyInMeta && isOnBoard)) now.push_back(popup);
    return !popup.product || !(popup.onlyInMeta && isOnBoard);
  });
  const auto priority = [](const WaitingPopup& popup) {
    const auto* feature = popup.product->GetFeatureDefinition<SortPriorityFeatureProductDefinition>();
    return feature ? feature->m_priority : 0;
  };
  // Stable, so equals keep the order of activation: priorities 0, 5, 5 show as 5, 5, 0.
  std::ranges::stable_sort(now, std::ranges::greater(), priority);
  // GetFeature is used without a null check, relying on OnProductActivated to queue only products
  // with a popup definition.
  for (const WaitingPopup& popup : now) popup.product->GetFeature<ProductFeaturePopup>()->ShowPopup();
  if (!isOnBoard && GreatDealsPopup::ShouldShow(scope)) GreatDealsPopup::ShowPopup();
}

}  // namespace mirrowen
