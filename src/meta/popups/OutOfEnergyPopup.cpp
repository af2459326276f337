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
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(OutOfEnergyPopup,
               DefaultSoundsPopupBase,
               (m_costLabel,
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

void OutOfEnergyPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  if (const auto cost = Injection::Get<CurrencyManager>()->GetEnergyRefillCost(m_energy)) {
    m_costLabel->m_text = std::to_string(cost->m_amount);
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

void OutOfEnergyPopup::OnPurchaseButton() {
  auto& wallet = *Injection::Get<CurrencyManager>();
  const Ref<CurrencyAmount> cost = wallet.GetEnergyRefillCost(m_energy);
  if (!cost) return;
  float missing = 0;
  if (!wallet.CanAffordToSpendCurrency(cost->m_currency, float(cost->m_amount), &missing)) {
    return NotEnoughGemsPopup::ShowPopup(int32_t(missing), cost->m_amount, NotEnoughGemsContext::Energy);
  }
  const float before = wallet.GetCurrency(m_energy)->GetValue();
  PerformEnergyReward();
  wallet.SpendCurrency(cost->m_currency, float(cost->m_amount), false, "energy");
  BoughtEnergyEvent event;
  event.cost = cost;
  event.energyType = m_energy;
  event.amount = int32_t(wallet.GetCurrency(m_energy)->GetValue() - before);
  if (auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta)) bus->Dispatch(event);
  Close();
}

void OutOfEnergyPopup::PerformEnergyReward() {
  const auto* refill = CMS::currency()->GetEnergyRefillCostSettings(m_energy);
  if (!refill) return;
  const RewardReason reason = m_energy == CurrencyId::ArcadeEnergy    ? RewardReasonEnergyRefill::Arcade()
                              : m_energy == CurrencyId::ToyshopEnergy ? RewardReasonEnergyRefill::Toyshop()
                                                                      : RewardReasonEnergyRefill::Main();
  const ApplyRewardData grant(refill->m_energyRefillReward,
                              RewardContext::InGameCost(CurrencyId::Gems),
                              reason,
                              object().name,
                              {},
                              RewardSource::EnergyRefill);
  const auto flight = Injection::Get<RewardsManager>()->ApplyRewardWithRewardUIQueue(
      grant, {&m_energyRewardAmountLabel->object()}, FlySourceType::Core);
  Injection::Get<CurrencyManager>()->IncrementEnergyRefillCount(m_energy);
  MergerUIRewardController::Play(flight.get());
}

}  // namespace mirrowen
