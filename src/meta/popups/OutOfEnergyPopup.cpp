#include "meta/popups/OutOfEnergyPopup.h"

#include <charconv>

#include "board/grid/GridEvents.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/settings/TimerDefinitions.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "store/IBank.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(OutOfEnergyPopup,
               DefaultSoundsPopupBase,
               (m_costCurrencyContent,
                m_energyRewardAmountLabel,
                m_labelRechargeAmount,
                m_labelRechargeTime,
                m_labelRechargeDescription),
               (OnPurchaseButton))

Ref<PopupInstance> OutOfEnergyPopup::Show(CurrencyId energyType) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* looks = Injection::Get<RewardSettingsController>();
  if (!popups || !looks) return nullptr;
  auto parameters = make<PopupInstanceParameters<OutOfEnergyPopup>>();
  parameters->SetupFunction = [energyType](OutOfEnergyPopup& popup) { popup.m_energy = energyType; };
  return popups->ShowPopup<OutOfEnergyPopup>(looks->GetOutOfEnergyPopupForCurrencyId(energyType), parameters);
}

static std::string digits(float number) {
  char text[32];
  return std::string(text, std::to_chars(text, text + sizeof text, number).ptr);
}

static bool isFreeByLesson() {
  const auto* tutorials = Injection::Get<ITutorialManager>();
  return tutorials && tutorials->IsFreePurchase(TutorialPurchase::Energy);
}

void OutOfEnergyPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  m_hasPurchased = false;
  if (isFreeByLesson()) {
    m_costCurrencyContent->SetFree(CurrencyId::Gems);
  } else if (const auto cost = Injection::Get<CurrencyManager>()->GetEnergyRefillCost(m_energy)) {
    m_costCurrencyContent->SetValue(*cost);
  }
  int32_t amount = 0;
  if (const auto* refill = CMS::currency()->GetEnergyRefillCostSettings(m_energy)) {
    for (const Ref<RewardItem>& item : refill->m_energyRefillReward) amount += item->m_rewardAmount;
  }
  m_energyRewardAmountLabel->m_text = std::to_string(amount);

  const auto* timers = Injection::Get<TimersManager>();
  const TimerState* timer = timers ? timers->GetPriorityTimerForCurrency(m_energy) : nullptr;
  const auto* recharge =
      timer ? dynamic_cast<const EnergyRechargeTimerDefinition*>(&timer->definition()) : nullptr;
  if (!recharge) return;
  m_labelRechargeAmount->m_text = "+" + digits(recharge->m_rechargeValue);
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
  auto* bank = Injection::Get<IBank>();
  if (!bank) return;
  const auto result = make<OutOfEnergyPopupResult>();
  result->purchasedEnergy = m_hasPurchased;
  result->energyType = m_energy;
  bank->InvokeTriggerPlacement(StorePlacementId::Popup_Energy_CloseTrigger, result.get());
}

void OutOfEnergyPopup::OnPurchaseButton() {
  if (m_hasPurchased) return;
  if (isFreeByLesson()) {
    PerformEnergyReward(RewardContext::Free());
    return Close();
  }
  auto& wallet = *Injection::Get<CurrencyManager>();
  const Ref<CurrencyAmount> cost = wallet.GetEnergyRefillCost(m_energy);
  if (!cost || !CMS::currency()->GetEnergyRefillCostSettings(m_energy)) return;
  float missing = 0;
  if (!wallet.CanAffordToSpendCurrency(cost->m_currency, float(cost->m_amount), &missing)) {
    return NotEnoughGemsPopup::ShowPopup(int32_t(missing), cost->m_amount, NotEnoughGemsContext::Energy);
  }
  const float before = wallet.GetCurrency(m_energy)->GetValue();
  PerformEnergyReward(RewardContext::InGameCost(CurrencyId::Gems));
  wallet.SpendCurrency(cost->m_currency, float(cost->m_amount), false, "energy");
  BoughtEnergyEvent event;
  event.cost = cost;
  event.energyType = m_energy;
  event.amount = int32_t(wallet.GetCurrency(m_energy)->GetValue() - before);
  if (auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta)) bus->Dispatch(event);
  Close();
}

void OutOfEnergyPopup::PerformEnergyReward(RewardContext context) {
  const auto* refill = CMS::currency()->GetEnergyRefillCostSettings(m_energy);
  m_hasPurchased = true;
  const RewardReason reason = m_energy == CurrencyId::ArcadeEnergy    ? RewardReasonEnergyRefill::Arcade()
                              : m_energy == CurrencyId::ToyshopEnergy ? RewardReasonEnergyRefill::Toyshop()
                                                                      : RewardReasonEnergyRefill::Main();
  const ApplyRewardData grant(
      refill->m_energyRefillReward, context, reason, object().name, {}, RewardSource::EnergyRefill);
  const auto flight = Injection::Get<RewardsManager>()->ApplyRewardWithRewardUIQueue(
      grant, {&m_energyRewardAmountLabel->object()}, FlySourceType::Core);
  Injection::Get<CurrencyManager>()->IncrementEnergyRefillCount(m_energy);
  MergerUIRewardController::Play(flight.get());
}

}  // namespace mirrowen
