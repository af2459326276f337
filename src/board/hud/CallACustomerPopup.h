#pragma once

#include "engine/Math.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CallACustomerDeeplink;
class CallACustomerManager;
class CurrencyAmount;
class CurrencyButtonContent;
class GameplayOrder;
class MergerUIGoalsController;

// Offers to ring the bell. Once the player has paid, the bell flies to the counter and is gone with a puff,
// and there stands the customer.
class CallACustomerPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Not there while a lesson waits for the bell to be rung.
  Weak<SceneObject> m_close;
  Weak<CurrencyButtonContent> m_costButton;
  Weak<SceneObject> m_animatedBell;
  // Its state "bell_poof".
  Weak<Animator> m_bellAnimationGraphic;

  void SetupPopup(CallACustomerManager& manager);
  void OnButtonPressed();

 protected:
  void DoPlace() override;
  void DoCompleteClose() override;

 private:
  bool isFree() const;
  static MergerUIGoalsController* goals();
  void showPrice();
  void setPurchased(bool purchased);
  void ringBell();
  // The customer may come now.
  void onBellArrived();

  Weak<CallACustomerManager> m_manager;
  Ref<CurrencyAmount> m_cachedCost;
  Weak<CallACustomerDeeplink> m_deeplink;
  Ref<GameplayOrder> m_order;
  Vector3 m_bellStartingPosition;
  Ref<Tween> m_tween;
};

}  // namespace mirrowen
