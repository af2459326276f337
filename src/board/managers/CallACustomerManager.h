#pragma once

#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"

namespace mirrowen {

class CallACustomerSettings;
class CurrencyAmount;
class DeeplinkDefinition;
class MergePath;
class TutorialDefinition;

// Lets the player call one more customer to the board, for a price that grows with every call until the next
// day. Only boards whose order settings say so have a bell, and only while the feature is on.
class CallACustomerManager final : public AbstractBoardManagerComponent {
 public:
  // Not while its pictures are still to come.
  bool IsActive() const;
  // Null on a board without a bell.
  const DeeplinkDefinition* deeplinkDefinition() const;

  // Of the next call.
  Ref<CurrencyAmount> GetNextCost();
  // Who called pays afterwards. False when nobody came.
  bool CreateCallACustomerOrder(bool isFree);
  // Somebody who was called still waits for the order.
  bool HasActiveCallACustomerOrder() const;
  bool ShouldShowDeeplink() const { return IsActive() && !HasActiveCallACustomerOrder(); }
  void ShowCallACustomerPopup();
  // Of what the last one wanted; null for none.
  MergePath* GetLastUsedMergePath() const;
  // That the bell is there, and what it does.
  std::vector<TutorialDefinition*> GetTutorials() const;

 private:
  void OnInitialize() override;
  void OnDestroy() override;
  void StartupManager();
  Ref<CurrencyAmount> costAfter(int32_t calls) const;

  Weak<const CallACustomerSettings> m_settings;
  bool m_isOn = false;
};

}  // namespace mirrowen
