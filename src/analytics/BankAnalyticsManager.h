#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "services/WalletEventData.h"

namespace mirrowen {

// Tells analytics the player's way through the shop: what was looked at, bought, and what became of payments.
// Counts the traits that follow from purchases.
class BankAnalyticsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  void Initialize() override;

 private:
  WalletEventData m_lastGrant;  // of what was paid for with money
};

}  // namespace mirrowen
