/*
 * Carries what the store and the bank do over to the screen: one task resumes pending purchases,
 * one redraws the sale entrypoints after a change, and one answers the bank's events with popups.
 * The progress popup of a purchase is taken down by failure, deferral or success before the popup
 * for that outcome is asked for. A success isn't over until onPurchaseSuccessEnded is raised,
 * which, depending on the product, waits for the rewards to play or for the success popup to
 * close.
 */
#include "store/screens/BankTasks.h"

#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductFeatures.h"
#include "content/data/store/StoreSettings.h"
#include "engine/EnumNames.h"
#include "engine/Hash.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "meta/map/MetaItemPreviewDisplayPopup.h"
#include "meta/map/PrizePreview.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/gameplay/BoardId.h"
#include "state/DailyUtil.h"
#include "store/bank/BankController.h"
#include "store/framework/StoreManager.h"
#include "store/screens/BankSections.h"
#include "store/screens/GreatDealsPopup.h"
#include "store/screens/MetaHudSaleEntrypoint.h"
#include "store/screens/ProductDisplay.h"
#include "store/screens/ProductPopup.h"
#include "store/screens/PurchaseSuccessPopup.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

void BankResumePendingPurchasesTask::Update() {
  auto& bank = Injection::Need<BankController>();
  if (!bank.HasPendingPurchase()) return;
  // One purchase is completed per quiet moment. Without a valid server time nothing is done here
  // and the purchase stays pending, so a later Update asks again.
  Injection::Need<MetaPriorityManager>().WhenQuiet(*this, 0, MetaIdleFlags::Idle, [&bank] {
    // What is bought starts clocks.
    if (DailyUtil::HasValidServerTime()) bank.CompleteNextPendingPurchase();
  });
}

void SaleEntrypointsTask::Enter() {
  Injection::Need<StoreManager>().onChange.add(*this, [this] { m_hasChanged = true; });
}

void SaleEntrypointsTask::Update() {
  // The flag is taken down before the entrypoints are shown, and several changes between two
  // updates lead to one redraw.
  if (!std::exchange(m_hasChanged, false)) return;
  MetaHudSaleEntrypoint::ShowAll();
  MetaHudDailyOffersEntrypoint::ShowOrRemove();
}

static const StoreBankPopupSettings& popupSettings() { return *CMS::monetisation()->m_bankSettings; }

template <class Popup, class F>
static void show(const Guid& popup, F setUp) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<Popup>(
      popup, std::move(setUp), &DefaultLayers::Settings);
}

// The tip jar has nothing to show in a picture of a product.
static void showProduct(const Guid& popup, const PurchaseAttemptData& attempt) {
  // The attempt is captured by value, so the set-up doesn't depend on how long the event's
  // argument lives. The order number is handed over only for a resumed purchase.
  show<ProductPopup>(popup, [attempt](ProductPopup& shown) {
    const bool isJar = dynamic_cast<const RewardItemTipJar*>(attempt.Product->GetFirstReward());
    if (shown.m_productDisplay) shown.m_productDisplay->object().setActive(!isJar);
    shown.SetProduct(*attempt.Product);
    PurchaseInfoDisplay::Show(shown, attempt.IsResumed ? attempt.OrderId : "");
  });
}

// It was paid for, or may have been, and can't be given now.
static void showInterrupted() {
  show<PopupBase>(assetGuid(popupSettings().m_interruptedPurchasePopup), std::function<void(PopupBase&)>());
}

static bool isBundle(const StoreProduct& product) {
  // A season pass counts as a bundle even when it is the single reward. This choice serves
  // deferred purchases; successPopupOf counts the rewards itself and doesn't ask here.
  return product.GetRewards().size() > 1 ||
         dynamic_cast<const RewardItemSeasonPremiumPass*>(product.GetFirstReward());
}

// Whatever has shelves: what is to be paid later can't be bought there again.
static void closeShops() {
  for (const Ref<PopupInstance>& popup : Injection::Need<MoravelUIPopupController>().GetActivePopups()) {
    PopupBase* shown = popup->instance();
    if (shown && shown->object().findBelow<BankSections>()) shown->Close();
  }
}

void BankUIShowPurchaseResultsTask::endProgress() {
  // The member is emptied before Cancel, so a call that comes back here meanwhile finds nothing to
  // do. With no progress shown it does nothing, which lets each outcome call it without asking.
  if (const auto progress = std::exchange(m_progress, nullptr)) progress->Cancel();
}

void BankUIShowPurchaseResultsTask::Enter() {
  auto& bank = Injection::Need<BankController>();
  bank.onPurchaseInProgress.add(*this, [this](const PurchaseAttemptData&) {
    // If a popup from an earlier purchase is still up, it has to go first: its handle is about to
    // be overwritten, and nothing here could cancel it afterwards.
    endProgress();
    m_progress =
        make<ShowPopupQueueItem<PopupBase>>(assetGuid(popupSettings().m_purchaseInProgressPopupTemplate),
                                            std::function<void(PopupBase&)>(),
                                            AutoUnloadRule::UnloadOnClose,
                                            &DefaultLayers::Settings);
    m_progress->Start();
  });
  bank.onPurchaseInterrupted.add(*this, [](const PurchaseAttemptData&) { showInterrupted(); });
  bank.onPurchaseFailedNotEnoughGems.add(*this, [](const PurchaseAttemptData& attempt, int32_t missing) {
    // The event has to be about a product with a currency cost, as the cost is read without a
    // test.
    const CurrencyAmount& cost = *attempt.Product->Cost<CurrencyCostDefinition>()->m_cost;
    // Whoever sells for something else says so beside the product.
    if (cost.m_currency != CurrencyId::Gems) return;
    const auto* wanted = dynamic_cast<const RewardItemGameEntity*>(attempt.Product->GetFirstReward());
    const bool isItem = wanted && !wanted->m_items.empty() && wanted->m_items[0];
    NotEnoughGemsPopup::ShowPopup(missing,
                                  cost.m_amount,
                                  NotEnoughGemsContext::BoardItem,
                                  &DefaultLayers::Settings,
                                  nullptr,
                                  isItem ? wanted->m_items[0]->GetGameEntityDefinition() : nullptr);
  });
  bank.onPurchaseFailed.add(*this, [this](const PurchaseAttemptData& attempt, PurchaseFailureReason reason) {
    Log::Message("Bank::BankUIShowPurchaseResultsTask:ShowPurchaseFailed:" + attempt.Product->id() + " | " +
                 std::string(enumName<PurchaseFailureReason>(int32_t(reason))));
    endProgress();
    // With the first two reasons an earlier purchase may still count, so the player isn't told
    // that it failed. A reason without a case of its own gets the general popup with the product.
    switch (reason) {
      case PurchaseFailureReason::ExistingPurchasePending:
      case PurchaseFailureReason::DuplicateTransaction:
        return showInterrupted();
      case PurchaseFailureReason::UserCancelled:
        return showProduct(guidOfPath("templates/PurchaseCancelledPopup"), attempt);
      default:
        Log::MessageRelease("Bank::PurchaseFailedPopup:Initialise: " + attempt.Product->id() +
                            ", purchase: " + attempt.PurchaseId);
        showProduct(assetGuid(popupSettings().m_purchaseFailedPopupTemplate), attempt);
    }
  });
  bank.onDeferredPurchase.add(*this, [this](const PurchaseAttemptData& attempt) {
    endProgress();
    closeShops();
    showProduct(assetGuid(isBundle(*attempt.Product) ? popupSettings().m_deferredBundlePurchasePopup
                                                     : popupSettings().m_deferredPurchasePopup),
                attempt);
  });
  bank.onPurchaseSuccess.add(
      *this, [this](const PurchaseAttemptData& attempt, const Ref<MergerRewardUISequenceQueue>& queue) {
        endProgress();
        OnPurchaseSuccess(attempt, queue);
      });
}

void BankUIShowPurchaseResultsTask::Exit() {
  endProgress();
  m_town.reset();
}

static Ref<VeskAssetReferenceWrapper> successPopupOf(const StoreProduct& product) {
  // The order of the cases decides: a custom popup comes first, then free or ad, then currency,
  // and the number of rewards matters only for what is left. A product with three rewards sold for
  // currency still gets one of the two item popups, while one with two rewards and none of these
  // costs gets the bundle popup.
  const auto* custom = product.GetFeatureDefinition<CustomPopupStorePurchaseSuccessFeatureDefinition>();
  if (custom) return Ref(custom->m_popup.AssetWrapper());
  const StoreBankPopupSettings& popups = popupSettings();
  if (product.Cost<FreeCostDefinition>() || product.Cost<AdCostDefinition>()) {
    return popups.m_purchaseFreeItemSuccessPopupTemplate;
  }
  if (product.Cost<CurrencyCostDefinition>()) {
    // Things for the board of an event.
    const auto* thing = dynamic_cast<const RewardItemGameEntity*>(product.GetFirstReward());
    const bool isForEvent = thing && !thing->BoardId().empty() && thing->BoardId() != BoardId::Default;
    return isForEvent ? popups.m_purchaseToyshopItemSuccessPopupTemplate
                      : popups.m_purchaseBoardItemSuccessPopupTemplate;
  }
  return product.GetRewards().size() < 2 ? popups.m_purchaseSuccessPopupTemplate
                                         : popups.m_purchaseBundleSuccessPopupTemplate;
}

// What was bought for the town is looked at there. Who has bought it there has just seen it.
void BankUIShowPurchaseResultsTask::showInTown(const StoreProduct& product) {
  const ShopItemDefinitionUpgradeOption* decoration = townPrizeAmong(product.GetRewards());
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  if (!decoration || popups.GetPopupOfType<MetaItemPreviewDisplayPopup>()) return;
  // The preview is kept in a member so that it outlives this call; Exit or the next preview lets
  // go of it.
  m_town = make<PrizePreview>();
  m_town->show(PrizePreview::dataOfGiven(*decoration, product.id()));
}

void BankUIShowPurchaseResultsTask::OnPurchaseSuccess(const PurchaseAttemptData& attempt,
                                                      const Ref<MergerRewardUISequenceQueue>& queue) {
  const Ref<StoreProduct>& product = attempt.Product;
  Log::Message("Bank::BankUIShowPurchaseResultsTask:OnPurchaseSuccess " + product->id() + " | " +
               attempt.PurchaseId);
  auto& bank = Injection::Need<BankController>();
  // These products get no success popup: the town is shown first and the rewards are played
  // directly.
  if (product->GetFeatureDefinition<CustomItemShopPurchaseSuccessFeatureDefinition>()) {
    showInTown(*product);
    if (!queue) return bank.onPurchaseSuccessEnded.raise();
    // The handler goes in before Play, so a queue that completes at once is still heard. With no
    // queue the end was raised right away, since no completion would come.
    queue->onComplete.add(bank, [&bank](AbstractQueueItem&) { bank.onPurchaseSuccessEnded.raise(); });
    return MergerUIRewardController::Play(queue.get());
  }
  // Here the queue isn't played but handed to the popup, and the town waits until that has closed.
  show<PurchaseSuccessPopup>(
      assetGuid(successPopupOf(*product)), [this, attempt, queue, &bank](PurchaseSuccessPopup& popup) {
        popup.Initialise(*attempt.Product, queue);
        PurchaseInfoDisplay::Show(popup, attempt.IsResumed ? attempt.OrderId : "");
        // The product is captured as a Ref of its own, so it is still there when the popup closes.
        popup.onClosed.set(*this, [this, product = attempt.Product, &bank](BaseLayerElement&) {
          showInTown(*product);
          bank.onPurchaseSuccessEnded.raise();
        });
      });
}

}  // namespace mirrowen
