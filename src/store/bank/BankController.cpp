/*
 * Takes a purchase from the tap to the granted goods, for each kind of cost. PurchaseProduct picks
 * the way: currency, ads and free products lead to grant and tellSuccess directly, while real
 * money adds an entry to m_payments that moves through its stages as the store's callbacks come
 * in. A paid entry goes through complete, where isGenuine checks it, give grants the goods and
 * confirm saves the game before closing the payment with the store. Payments that turn up later
 * wait as Found until CompleteNextPendingPurchase is called. Initialize must run first, since it
 * leads to the service's events being heard.
 */
#include "store/bank/BankController.h"

#include "board/GameEvents.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/store/MonetisationDatabase.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/Console.h"
#include "engine/EnumNames.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/IRewardPresenter.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/SupportCase.h"
#include "save/gameplay/BoardId.h"
#include "save/player/PlayerModel.h"
#include "services/Analytics.h"
#include "services/IAuthenticationService.h"
#include "services/MomentScope.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "services/StorageServiceSaveResponse.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "store/bank/PurchaseLinks.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

void BankController::Initialize() {
  GameFeature* shop = FeatureModel::GetFeature(GameFeature::Monetisation_Feature);
  if (!Injection::Get<IIAPService>() || !shop) return;
  const auto follow = [this](const GameFeature& feature) {
    // start() runs once, at the first sight of an active feature; m_connection then keeps the
    // service's handlers from being added twice. Later changes only update the availability.
    if (feature.IsActive() && !m_connection) return start();
    StoreConnection::NoteAvailability(feature.IsActive() ? "" : "Purchasing unavailable");
  };
  shop->onActiveChanged.add(*this, follow);
  // The handler covers changes still to come, so the present state is applied by hand.
  follow(*shop);
}

void BankController::start() {
  auto* service = Injection::Get<IIAPService>();
  service->onPurchased.add(*this,
                           [this](const StorePurchase& purchase) { OnStorePurchaseSuccess(purchase); });
  service->onPurchaseFailed.add(*this, [this](const std::string& purchaseId, PurchaseFailureReason reason) {
    OnStorePurchaseFailed(purchaseId, reason);
  });
  service->onPurchaseDeferred.add(
      *this, [this](const std::string& purchaseId) { OnStorePurchaseDeferred(purchaseId); });
  service->onInitialized.add(*this, [this] { updatePrices(); });
  m_connection = make<StoreConnection>();
  // Does the work if the service is ready already; if not, it returns at once and onInitialized
  // calls it later.
  updatePrices();
}

// With the store come its prices, and what was paid for before.
void BankController::updatePrices() {
  const auto& service = Injection::Need<IIAPService>();
  if (!service.IsInitialized()) return;
  const std::vector<StorePurchase> waiting = service.GetPendingPurchases();
  // Running this again is no problem for the list: noteFound recognises a payment it has by its
  // transaction.
  for (const StorePurchase& purchase : waiting) noteFound(purchase);
  (void)PurchaseLinks::RemoveObsoleteRecords(waiting);
  const auto& store = Injection::Need<StoreManager>();
  for (const IIAPService::Product& product : service.GetProductList()) {
    StorePricePoint* pricePoint = store.PricePoints.GetPricePointByStoreId(product.storeId);
    if (pricePoint) pricePoint->UpdateMetadata(product.metadata);
  }
}

bool BankController::IsStoreAvailable() const { return StoreConnection::IsThere(); }

void BankController::PurchaseProduct(StoreProduct& product, AbstractStorePlacement* placement) {
  // The id made here goes into the link and to the store, and the store's callbacks are matched to
  // their payment by it.
  const PurchaseAttemptData attempt{
      .Product = Ref(&product), .Placement = placement, .PurchaseId = Guid::unique().toString()};
  // The scope ends with this call. Steps that run later, such as giveAway after an ad or the
  // store's callbacks, open their own with the same id.
  const AnalyticsEventGroupScope together(attempt.PurchaseId);
  onPurchaseAttempted.raise(attempt);
  // What can't be given isn't sold.
  if (!Injection::Need<RewardsManager>().CanApply(ApplyRewardData(product.GetRewards())))
    return onPurchaseFailed.raise(attempt, PurchaseFailureReason::ProductUnavailable);
  // The first kind of cost that the product has decides, in this order. Paying goes on after this
  // returns, which is why buyForMoney takes its own copy of the attempt.
  if (product.Cost<RealCostDefinition>()) return void(buyForMoney(attempt));
  if (product.Cost<CurrencyCostDefinition>()) return buyForCurrency(attempt);
  if (product.Cost<AdCostDefinition>()) return buyForAd(attempt);
  if (product.Cost<FreeCostDefinition>()) return giveAway(attempt, RewardContext::Free());
  const AbstarctStoreCostDefinition* cost = product.Cost();
  Log::Error("Could not find provider for cost " + (cost ? cost->GetDescriptiveString() : "none") +
             ", product: " + product.id());
  onPurchaseFailed.raise(attempt, PurchaseFailureReason::Unknown);
}

// Shared by free products and watched ads. There is no payment behind either, so grant gets no
// transaction id.
void BankController::giveAway(const PurchaseAttemptData& attempt, const RewardContext& context) {
  const AnalyticsEventGroupScope together(attempt.PurchaseId);
  Ref<MergerRewardUISequenceQueue> queue;
  if (grant(attempt, context, {}, queue)) {
    tellSuccess(attempt, queue);
  } else {
    onPurchaseFailed.raise(attempt, PurchaseFailureReason::Unknown);
  }
}

// An ad that wasn't watched to its end pays for nothing.
void BankController::buyForAd(const PurchaseAttemptData& attempt) {
  auto& ads = Injection::Need<AdsManager>();
  const RewardedAdType type =
      ads.GetAdTypeForDefinition(attempt.Product->Cost<AdCostDefinition>()->m_adDefinition.value());
  if (!ads.CanShowAd(type)) {
    onPurchaseFailed.raise(attempt, PurchaseFailureReason::PurchasingUnavailable);
    return;
  }
  // The ad ends long after this method has returned, so the callback holds a reference to the
  // controller and a copy of the attempt. An end other than RewardGiven raises no event here.
  ads.ShowAd(type,
             [self = Ref(this), attempt](RewardedAdEndState end) {
               if (end == RewardedAdEndState::RewardGiven) self->giveAway(attempt, RewardContext::Ads());
             },
             {.source = "bankPopupCell"});
}

void BankController::buyForCurrency(const PurchaseAttemptData& attempt) {
  const CurrencyAmount& price = *attempt.Product->Cost<CurrencyCostDefinition>()->m_cost;
  auto& currencies = Injection::Need<CurrencyManager>();
  float left = 0;
  if (!currencies.CanAffordToSpendCurrency(price, &left)) {
    // The sign is turned to tell what is missing: a left of -20 reaches the screens as 20.
    onPurchaseFailedNotEnoughGems.raise(attempt, int32_t(-left));
    return;
  }
  Ref<MergerRewardUISequenceQueue> queue;
  // Goods first, price second: when the grant fails, the method returns with the currency
  // untouched. The spending below relies on the check above.
  if (!grant(attempt, RewardContext::InGameCost(price.m_currency), {}, queue)) {
    onPurchaseFailed.raise(attempt, PurchaseFailureReason::Unknown);
    return;
  }
  currencies.SpendCurrency(price.m_currency, float(price.m_amount), true, "store_item");
  tellSuccess(attempt, queue);
}

bool BankController::grant(const PurchaseAttemptData& attempt,
                           const RewardContext& context,
                           const std::string& transactionId,
                           Ref<MergerRewardUISequenceQueue>& queue) {
  auto& rewards = Injection::Need<RewardsManager>();
  const StoreProduct& product = *attempt.Product;
  // What was paid for comes first.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const std::string placement = attempt.Placement ? attempt.Placement->id() : "";
  const ApplyRewardData data(product.GetRewards(),
                             context,
                             RewardReason(placement),
                             product.Definition().id(),
                             transactionId,
                             RewardSource::AllRewards);
  // PurchaseProduct has asked this already, but an ad or a payment, even one from an earlier
  // start, may lie in between. Returning here leaves the queue as the caller passed it.
  if (!rewards.CanApply(data)) return false;
  GivenRewards given = rewards.ApplyRewardWithRewardUIQueue(data, {}, FlySourceType::UI);
  queue = std::move(given.flight);
  return given.isGiven;
}

// The board that the goods are for.
static std::string boardOf(const StoreProduct& product) {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  // The first reward that names a board decides. If that board can't be found the answer is empty;
  // the default is for products whose rewards name none.
  for (const Ref<RewardItem>& reward : product.GetRewards()) {
    const auto* forBoard = dynamic_cast<const IRewardBoardSource*>(reward.get());
    if (!forBoard || forBoard->BoardId().empty()) continue;
    const IBoardManager* board = boards ? boards->GetBoard(forBoard->BoardId()) : nullptr;
    return board ? board->trackingId() : "";
  }
  return BoardId::Default;
}

// How it was paid.
static GameEvents::StoreItemPurchased receiptOf(const StoreProduct& product) {
  GameEvents::StoreItemPurchased receipt;
  // The receipt points into the product and its cost, so it mustn't outlive them. Only a purchase
  // for currency carries a cost and a board; for the others the context says how it was paid.
  receipt.product = &product;
  if (const auto* price = product.Cost<CurrencyCostDefinition>()) {
    receipt.cost = price->m_cost.get();
    receipt.context = boardOf(product);
  } else if (product.Cost<RealCostDefinition>()) {
    receipt.context = "realCostPurchase";
  } else {
    receipt.context = product.Cost<AdCostDefinition>() ? "ads" : "free";
  }
  return receipt;
}

void BankController::tellSuccess(const PurchaseAttemptData& attempt,
                                 const Ref<MergerRewardUISequenceQueue>& queue) {
  auto& store = Injection::Need<StoreManager>();
  // The purchase is registered and saved before anybody hears of it, so that listeners and the
  // conditions evaluated at the end work with a store that has it on record.
  store.Products.RegisterPurchaseComplete(*attempt.Product);
  store.SavePendingChanges();
  Console::guard([&] { tellMeta(receiptOf(*attempt.Product)); });
  onPurchaseSuccess.tell(attempt, queue);
  Injection::Need<ConditionUpdater>().EvaluatePurchaseUpdaters();
}

// ---- For money

Async<> BankController::buyForMoney(PurchaseAttemptData attempt) {
  auto& service = Injection::Need<IIAPService>();
  const StorePricePoint* price = attempt.Product->PricePoint();
  const std::string storeId = price ? price->StoreId() : "";
  const auto refuse = [&](const std::string& why, PurchaseFailureReason reason) {
    const std::string report = why + attempt.Product->id();
    // A refusal for an unknown reason is logged as an error, a duplicate merely as a message.
    reason == PurchaseFailureReason::Unknown ? Log::Error(report) : Log::MessageRelease(report);
    onPurchaseFailed.raise(attempt, reason);
  };
  // Who has paid for it already is about to get it.
  if (IsPurchasePending(*attempt.Product)) {
    // This covers every stage, so a deferred payment or one whose goods have to wait also blocks a
    // second purchase of the same product.
    refuse("Already a purchase in progress for product ", PurchaseFailureReason::DuplicateTransaction);
  } else if (!IsStoreAvailable()) {
    refuse("Bank::BaseIAPService::PurchaseItem: Attempting to do a purchase with a non-initialised store. ",
           PurchaseFailureReason::Unknown);
  } else if (!std::ranges::count(service.GetProductList(), storeId, &IIAPService::Product::storeId)) {
    refuse("Bank::BaseIAPService::PurchaseItem: Attempting to purchase unknown product: ",
           PurchaseFailureReason::Unknown);
  } else {
    // Listed before the link is awaited: a second tap in the meantime already finds the payment
    // and is refused as a duplicate, and HasPurchaseInProgress holds from here on.
    m_payments.push_back(make<Payment>(attempt, Payment::Stage::Asked));
    onPurchaseInProgress.raise(attempt);
    const AbstractStoreProductDefinition& row = attempt.Product->Definition();
    const std::string productGuid = row.guid().toString();
    const auto* session = Injection::Get<SessionTracker>();
    // The link is recorded before the store is asked for money. After a restart it is what ties a
    // payment to its product, its placement and the attempt's id.
    const Async<bool> linking =
        PurchaseLinks::Start(storeId,
                             {.purchaseId = attempt.PurchaseId,
                              .sessionId = session ? session->sessionId() : "",
                              .timestamp = {},
                              .productId = row.id(),
                              .productGuid = productGuid,
                              .transactionId = {},
                              .productPlacement = attempt.Placement ? attempt.Placement->id() : "",
                              .failedTimestamp = {}});
    if (co_await linking) {
      Log::MessageRelease("Bank::BaseIAPService::PurchaseItem " + attempt.Product->id() + " | " + storeId +
                          ", purchase: " + attempt.PurchaseId);
      service.PurchaseItem(storeId, attempt.PurchaseId, productGuid);
    } else {
      Log::Error(
          "Bank::BaseIAPService::PurchaseItem: Attempting to record purchase attempt to account failed " +
          storeId);
      // By now the payment is in the list, so it has to go through the failure handler, which
      // removes it and marks the link, and not through refuse.
      OnStorePurchaseFailed(attempt.PurchaseId, PurchaseFailureReason::PurchasingUnavailable);
    }
  }
}

// What a payment is for, by the link that was kept or else by what it says itself.
static PurchaseAttemptData attemptOf(const std::optional<PurchaseLink>& link, const StorePurchase& purchase) {
  const auto& store = Injection::Need<StoreManager>();
  Guid guid;
  // The guid comes first, from the link if there is one. If it can't be read or finds nothing, the
  // link's product id is tried; without a link there is no second try. The product may therefore
  // be null, also when it isn't a StoreProduct, and callers have to check.
  AbstractStoreProduct* product = Guid::parse(link ? link->productGuid : purchase.productGuid, guid)
                                      ? store.Products.GetProduct(guid)
                                      : nullptr;
  if (!product && link) product = store.Products.GetProduct(link->productId);
  return {.Product = Ref(dynamic_cast<StoreProduct*>(product)),
          .Placement = link ? store.Placements.GetPlacement(link->productPlacement) : nullptr,
          .PurchaseId = link ? link->purchaseId : purchase.purchaseId};
}

bool BankController::isAny(Payment::Stage stage) const {
  return std::ranges::any_of(m_payments, [stage](const auto& payment) { return payment->stage == stage; });
}

std::vector<std::string> BankController::DebugGetPayments() const {
  std::vector<std::string> payments;
  for (const Ref<Payment>& payment : m_payments) {
    Ref<StoreProduct> product = payment->attempt.Product;
    // A payment noted as Found has an empty attempt until its turn comes, so its product is looked
    // up here without storing it.
    if (!product) product = attemptOf(PurchaseLinks::Find(payment->purchase), payment->purchase).Product;
    payments.push_back((product ? product->Definition().id() : payment->purchase.storeId) + " | " +
                       std::string(enumName<Payment::Stage>(int32_t(payment->stage))));
  }
  return payments;
}

// An empty transaction id is the mark of an unpaid entry. Once noteFound or OnStorePurchaseSuccess
// has stored the purchase, the entry is no longer found here, so a failure that arrives late can't
// remove a payment that was made.
Ref<BankController::Payment> BankController::findUnpaid(const std::string& purchaseId) const {
  for (const Ref<Payment>& payment : m_payments) {
    if (payment->attempt.PurchaseId == purchaseId && payment->purchase.transactionId.empty()) return payment;
  }
  return nullptr;
}

// For support: by what the platform's store knows it.
static std::string storeIdOf(const PurchaseAttemptData& attempt) {
  const StorePricePoint* price = attempt.Product ? attempt.Product->PricePoint() : nullptr;
  return price ? price->StoreId() : "unknown";
}

// Also days later, of one that was to be paid.
void BankController::OnStorePurchaseFailed(const std::string& purchaseId, PurchaseFailureReason reason) {
  const AnalyticsEventGroupScope together(purchaseId);
  const Ref<Payment> payment = findUnpaid(purchaseId);
  // The list holds no null entries, so without a payment this removes nothing.
  std::erase(m_payments, payment);
  // Taken even when there is a payment, since the link has to be marked as failed in either case.
  // When the game was restarted since the tap, the link alone is left to tell what was to be
  // bought.
  const auto link = PurchaseLinks::Fail(purchaseId);
  const std::string why(enumName<PurchaseFailureReason>(int32_t(reason)));
  if (!payment && !link) {
    if (reason != PurchaseFailureReason::Unknown)
      Log::Error(
          "IAPModel::DispatchStorePurchaseFailed::Could not find active purchase data for failed purchase. "
          "Is store initialised : " +
          std::string(IsStoreAvailable() ? "True" : "False") + " | " + purchaseId + " | " + why);
    return;
  }
  // Without a payment there must be a link, as the case of neither has returned above; the empty
  // purchase is then hardly consulted.
  const PurchaseAttemptData failed = payment ? payment->attempt : attemptOf(link, {});
  const std::string report = "STORE: Failed Purchase: " + storeIdOf(failed) + " : " + why;
  reason == PurchaseFailureReason::ProductUnavailable ? Log::Error(report) : Log::MessageRelease(report);
  // The product may have gone from the store since the link was made; then the failure is only
  // logged.
  if (failed.Product) onPurchaseFailed.raise(failed, reason);
}

void BankController::OnStorePurchaseDeferred(const std::string& purchaseId) {
  const AnalyticsEventGroupScope together(purchaseId);
  const Ref<Payment> payment = findUnpaid(purchaseId);
  if (!payment) return;
  // Late doesn't count as in progress, so other pending payments can be completed meanwhile, but
  // the product can't be bought again. If the money does come, OnStorePurchaseSuccess hands the
  // payment to noteFound and the goods wait for a quiet moment.
  payment->stage = Payment::Stage::Late;
  Log::MessageRelease("Bank::Purchase of " + storeIdOf(payment->attempt) + " is deferred");
  onDeferredPurchase.raise(payment->attempt);
}

bool BankController::IsPurchasePending(const AbstractStoreProduct& product) const {
  return std::ranges::any_of(m_payments, [&](const Ref<Payment>& payment) {
    // From Asked to Waiting the attempt itself holds the product, except for Found, whose attempt
    // may still be empty and is worked out through the link.
    if (payment->stage != Payment::Stage::Found) return payment->attempt.Product.get() == &product;
    // The store may have told of it before there were products.
    return attemptOf(PurchaseLinks::Find(payment->purchase), payment->purchase).Product.get() == &product;
  });
}

// The store may tell of it more than once.
void BankController::noteFound(const StorePurchase& purchase) {
  const auto known = std::ranges::find_if(m_payments, [&](const Ref<Payment>& payment) {
    return payment->purchase.transactionId == purchase.transactionId;
  });
  // Matched by transaction first, then by the id of an attempt that isn't paid yet, as with a
  // deferred one. Only when both fail is it new.
  Ref<Payment> payment = known == m_payments.end() ? findUnpaid(purchase.purchaseId) : *known;
  if (!payment) {
    Log::MessageRelease("Bank::ProcessResumedPurchaseData: Product Id: " + purchase.productGuid +
                        ", StoreId: " + purchase.storeId);
    payment = m_payments.emplace_back(make<Payment>(PurchaseAttemptData(), Payment::Stage::Found));
  }
  // These two are under way. Setting a Checked payment back to Found would let it be completed a
  // second time while the store is still being asked. A Late or Waiting one does move to Found,
  // which gives it another try.
  if (payment->stage == Payment::Stage::Asked || payment->stage == Payment::Stage::Checked) return;
  payment->purchase = purchase;
  payment->stage = Payment::Stage::Found;
}

void BankController::OnStorePurchaseSuccess(const StorePurchase& purchase) {
  Log::MessageRelease("Bank::IAPService::ProcessPurchase: id: " + purchase.storeId + " | " +
                      purchase.transactionId);
  PurchaseLinks::SetPaid(purchase);
  const Ref<Payment> payment = findUnpaid(purchase.purchaseId);
  // Only a payment the player is busy with is completed at once. A deferred or unknown one is put
  // aside, so that its goods don't burst into whatever is going on.
  if (!payment || payment->stage != Payment::Stage::Asked) return noteFound(purchase);
  // Has to come before complete, which reads the transaction from here; it also takes the payment
  // out of findUnpaid's reach.
  payment->purchase = purchase;
  (void)complete(payment);
}

void BankController::CompleteNextPendingPurchase() {
  // False as well while another payment is Asked or Checked. It also guarantees that the search
  // below finds an entry. One call takes one payment; the caller has to come back for the next.
  if (!HasPendingPurchase()) return;
  const Ref<Payment> payment = *std::ranges::find(m_payments, Payment::Stage::Found, &Payment::stage);
  Log::MessageRelease("Bank::BankController:ConsumeNextResumedPurchase Attempting to find store product: " +
                      payment->purchase.storeId + ", transaction: " + payment->purchase.transactionId);
  // Worked out only now, since the products may not have been there when the payment was noted.
  // The attempt is replaced as a whole, so IsResumed has to be set afterwards.
  payment->attempt = attemptOf(PurchaseLinks::Find(payment->purchase), payment->purchase);
  payment->attempt.IsResumed = true;
  const AnalyticsEventGroupScope together(payment->attempt.PurchaseId);
  // Without a product nothing is resumed for the screens, but complete runs all the same and
  // reports the interruption.
  if (payment->attempt.Product) onPurchaseResumed.raise(payment->attempt);
  (void)complete(payment);
}

// Who has to wait for what he has paid for hears of it once, however many starts the next season is away.
// False when this was noted before.
static bool noteWaiting(const std::string& transaction, bool isWaiting) {
  auto& preferences = Injection::Need<Preferences>();
  const std::string key = "Bank_Waiting:" + transaction;
  // The key exists as long as the payment waits. A first wait sets it and returns true, a second
  // returns false; a later grant removes it and returns true, while a grant that never had to wait
  // returns false.
  if (preferences.has(key) == isWaiting) return false;
  isWaiting ? preferences.setInt(key, 1) : preferences.remove(key);
  return true;
}

// Support wants to know who had to wait, and who has got it since.
static void tellSupport(bool isGranted) {
  GameEvents::SupportCase event;
  event.name = isGranted ? "RewardFailureResolved" : "ApplyRewardFailed_MetaReload";
  if (auto* bus = Injection::Get<EventDispatcher>()) bus->Dispatch(event);
}

// Whatever goes wrong on the way leaves the payment with the store, and the next start tries again.
Async<> BankController::complete(Ref<Payment> payment) {
  // These references stay valid across the wait and after the payment has left the list, because
  // the coroutine holds its own Ref to it.
  const StorePurchase& purchase = payment->purchase;
  PurchaseAttemptData& attempt = payment->attempt;
  attempt.TransactionId = purchase.transactionId;
  attempt.Store = purchase.store;
  attempt.OrderId = purchase.orderId;
  const auto isGiven = [id = purchase.transactionId] {
    return Injection::Need<PlayerModel>().monetisation.IsTransactionGranted(id);
  };
  // A payment whose goods were granted but which was never confirmed skips to the confirmation, so
  // the goods don't come twice.
  if (!isGiven()) {
    payment->stage = Payment::Stage::Checked;
    const std::optional<bool> isPaid = co_await isGenuine(purchase, attempt);
    // Set before the outcome is looked at, so that each early return below leaves a payment that
    // still blocks buying again, yet isn't picked by CompleteNextPendingPurchase. Only a refused
    // one is taken off the list.
    payment->stage = Payment::Stage::Waiting;
    // A game that was built anew has asked the store as well.
    if (!isGiven()) {
      // No answer from the store isn't a refusal: the payment stays and the player hears that it
      // is pending.
      if (!isPaid) co_return tellOnce(attempt, PurchaseFailureReason::ExistingPurchasePending);
      if (!*isPaid) {
        std::erase(m_payments, payment);
        co_return tellOnce(attempt, PurchaseFailureReason::Unknown);
      }
      if (!give(attempt)) co_return;
    }
  }
  std::erase(m_payments, payment);
  (void)confirm(purchase);
}

void BankController::tellOnce(const PurchaseAttemptData& attempt, PurchaseFailureReason reason) {
  const AnalyticsEventGroupScope together(attempt.PurchaseId);
  // Shares its mark with give, so a payment that fails in the same way at each start is told of
  // once.
  if (!noteWaiting(attempt.TransactionId, true)) return;
  attempt.Product ? onPurchaseFailed.tell(attempt, reason) : onPurchaseInterrupted.tell(attempt);
}

// False when the goods have to wait.
bool BankController::give(const PurchaseAttemptData& attempt) {
  // Needs a product in the attempt. isGenuine sees to that: it answers true only when there is
  // one.
  const AnalyticsEventGroupScope together(attempt.PurchaseId);
  Ref<MergerRewardUISequenceQueue> queue;
  bool isGiven = false;
  // Starts out false and is set only by a grant that returns, so one that breaks off counts as not
  // given.
  Console::guard([&] { isGiven = grant(attempt, RewardContext::IAP(), attempt.TransactionId, queue); });
  // Noted right after the grant and before anybody is told: this is what complete looks up to
  // avoid granting again.
  if (isGiven) Injection::Need<PlayerModel>().monetisation.AddGrantedTransaction(attempt.TransactionId);
  // News is either the first wait or the end of one. Goods given without delay are no news, so
  // support hears nothing; goods that come after tellOnce has reported the payment are.
  const bool isNews = noteWaiting(attempt.TransactionId, !isGiven);
  if (isNews) tellSupport(isGiven);
  if (isGiven) {
    tellSuccess(attempt, queue);
  } else if (isNews) {
    Log::Error("PurchasingReport: Bank::IAPPurchaseProvider:OnUnableToRewardUser " + attempt.TransactionId +
               " | " + attempt.Product->id() + " | " + attempt.Product->Definition().id() + " | " +
               (attempt.Product->IsActive() ? "True" : "False"));
    onPurchaseFailed.tell(attempt, PurchaseFailureReason::ExistingPurchasePending);
  }
  return isGiven;
}

// What the purchase says of itself decides nothing: the store has to vouch for it, and what was paid for has
// to be the price of the product, now or when the player set out to pay. Nothing where the store can't be
// asked.
Async<std::optional<bool>> BankController::isGenuine(StorePurchase purchase, PurchaseAttemptData attempt) {
  bool isVerified = false;
  try {
    isVerified = co_await Injection::Need<IIAPService>().VerifyReceipt(purchase);
  } catch (const std::exception& error) {
    Log::Exception("The platform's store can't say whether it knows a purchase", error);
    // Kept apart from false: complete drops a refused payment from the list but keeps one that
    // couldn't be checked.
    co_return std::nullopt;
  }
  const StorePricePoint* price = attempt.Product ? attempt.Product->PricePoint() : nullptr;
  const auto link = PurchaseLinks::Find(purchase);
  // Lets a changed price pass: if the player set out to pay under one store id and the product has
  // another by now, the link still names the product. Without such a link the store id of the
  // purchase must equal the present one.
  const bool wasOnOffer = attempt.Product && link && link->productId == attempt.Product->Definition().id();
  if (!isVerified) {
    Log::Error("The platform's store doesn't know the purchase of " + purchase.storeId);
  } else if (!wasOnOffer && (!price || price->StoreId() != purchase.storeId)) {
    Log::Error("The purchase of " + purchase.storeId + " fits no product of the store");
  } else {
    co_return true;
  }
  co_return false;
}

// The store forgets the payment once the goods are on the disk, and no sooner.
Async<> BankController::confirm(StorePurchase purchase) {
  const Ref<StorageServiceSaveResponse> saved = Injection::Need<ModelManager>().ForceSave(false);
  // Nothing was written, so nothing proves that the goods are kept, and the payment stays
  // unconfirmed.
  if (saved->allRequests().empty()) co_return;
  // Each file has to be answered before the question of success below means anything.
  for (const auto& file : saved->allRequests()) (void)co_await answerOf(file);
  // If a file failed, the payment stays open with the store. Should the game stop between saving
  // and confirming, the saved transaction makes the next start go straight to the confirmation.
  if (saved->AllRequestsSuccess()) {
    PurchaseLinks::Finish(purchase);
    const MomentScope moment("IAPConfirm", purchase.storeId);
    Log::MessageRelease("Bank::BaseIAPService::ConfirmPendingPurchase " + purchase.storeId + " | " +
                        purchase.transactionId);
    Injection::Need<IIAPService>().ConfirmPendingPurchase(purchase.transactionId);
  }
  // Asked for whether or not the files on the disk succeeded.
  Injection::Need<ModelManager>().cloud().CloudSave(CloudSavePriority::Critical);
}

}  // namespace mirrowen
