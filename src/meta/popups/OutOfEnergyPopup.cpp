/*
 * Sells an energy refill for gems, gives some energy for a watched ad, and lets another ad lower
 * the gem price. Show() picks the look and hands over the energy type; DoShow() fills in price,
 * offers and recharge lines, and the timers' tick keeps price and offers current. What the button
 * shows is kept in m_price, and that is what a purchase charges. The discount lives in the
 * player's save, for each energy by itself, so it outlasts the popup. Closing tells the store
 * whether energy was obtained.
 */
#include "meta/popups/OutOfEnergyPopup.h"

#include "board/grid/GridEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "save/player/PlayerModel.h"
#include "services/Analytics.h"
#include "state/DailyUtil.h"
#include "store/IBank.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(OutOfEnergyPopup,
            DefaultSoundsPopupBase,
            (m_close,
             m_costCurrencyContent,
             m_energyRewardAmountLabel,
             m_labelRechargeAmount,
             m_labelRechargeTime,
             m_labelRechargeDescription,
             m_adOffer,
             m_adsDiscountLocked,
             m_energyRewardAmountLabelAds,
             m_labelAdsDiscountLocked,
             m_adsFailed,
             m_adsDiscountReady,
             m_labelAdsDiscountReady),
            (OnPurchaseButton, OnPlayAdButton, OnPlayEnergyDiscountAdButton))

// Who has run out for the first time is taught about it on the main board, with a refill for nothing.
static bool isLessonNext(CurrencyId energy) {
  static const CmsId lesson = CmsId::parse("Game-OutOfEnergy");
  const auto* board = Injection::Get<IGridHandler>();
  const auto* lessons = Injection::Get<ITutorialManager>();
  // Board and lessons may both be missing, so each is tested before it is used. Anything below 1
  // counts as run out: 0.5 passes, 1 does not.
  return energy == CurrencyId::Energy && board && board->isShown() &&
         board->boardManager()->boardId() == BoardId::Default && lessons && lessons->isEnabled() &&
         !lessons->hasActiveTutorial() && !lessons->IsTutorialCompleted(lesson) &&
         Injection::Need<CurrencyManager>().GetCurrency(energy)->GetValue() < 1;
}

Ref<PopupInstance> OutOfEnergyPopup::Show(CurrencyId energyType) {
  // Callers must be ready for null here too: while the lesson comes next, no popup is opened.
  if (isLessonNext(energyType)) return nullptr;
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const auto& looks = Injection::Need<RewardSettingsController>();
  return popups.ShowPopup<OutOfEnergyPopup>(
      looks.GetOutOfEnergyPopupForCurrencyId(energyType),
      [energyType](OutOfEnergyPopup& popup) { popup.m_energy = energyType; });
}

// An energy without a case of its own counts as the main one, as it does in adsFor().
static RewardReason reasonOf(CurrencyId energy) {
  return energy == CurrencyId::ArcadeEnergy    ? RewardReasonEnergyRefill::Arcade()
         : energy == CurrencyId::ToyshopEnergy ? RewardReasonEnergyRefill::Toyshop()
                                               : RewardReasonEnergyRefill::Main();
}

static bool isFreeByLesson(CurrencyId energy) {
  return energy == CurrencyId::Energy &&
         Injection::Need<ITutorialManager>().IsFreePurchase(TutorialFreePurchaseId::Energy);
}

// After an event, nobody needs its own energy. Some events take the market's, which stays.
static bool isTooLate(CurrencyId energy) {
  // Only a board that is there and has closed makes it too late. Without a board manager the sale
  // goes on.
  const auto* board = Injection::Get<IBoardManager>();
  return energy != CurrencyId::Energy && board && !board->isOpen();
}

struct EnergyAds {
  RewardedAdType refill, discount;
};

static EnergyAds adsFor(CurrencyId energy) {
  using enum RewardedAdType;
  switch (energy) {
    case CurrencyId::ArcadeEnergy:
      return {ArcadeEnergy, ArcadeEnergyDiscount};
    case CurrencyId::ToyshopEnergy:
      return {ToyshopEnergy, ToyshopEnergyDiscount};
    default:
      return {MainEnergy, MainEnergyDiscount};
  }
}

// Null where the placement has no config. GetEnergyRefillCost() and showPrice() read from it only
// after IsAdsEnergyDiscountActive() has found it.
static const AdEnergyDiscountPlacementConfig* discountOf(CurrencyId energy) {
  return Injection::Need<AdsManager>().GetAdPlacementConfig<AdEnergyDiscountPlacementConfig>(
      adsFor(energy).discount);
}

// The cycle that the refill's own reset schedule is in, or 0 without settings. setDiscount()
// stores it, and IsAdsEnergyDiscountActive() checks the stored one against the schedule.
static int32_t cycleOf(CurrencyId energy) {
  const auto* settings = CMS::currency()->GetEnergyRefillCostSettings(energy);
  return settings ? DailyUtil::CalculateCyclesForPrices(settings->m_resetSchedule.value()) : 0;
}

// Earned by an ad, it holds for one refill, until the day is over.
bool OutOfEnergyPopup::IsAdsEnergyDiscountActive() const {
  const auto& refills = Injection::Need<PlayerModel>().currency.GetEnergyCostRefill(m_energy);
  // The saved flag is not cleared when the day turns. It is the stored cycle that makes an old
  // discount void, without a write to the save.
  return discountOf(m_energy) && refills.m_discountActive &&
         !DailyUtil::HasBegunSince(refills.m_lastCycleDiscountActive, cycleOf(m_energy));
}

bool OutOfEnergyPopup::IsAdsEnergyDiscountAvailable() const {
  const auto* discount = discountOf(m_energy);
  // There is no second discount on top of an active one. A one-time discount is offered only while
  // no refill has been counted; any other may come back after a purchase has used it up.
  return discount && discount->m_energyDiscountValue > 0 && !IsAdsEnergyDiscountActive() &&
         (!discount->m_oneTimeEnergyDiscount ||
          Injection::Need<CurrencyManager>().GetEnergyRefillCount(m_energy) == 0);
}

static void setDiscount(CurrencyId energy, bool isActive) {
  auto& player = Injection::Need<PlayerModel>();
  auto& refills = player.currency.GetEnergyCostRefill(energy);
  refills.m_discountActive = isActive;
  // Written only when the discount starts. Once the flag is off, the old cycle no longer matters
  // and may stay.
  if (isActive) refills.m_lastCycleDiscountActive = cycleOf(energy);
  player.RegisterChange();
}

Ref<CurrencyAmount> OutOfEnergyPopup::GetEnergyRefillCost() const {
  const Ref<CurrencyAmount> price = Injection::Need<CurrencyManager>().GetEnergyRefillCost(m_energy);
  if (!price || !IsAdsEnergyDiscountActive()) return price;
  // The lower price goes into a new object, so the one that the currency manager handed out keeps
  // its full amount.
  const auto reduced = make<CurrencyAmount>();
  reduced->m_currency = price->m_currency;
  // The cast drops the fraction of what is taken off, not of the price. With 15 gems and a
  // discount of 0.5, 7.5 becomes 7, and the player pays 8.
  reduced->m_amount =
      price->m_amount - int32_t(discountOf(m_energy)->m_energyDiscountValue * float(price->m_amount));
  return reduced;
}

static std::string percentOf(CurrencyId energy) {
  // The fraction of a percent is dropped: 0.5 reads "-50%", and 0.125 reads "-12%".
  return "-" + std::to_string(int32_t(discountOf(energy)->m_energyDiscountValue * 100)) + "%";
}

void OutOfEnergyPopup::showPrice() {
  setActive(m_close, !isFreeByLesson(m_energy) || !isLessonOn());
  const bool isLower = !isFreeByLesson(m_energy) && IsAdsEnergyDiscountActive();
  setActive(m_adsDiscountReady, isLower);
  if (m_labelAdsDiscountReady && isLower) m_labelAdsDiscountReady->m_text = percentOf(m_energy);
  // OnPurchaseButton() charges this very amount unless the refill is free. A null price leaves the
  // button's content as it was, and pressing it then buys nothing.
  m_price = GetEnergyRefillCost();
  if (isFreeByLesson(m_energy)) return m_costCurrencyContent->SetFree(CurrencyId::Gems);
  if (m_price) m_costCurrencyContent->SetValue(*m_price);
}

void OutOfEnergyPopup::showAds() {
  const auto& ads = Injection::Need<AdsManager>();
  const EnergyAds types = adsFor(m_energy);
  // A free refill needs no ads beside it, and after a failure both offers go at once, whichever of
  // the two ads it was.
  const bool showsAds = !isFreeByLesson(m_energy) && !m_hasAdFailed;
  const auto* refill = ads.GetAdPlacementConfig<AdEnergyPlacementConfig>(types.refill);
  const bool hasRefill = ads.ShowOffer(m_adOffer, types.refill, showsAds && refill);
  // The texts are written only for an offer that is up, since they read from a config that may be
  // missing.
  if (hasRefill && m_energyRewardAmountLabelAds)
    m_energyRewardAmountLabelAds->m_text = "+" + std::to_string(refill->m_rewardAmount);
  const bool hasDiscount =
      ads.ShowOffer(m_adsDiscountLocked, types.discount, showsAds && IsAdsEnergyDiscountAvailable());
  if (hasDiscount && m_labelAdsDiscountLocked) m_labelAdsDiscountLocked->m_text = percentOf(m_energy);
  setActive(m_adsFailed, m_hasAdFailed);
}

// Whoever closes an ad may still want one.
void OutOfEnergyPopup::noteAdEnd(RewardedAdEndState end) {
  // Added to what was there, so an ad that ends well cannot wipe out an earlier failure; DoShow()
  // does that.
  m_hasAdFailed |= end != RewardedAdEndState::RewardGiven && end != RewardedAdEndState::Dismissed;
  showAds();
}

// False when the placement has no config. The popup then stays open, and the ad does not count as
// failed, because it did end with a reward.
static bool giveForAd(CurrencyId energy, const std::string& popup) {
  const auto* refill =
      Injection::Need<AdsManager>().GetAdPlacementConfig<AdEnergyPlacementConfig>(adsFor(energy).refill);
  if (!refill) {
    Log::MessageRelease("AdsInvestigation: AdConfig is null");
    return false;
  }
  const ApplyRewardData grant(
      {CreateCurrencyReward(energy, refill->m_rewardAmount)}, RewardContext::Ads(), reasonOf(energy), popup);
  const GivenRewards given =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::Core);
  MergerUIRewardController::Play(given.flight.get());
  return true;
}

// Whoever watches an ad gets what it brings, even if the popup has been left meanwhile.
void OutOfEnergyPopup::OnPlayAdButton() {
  if (isTooLate(m_energy)) return Close();
  Injection::Need<AdsManager>().ShowAd(
      adsFor(m_energy).refill,
      [popup = Weak(this), energy = m_energy, name = object().name](RewardedAdEndState end) {
        // The reward comes before any look at the popup. Energy and name are copied into the
        // callback because the popup may be gone when the ad ends.
        const bool isGiven = end == RewardedAdEndState::RewardGiven && giveForAd(energy, name);
        if (!popup || !popup->isShown()) return;
        if (!isGiven) return popup->noteAdEnd(end);
        // Energy from an ad counts as purchased in the result that the close reports. It also
        // makes the purchase button do nothing from here on.
        popup->m_hasPurchased = true;
        popup->Close();
      },
      {.source = "energy"});
}

void OutOfEnergyPopup::OnPlayEnergyDiscountAdButton() {
  if (isTooLate(m_energy)) return Close();
  Injection::Need<AdsManager>().ShowAd(adsFor(m_energy).discount,
                                       [popup = Weak(this), energy = m_energy](RewardedAdEndState end) {
                                         // The discount is saved even if the popup is gone. Unlike
                                         // the ad for energy, this one does not close the popup,
                                         // as the player has yet to buy at the lower price.
                                         if (end == RewardedAdEndState::RewardGiven)
                                           setDiscount(energy, true);
                                         if (!popup) return;
                                         popup->showPrice();
                                         popup->noteAdEnd(end);
                                       },
                                       {.source = "energyDiscount"});
}

void OutOfEnergyPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  m_hasPurchased = m_hasAdFailed = false;
  // The popup may be shown again, and a listener left from the last time would run the tick's work
  // twice.
  stopListening();
  auto& ads = Injection::Need<AdsManager>();
  showPrice();
  // Both start hidden, so that an offer found active further down was put up by showAds() just now
  // and not left over from before.
  setActive(m_adOffer, false);
  setActive(m_adsDiscountLocked, false);
  showAds();
  Injection::Need<TimersManager>().onTick.add(*this, [this] {
    // A new day may lower the price that stands there, and never raises it.
    const Ref<CurrencyAmount> price = GetEnergyRefillCost();
    // A discount that runs out while the popup is open would raise the price. If the button says 8
    // and the new price is 15, it goes on saying 8, and 8 is charged.
    if (price && m_price && price->m_amount < m_price->m_amount) showPrice();
    showAds();  // after one ad, the next takes a while
  });
  // Noted once for each show and only when visible, not on every tick. An offer that turns up on a
  // later tick is not noted here.
  if (m_adOffer && m_adOffer->activeSelf()) ads.NoteOffer(adsFor(m_energy).refill);
  if (m_adsDiscountLocked && m_adsDiscountLocked->activeSelf()) ads.NoteOffer(adsFor(m_energy).discount);
  int32_t amount = 0;
  if (const auto* refill = CMS::currency()->GetEnergyRefillCostSettings(m_energy)) {
    // Adds up all the items, and an empty entry counts as 0: rewards of 100 and 20 read "120".
    for (const Ref<RewardItem>& item : refill->m_energyRefillReward)
      amount += item ? item->m_rewardAmount : 0;
  }
  m_energyRewardAmountLabel->m_text = std::to_string(amount);

  const TimerState* timer = Injection::Need<TimersManager>().GetPriorityTimerForCurrency(m_energy);
  // A timer of another kind counts as none. Both recharge parts are then hidden and their texts
  // left alone. Past the return below, the timer is sure to be there too.
  const auto* recharge =
      timer ? dynamic_cast<const EnergyRechargeTimerDefinition*>(&timer->definition()) : nullptr;
  m_labelRechargeAmount->object().parent()->setActive(recharge);
  m_labelRechargeDescription->object().setActive(recharge);
  if (!recharge) return;
  m_labelRechargeAmount->m_text = "+" + MoravelStringUtil::Digits(recharge->m_rechargeValue);
  // Fills the first such gap in the translated text: "in {TIMER_SHORT}" with "5m" becomes "in 5m".
  // A translation without the gap is shown as it is.
  const auto fill = [](const char* id, std::string_view gap, const std::string& text) {
    std::string result = Loc::GetTranslationById(id);
    if (const size_t at = result.find(gap); at != result.npos) result.replace(at, gap.size(), text);
    return result;
  };
  m_labelRechargeTime->m_text = fill("ui-popup-outofenergy-inforefill-timer-value",
                                     "{TIMER_SHORT}",
                                     Loc::FormatTimeSpanTarget(timer->time()));
  m_labelRechargeDescription->m_text = fill("ui-popup-outofenergy-inforefill-description",
                                            "{TIMER_LONG}",
                                            Loc::FormatTimeSpanLongTarget(timer->time()));
}

// The store may have something for who leaves without energy.
void OutOfEnergyPopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  // The ticks must not go on refreshing a popup that is closed.
  stopListening();
  auto* bank = Injection::Get<IBank>();
  if (!bank) return;
  const auto result = make<OutOfEnergyPopupResult>();
  result->purchasedEnergy = m_hasPurchased;
  result->energyType = m_energy;
  bank->InvokeTriggerPlacement(StorePlacementId::Popup_Energy_CloseTrigger, result.get());
}

void OutOfEnergyPopup::OnPurchaseButton() {
  // Guards against a second press before the popup is gone, which would pay for another refill.
  // PerformEnergyReward() sets the flag.
  if (m_hasPurchased) return;
  // Lives until the method returns, so the reward and the payment both fall within it.
  const AnalyticsEventGroupScope together;
  // Comes before all that has to do with payment: a free refill takes no gems, leaves the discount
  // alone and sends no BoughtEnergyEvent.
  if (isFreeByLesson(m_energy)) {
    PerformEnergyReward(RewardContext::Free());
    Injection::Need<ITutorialManager>().TakeFreePurchase(TutorialFreePurchaseId::Energy);
    return Close();
  }
  if (isTooLate(m_energy)) return Close();
  auto& wallet = Injection::Need<CurrencyManager>();
  // The price is held from before the reward. PerformEnergyReward() raises the refill count, and
  // asking again after that could give the dearer price of the next refill.
  const Ref<CurrencyAmount> cost = m_price;
  // The settings are tested here because PerformEnergyReward() reads the reward straight from
  // them.
  if (!cost || !CMS::currency()->GetEnergyRefillCostSettings(m_energy)) return;
  float rest = 0;
  if (!wallet.CanAffordToSpendCurrency(*cost, &rest)) {
    // Nothing has been given or taken yet and this popup stays open, so the player can press again
    // once there are gems enough.
    return NotEnoughGemsPopup::ShowPopup(int32_t(rest), cost->m_amount, NotEnoughGemsContext::Energy);
  }
  // Must be read before the reward is given, as the event reports the difference: 3 before and 103
  // after make 100.
  const float before = wallet.GetCurrency(m_energy)->GetValue();
  PerformEnergyReward(RewardContext::InGameCost(CurrencyId::Gems));
  wallet.SpendCurrency(cost->m_currency, float(cost->m_amount), false, "energy");
  // Done after every paid refill, whether or not it was cheaper, so one ad never lowers two
  // prices.
  setDiscount(m_energy, false);
  BoughtEnergyEvent event;
  event.cost = cost;
  event.energyType = m_energy;
  event.amount = int32_t(wallet.GetCurrency(m_energy)->GetValue() - before);
  tellMeta(event);
  Close();
}

void OutOfEnergyPopup::PerformEnergyReward(RewardContext context) {
  const auto* refill = CMS::currency()->GetEnergyRefillCostSettings(m_energy);
  m_hasPurchased = true;
  const ApplyRewardData grant(refill->m_energyRefillReward,
                              context,
                              reasonOf(m_energy),
                              object().name,
                              {},
                              RewardSource::EnergyRefill);
  const GivenRewards given = Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(
      grant, {&m_energyRewardAmountLabel->object()}, FlySourceType::Core);
  // Free refills are counted as well as paid ones. Energy from giveForAd() does not come through
  // here, so it leaves the count alone.
  Injection::Need<CurrencyManager>().IncrementEnergyRefillCount(m_energy);
  MergerUIRewardController::Play(given.flight.get());
}

}  // namespace mirrowen
