/*
 * Runs one tip jar after another, from filling to paid out or asleep and on to the next. Progress
 * is kept in the player's TipJarModel, the points in a currency, and the product's payment state
 * in the bank; status() combines all three, and the other methods branch on its answer. Orders and
 * support gifts come in as bus events and bank callbacks report deferred or failed payments, while
 * the Try methods and SetupTipJarStatus are meant to be called repeatedly from outside. Initialize
 * has to come first, as it sets the model pointer. State changes raise events, so that screens and
 * reward modifiers follow.
 */
#include "meta/tipjar/TipJarManager.h"

#include <algorithm>
#include <cmath>

#include "board/orders/GameplayOrder.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/conditions/VariableModifiers.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shops/TipJarDefinition.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/IdentifiedVariablesContext.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/ITutorialManager.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/CoreEvents.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/WalletEventData.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/IStoreManager.h"
#include "store/IStoreProduct.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// May be null, so callers test it before use.
static CurrencyStat* tips() {
  return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::TipJarPoints);
}

// Empty without the service or without an answer from it. Callers then leave the jar as it is, and
// ask again on a later call.
static std::optional<DateTime> serverTime() {
  const auto* service = IServiceManager::Find<IServerTimeService>();
  return service ? service->GetServerTime() : std::nullopt;
}

const TipJarDefinition* TipJarManager::definition() {
  const auto* settings = CMS::settings();
  return settings && settings->m_tipJarConfig ? settings->m_tipJarConfig->m_activeTipJar.value() : nullptr;
}

// Looked up anew on each call, so it follows the settings when another jar becomes the active one.
// A result that isn't null also means that definition() isn't null, which CanBuyTipJar relies on.
static IStoreProduct* jarInStore() {
  const TipJarDefinition* jar = TipJarManager::definition();
  const auto* offer = jar ? jar->m_storeProductDefinition.value() : nullptr;
  return offer ? Injection::Need<IBank>().GetProduct(*offer) : nullptr;
}

void TipJarManager::tellAnalytics(const char* context) const {
  track(TipJarEvent{context, model().activeTipJarId()});
}

// The model pointer is set before the early return, so status() can be asked even when no jar is
// configured. In that case nothing is registered or listened to.
void TipJarManager::Initialize() {
  m_tipJarModel = &Injection::Need<PlayerModel>().tipJar;
  const TipJarDefinition* jar = definition();
  if (!jar) return;
  if (auto* variables = IdentifiedVariablesContext::GlobalContext())
    variables->RegisterModifiers(jar->m_maxVariableModifiers);

  // Only reacts to an order that had tip points among its rewards; no points are added here.
  // Rewards of other kinds in the same order don't count towards the sum.
  hearMeta<OrderCompletedEvent>(*this, [this](const OrderCompletedEvent& event) {
    int32_t paid = 0;
    for (const Ref<RewardItem>& reward : event.order->GetPlayerRewardItems()) {
      if (dynamic_cast<const RewardItemTipJarPoint*>(reward.get())) paid += reward->m_rewardAmount;
    }
    if (paid > 0 && IsInProgress()) OnOrderPaid();
  });
  // Support can fill it, too.
  hearMeta<RewardAppliedEvent>(*this, [this](const RewardAppliedEvent& event) {
    if (event.source == RewardSource::CustomerSupport && status() == TipJarStatus::Full &&
        dynamic_cast<const RewardItemTipJarPoint*>(event.reward.get())) {
      RegisterTipJarFull();
    }
  });
  // Leaving the board ends the visit, so the next one may show a note about the full jar again.
  hearMeta<GameEvents::CloseCore>(*this, [this](const auto&) { hasShownOverflowing = false; });

  auto& bank = Injection::Need<IBank>();
  // The bank reports every kind of product through the same events. Comparing addresses picks out
  // the jar's, and when no jar is on sale the null matches nothing.
  const auto isJar = [](const IStoreProduct& product) { return &product == jarInStore(); };
  bank.onPurchaseDeferred.add(*this, [this, isJar](const IStoreProduct& product) {
    if (isJar(product)) SetPurchaseInProgress();
  });
  bank.onPurchaseFailed.add(*this, [this, isJar](const IStoreProduct& product) {
    if (isJar(product)) SetPurchaseFailed();
  });
}

// Nothing falls in, and it doesn't go to sleep, until it is paid or nothing has come of it.
void TipJarManager::SetPurchaseInProgress() {
  model().MarkAsPurchaseInProgress();
  setPresented(false);
  onModifiersChanged.raise();
  onBuyTipJarStarted.raise();
}

// Looks at the stored state and not at status(), which also says Purchasing when just the bank has
// a payment pending. Without this guard a late failure could revert a jar that isn't being bought.
void TipJarManager::SetPurchaseFailed() {
  if (model().tipJarStatus() != TipJarStatus::Purchasing) return;
  Log::MessageRelease("[TipJarManager] Purchase failed, making tip jar available again");
  model().RevertToStateBeforePurchase();
  setPresented(true);
  onModifiersChanged.raise();
}

void TipJarManager::UnsubscribeFromEvents() {
  setPresented(false);
  auto* variables = IdentifiedVariablesContext::GlobalContext();
  if (variables && definition()) variables->RemoveModifiers(definition()->m_maxVariableModifiers);
}

// From here on status() answers Unavailable because of its null check, but model() must not be
// called any more.
void TipJarManager::Destroy() { m_tipJarModel = nullptr; }

// Full is worked out here: a jar stored as Filling counts as Full once its fill is 1 or more. A
// pending payment overrides the stored state, except in Cooldown, where the jar was already
// bought. GetCurrentTipJarRewardAmount calls this, so calling it from here would recurse without
// end.
TipJarStatus TipJarManager::status() const {
  if (!m_tipJarModel || !definition() || !FeatureModel::IsFeatureActive(GameFeature::Store_TipJar))
    return TipJarStatus::Unavailable;
  const TipJarStatus stored = model().tipJarStatus();
  const auto* offer = definition()->m_storeProductDefinition.value();
  // Whatever would happen to it now: the player gets what is in it.
  if (offer && stored != TipJarStatus::Cooldown && Injection::Need<IBank>().IsPurchasePending(*offer))
    return TipJarStatus::Purchasing;
  return stored == TipJarStatus::Filling && GetFillPercentage() >= 1 ? TipJarStatus::Full : stored;
}

bool TipJarManager::IsInProgress() const {
  return status() == TipJarStatus::Filling || status() == TipJarStatus::Full;
}

// Rounded down, so a configured maximum of 150.7 gives 150. Without the currency it is 0.
int32_t TipJarManager::GetMaxGems() const {
  return tips() ? int32_t(std::floor(tips()->config().m_maxValue.GetInContext())) : 0;
}

// With 120 points and room for 150 this is 0.8. It can exceed 1. A maximum of 0 gives 0 instead of
// a division by zero, and a positive maximum also proves that tips() isn't null.
float TipJarManager::GetFillPercentage() const {
  return GetMaxGems() > 0 ? tips()->GetValue() / float(GetMaxGems()) : 0;
}

// The offset is left out when the jar is Full, and otherwise added before rounding down. The
// result therefore depends on status() as well as on the points.
int32_t TipJarManager::GetCurrentTipJarRewardAmount() const {
  if (!tips()) return 0;
  const float onItsWay = status() == TipJarStatus::Full ? 0 : tips()->GetOffsetValue();
  return int32_t(std::floor(tips()->GetValue() + onItsWay));
}

// Compares the points themselves, without the offset that the displayed amount takes in. With a
// minimum of 50, 49.9 points are not enough.
bool TipJarManager::CanBuyTipJar() const {
  const IStoreProduct* product = jarInStore();
  return product && product->IsActive() && product->IsProductAvailable() && tips() &&
         tips()->GetValue() >= float(definition()->m_minGemsToBuy);
}

// Can be called again at any state. A stored purchase that the bank no longer awaits is undone
// first, so that the checks below see the state it goes back to.
void TipJarManager::SetupTipJarStatus() {
  if (!definition() || !FeatureModel::IsFeatureActive(GameFeature::Store_TipJar)) return;
  const auto* offer = definition()->m_storeProductDefinition.value();
  if (model().tipJarStatus() == TipJarStatus::Purchasing &&
      !(offer && Injection::Need<IBank>().IsPaymentAwaited(*offer))) {
    SetPurchaseFailed();
  }
  if (status() == TipJarStatus::Unavailable) {
    StartTipJar();
  } else if (IsInProgress()) {
    setPresented(true);
    // The maximum may have become smaller than what lies in the jar: 180 gems with room for 150
    // are cut to 150.
    if (tips() && GetMaxGems() < GetCurrentTipJarRewardAmount()) tips()->SetValue(float(GetMaxGems()), true);
    onModifiersChanged.raise();
    if (status() == TipJarStatus::Full && model().ReachedFullStatusDateTime() == DateTime())
      TrySetHibernationState();
  }
  if (auto* rewards = Injection::Get<MergerUIRewardController>()) {
    rewards->onRewardUIQueueCreated.set(
        *this, [this](MergerRewardUISequenceQueue& sequence) { dropTips(sequence); });
  }
}

// Needs a definition, which both callers make sure of. The old points have to be read for the
// analytics before they are set to 0: 35 points are reported as -35. With no earlier jar id there
// is nothing to report. The "start" event comes after StartTipJarFill, since tellAnalytics reads
// the id from the model.
void TipJarManager::StartTipJar() {
  Log::MessageRelease("[TipJarManager] Starting tip jar");
  if (tips() && !model().activeTipJarId().empty()) {
    TipJarClearEvent cleared{model().activeTipJarId(), {}};
    cleared.walletDiff.Add(CurrencyName::FromEnum(CurrencyId::TipJarPoints),
                           -int32_t(std::lrint(tips()->GetValue())));
    track(std::move(cleared));
  }
  if (tips()) tips()->SetValue(0, false);
  model().StartTipJarFill();
  setPresented(true);
  onModifiersChanged.raise();
  announceNewJar();
  tellAnalytics("start");
  onTipJarStart.raise();
}

// The first one is introduced by a lesson.
void TipJarManager::announceNewJar() {
  const TutorialDefinition* lesson = definition()->m_tipJarIntroduction.value();
  const auto* tutorials = Injection::Get<ITutorialManager>();
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!lesson || !lesson->m_identifier.value() || !tutorials || !popups) return;
  // Until that lesson is done, the popup stays away and leaves the introduction to it.
  if (!tutorials->IsTutorialCompleted(CmsId(*lesson->m_identifier.value()))) return;
  auto parameters = make<PopupParameters>();
  parameters->DoNotShowImmediately = true;
  popups->ShowPopup(assetGuid(definition()->m_tipJarUnlockedPopup), parameters);
}

// Skips the waiting for a quiet moment as well, since it starts the jar directly.
void TipJarManager::DebugSkipWaiting() {
  if (status() == TipJarStatus::Cooldown || status() == TipJarStatus::Hibernation) StartTipJar();
}

void TipJarManager::DebugForceHibernation() {
  if (status() == TipJarStatus::Full) hibernate();
}

void TipJarManager::DebugSetTips(int32_t amount) {
  if (!tips() || !definition()) return;
  // The points come first, because the filter below and status() both work from the new fill.
  tips()->SetValue(float(amount), false);
  std::vector<float> reached = definition()->m_tipJarAnnouncementPercentages;
  std::erase_if(reached, [this](float level) { return level >= GetFillPercentage(); });
  model().ResetAndUpdateSeenAnnouncements(std::move(reached));
  if (status() == TipJarStatus::Full) TrySetHibernationState();
}

void TipJarManager::OnOrderPaid() {
  if (status() == TipJarStatus::Full) return RegisterTipJarFull();
  Log::MessageRelease("[TipJarManager] Tip jar collect - filling");
  model().OnCollectGems();
  // A milestone below 1 was reached and not seen yet. With none, the fallback of 1 keeps the event
  // from being sent.
  if (GetReachedMilestone().value_or(1) < 1) tellAnalytics("purchasable");
  showNote();
  onCollectGemsFilling.raise();
}

std::vector<TutorialDefinition*> TipJarManager::GetTutorials() const {
  if (!IsInProgress()) return {};
  return {definition()->m_tipJarIntroduction.value()};
}

Guid TipJarManager::GetCellTemplate() const { return guidOfPath("templates/TipJarFeedbackCell"); }

// The last customer may be served while the game is built anew.
void TipJarManager::showNote() {
  if (auto* notes = Injection::Get<AbstractFeedbackCellController>()) notes->Notify(*this);
}

void TipJarManager::RegisterTipJarFull() {
  Log::MessageRelease("[TipJarManager] Tip jar collect - full");
  // Here the fallback is 0, so the event needs an unseen milestone at 1 or above.
  if (GetReachedMilestone().value_or(0) >= 1) tellAnalytics("full");
  TrySetHibernationState();
  // exchange returns the old flag and sets it in one step, so the note comes once until CloseCore
  // or a purchase clears the flag.
  if (!std::exchange(hasShownOverflowing, true)) showNote();
  onCollectGemsFull.raise();
}

// Takes levels above the last one seen and up to the present fill. With levels 0.5, 0.75 and 1,
// seen 0.5 and fill 0.8, the result is 0.75. The last match in the list wins, so the levels have
// to be in ascending order for it to be the highest.
std::optional<float> TipJarManager::GetReachedMilestone() const {
  std::optional<float> reached;
  if (!definition()) return reached;
  const float seen = model().lastAnnouncementLevelSeen(), fill = GetFillPercentage();
  for (const float level : definition()->m_tipJarAnnouncementPercentages) {
    if (level > seen && level <= fill) reached = level;
  }
  return reached;
}

void TipJarManager::ShowTipJarBuyPopup() {
  const auto* offer = definition() ? definition()->m_storeProductDefinition.value() : nullptr;
  auto& bank = Injection::Need<IBank>();
  if (!offer) return;
  bank.ShowProductPopup(*offer);
}

// Called by the jar's reward once the gems are given. The points are not emptied here; that waits
// for StartTipJar.
void TipJarManager::SetPurchaseComplete() {
  Log::MessageRelease("[TipJarManager] Purchase complete, beginning cooldown");
  model().MarkAsPurchaseComplete();
  hasShownOverflowing = false;
  tellAnalytics("purchased");
  onModifiersChanged.raise();
  onBuyTipJarComplete.raise();
  setPresented(false);
}

// Needs both the model and a definition. The date isn't stored but derived from the moment of
// being full, so a change of m_timeAtMaxFill also moves it for a jar that is already full.
DateTime TipJarManager::hibernationStartTime() const {
  return model().ReachedFullStatusDateTime() + definition()->m_timeAtMaxFill;
}

// Counted from the moment of being full and not from when the sleep began. With 2 days at full and
// 5 of hibernation, it ends 7 days after that moment, even if DebugForceHibernation put the jar to
// sleep early.
DateTime TipJarManager::hibernationEndTime() const {
  return hibernationStartTime() + definition()->m_maxHibernationDuration;
}

// Once for each jar: the first order that finds it full decides.
void TipJarManager::TrySetHibernationState() {
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  // While the deadline lies ahead, the stored moment stays, so further orders can't put off the
  // sleep.
  if (hibernationStartTime() >= now) return;
  Log::MessageReleaseWithStackTrace("Tipjar: full status date time is " +
                                    toIsoText(model().ReachedFullStatusDateTime()) +
                                    ", hibernation start time is " + toIsoText(hibernationStartTime()) +
                                    ", server time is " + toIsoText(now));
  model().SetFullStateStartDateTime(now);
}

// Whole days for the log: 36 hours read as 1.
static std::string daysOf(TimeSpan time) { return std::to_string(int64_t(time.totalDays())); }

// The returned date is the deadline, whether or not it has passed. A jar full since Monday noon
// with 2 days to wait goes to sleep on the first call after Wednesday noon. Without the server's
// time it stays awake.
DateTime TipJarManager::TryStartHibernation() {
  const auto now = serverTime();
  // One that was filled by a gift is full from now on.
  if (model().ReachedFullStatusDateTime() == DateTime()) TrySetHibernationState();
  if (now && hibernationStartTime() < *now) {
    Log::MessageRelease("[TipJarManager] Jar not purchased after " + daysOf(definition()->m_timeAtMaxFill) +
                        " days, starting hibernation");
    hibernate();
  }
  return hibernationStartTime();
}

void TipJarManager::hibernate() {
  model().MarkAsHibernating();
  tellAnalytics("hibernating");
  onModifiersChanged.raise();
  onTipJarHibernate.raise();
  setPresented(false);
}

// Only marks the model. The new jar begins in SetupTipJarStatus, which starts one when status() is
// Unavailable.
DateTime TipJarManager::TryEndHibernation() {
  const auto now = serverTime();
  if (now && hibernationEndTime() < *now) {
    Log::MessageRelease("[TipJarManager] Hibernation duration of " +
                        daysOf(definition()->m_maxHibernationDuration) +
                        " days ended, starting tip jar again");
    model().MarkAsWaitingForActivation();
  }
  return hibernationEndTime();
}

// Counts from the store's record of the last purchase of this offer, not from a date in the jar's
// model. Without an offer there is nothing to count from, so the date returned is empty and the
// cooldown goes on.
DateTime TipJarManager::TryEndCooldown() {
  const auto* offer = definition()->m_storeProductDefinition.value();
  const auto& store = Injection::Need<IStoreManager>();
  if (!offer) return {};
  const DateTime end =
      store.GetProductReport(offer).totals.lastPurchaseTimestamp + definition()->m_cooldownDuration;
  const auto now = serverTime();
  if (now && end < *now) {
    Log::MessageRelease("[TipJarManager] Cooldown of " +
                        std::to_string(int64_t(definition()->m_cooldownDuration.totalHours() * 60)) +
                        " minutes ended, starting tip jar again");
    model().MarkAsWaitingForActivation();
  }
  return end;
}

// Shows or hides the offer in the store through its presentation rule. A jar without a rule is
// left as it is.
void TipJarManager::setPresented(bool isPresented) {
  const auto* rule = definition() ? definition()->m_storePresentationRule.value() : nullptr;
  auto& bank = Injection::Need<IBank>();
  if (!rule) return;
  if (isPresented) {
    bank.ActivatePresentationRule(*rule);
  } else {
    bank.DeactivatePresentationRule(*rule);
  }
}

// Takes the tip points out of the reward flights once the full jar has been shown on this visit.
// Other rewards in the same flight stay.
void TipJarManager::dropTips(MergerRewardUISequenceQueue& sequence) const {
  if (!hasShownOverflowing) return;
  for (const Ref<AbstractQueueItem>& step : sequence.GetItems()) {
    auto* flights = dynamic_cast<MergerRewardFlyQueueItem*>(step.get());
    if (!flights) continue;
    // Collected first and removed afterwards, since removing inside the loop would change the list
    // it walks through.
    std::vector<AbstractFlyRewardItem*> superfluous;
    for (const auto& item : flights->items()) {
      if (item && dynamic_cast<const RewardItemTipJarPoint*>(item->rewardItem().get()))
        superfluous.push_back(item.get());
    }
    flights->RemoveRewardsFromRewardFlyQueueItem(superfluous);
  }
}

// The answer depends on the status, so whatever opens or closes the jar has to raise
// onModifiersChanged. Empty references in the content are skipped.
std::vector<RewardModifierDefinition*> TipJarManager::GetRewardModifiers() const {
  std::vector<RewardModifierDefinition*> modifiers;
  if (!IsInProgress()) return modifiers;
  for (const auto& modifier : definition()->m_rewardModifiers) {
    if (modifier.value()) modifiers.push_back(modifier.value());
  }
  return modifiers;
}

void addTipJarRewards(RewardsManager& rewards) {
  rewards.AddKind<RewardItemTipJar>(
      nullptr, [](RewardItemTipJar&, const ApplyRewardData&, WalletEventData& wallet) {
        auto& jar = Injection::Need<TipJarManager>();
        auto* gems = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems);
        if (!gems) return Log::Error("There is no tip jar to give");
        // A payment may come when another jar has begun. None is ever sold with less in it than this.
        const int32_t least = TipJarManager::definition() ? TipJarManager::definition()->m_minGemsToBuy : 0;
        // Fixed before SetPurchaseComplete, because the amount depends on the status which that
        // call changes. With a minimum of 50, a jar holding 30 pays 50 and one holding 120 pays
        // 120.
        const int32_t amount = std::max(jar.GetCurrentTipJarRewardAmount(), least);
        Log::MessageRelease("[RewardsManager] Awarding entire tip jar: " + std::to_string(amount) + " gems");
        gems->AddToValue(float(amount), false);
        wallet.Add(CurrencyName::FromEnum(CurrencyId::Gems), amount);
        jar.SetPurchaseComplete();
        // The player is told what lay in it.
        if (jar.GetCurrentTipJarRewardAmount() < amount && tips()) tips()->SetValue(float(amount), false);
      });
  rewards.AddKind<RewardItemSupportTipJarInProgress>(
      nullptr, [](RewardItemSupportTipJarInProgress&, const ApplyRewardData&, WalletEventData&) {
        TipJarModel& jar = Injection::Need<PlayerModel>().tipJar;
        // A jar in Cooldown has been paid out already, so it isn't opened again.
        if (jar.tipJarStatus() != TipJarStatus::Cooldown) jar.RevertToStateBeforePurchase();
      });
}

}  // namespace mirrowen
