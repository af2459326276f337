#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

struct CurrencyChangedEvent;

// Turns what happens around the boards into events for analytics: the story, customers, what is earned and
// spent. Counts the traits that follow from it, and leaves word of how far the player is for reports of
// errors.
class MetaAnalyticsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  void Initialize() override;

 private:
  void listenToStory();
  void listenToCustomers();
  void listenToWallet();
  void listenForReports();
  void onCurrencyChanged(const CurrencyChangedEvent& changed);
  void onCoinsChanged(int32_t coins);

  int32_t m_lastKnownCoins = 0;
  int32_t m_taskIndexWhenLastRequiredCoinsReached = -1;
  // Not again before there was some.
  bool m_canRaiseOutOfEnergyEvent = false;
};

}  // namespace mirrowen
