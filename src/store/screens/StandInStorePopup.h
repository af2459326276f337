#pragma once

#include "store/bank/MockIAPService.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// Where other machines ask for a password and take the money: says that here nobody does.
class StandInStorePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_price;

  // For MockIAPService::ask. Without a screen the answer is yes.
  static void Ask(const IIAPService::Product& product, MockIAPService::Answer answer);

  // Of the template's buttons.
  void OnBuy();

 protected:
  void DoCompleteClose() override;

 private:
  MockIAPService::Answer m_answer;
  bool m_isBought = false;
};

}  // namespace mirrowen
