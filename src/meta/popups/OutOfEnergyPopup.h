#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CurrencyButtonContent;
class PopupInstance;
class RewardContext;
enum class RewardedAdEndState : int32_t;

// What became of the popup, for offers that follow it.
struct OutOfEnergyPopupResult : Object {
  bool purchasedEnergy = false;
  CurrencyId energyType = CurrencyId::Energy;
};

// The board wants energy, and there is none left: sells a refill for gems, and tells when more comes by
// itself. The price grows with every refill of the day.
class OutOfEnergyPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Not there while a lesson waits for the refill to be taken.
  Weak<SceneObject> m_close;
  Weak<CurrencyButtonContent> m_costCurrencyContent;
  Weak<Label> m_energyRewardAmountLabel, m_labelRechargeAmount, m_labelRechargeTime,
      m_labelRechargeDescription;

  // Some energy for an ad, and a lower price for another one. Each is there while there is such an ad.
  Weak<SceneObject> m_adOffer, m_adsDiscountLocked;
  Weak<Label> m_energyRewardAmountLabelAds, m_labelAdsDiscountLocked;
  // In place of both once one has failed, until the popup is shown again.
  Weak<SceneObject> m_adsFailed;
  // Beside the price for as long as it is the lower one.
  Weak<SceneObject> m_adsDiscountReady;
  Weak<Label> m_labelAdsDiscountReady;

  // Null without a screen.
  static Ref<PopupInstance> Show(CurrencyId energyType);

  // The buttons.
  void OnPurchaseButton();
  void OnPlayAdButton();
  void OnPlayEnergyDiscountAdButton();

 protected:
  void DoShow() override;
  void DoCompleteClose() override;

 private:
  void showPrice();
  void showAds();
  void noteAdEnd(RewardedAdEndState end);
  Ref<CurrencyAmount> GetEnergyRefillCost() const;
  bool IsAdsEnergyDiscountAvailable() const;
  bool IsAdsEnergyDiscountActive() const;
  void PerformEnergyReward(RewardContext context);

  CurrencyId m_energy = CurrencyId::Energy;
  Ref<CurrencyAmount> m_price;  // as it stands on the button
  bool m_hasPurchased = false, m_hasAdFailed = false;
};

}  // namespace mirrowen
