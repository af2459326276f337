#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CurrencyStat;
class EnergyRefillCostSettings;
class PopupInstance;

// The board wants energy, and there is none left: sells a refill for gems, and tells when more comes by
// itself. The price grows with every refill of the day.
class OutOfEnergyPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_costLabel, m_energyRewardAmountLabel, m_labelRechargeAmount, m_labelRechargeTime,
      m_labelRechargeDescription;

  // Null without a screen.
  static Ref<PopupInstance> Show(CurrencyId energyType);

  // The button.
  void OnPurchaseButton();

 protected:
  void DoShow() override;

 private:
  void PerformEnergyReward();

  CurrencyId m_energy = CurrencyId::Energy;
};

}  // namespace mirrowen
