#pragma once

#include "engine/timeline/PlayableDirector.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class RewardsPanel;
class StoreProduct;

// Shows what was bought. When it closes, the goods fly from here to where they belong.
class PurchaseSuccessPopup : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_rewards;

  const StoreProduct* product() const { return m_itemProduct.get(); }
  // The queue may be null.
  virtual void Initialise(const StoreProduct& product, const Ref<MergerRewardUISequenceQueue>& queue);

 protected:
  void DoShow() override;

 private:
  Weak<const StoreProduct> m_itemProduct;
};

// Several things at once come as the parcel that was sold. A tap, or the back key, unpacks it.
class PurchaseBundleSuccessPopup final : public PurchaseSuccessPopup, public IBackButtonHook {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_productContainer;
  // One of them is seen: the parcel with all that belongs to it, or what was inside.
  Weak<SceneObject> m_open, m_take;
  Weak<PlayableDirector> m_unpacks;

  void Initialise(const StoreProduct& product, const Ref<MergerRewardUISequenceQueue>& queue) override;
  // Of the parcel's button.
  void OnTapToShowBundleContents();

  Action DesiredAction() const override { return isShown() ? Action::Use : Action::None; }
  void InvokeHook() override;

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  void showContents(bool areShown);

  bool m_isDisplayingItems = false;
};

// By what name the platform's store knows a purchase, for those who had to wait for their goods and may have
// asked there.
class PurchaseInfoDisplay final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_idLabel;

  // In that popup, where it has room for one; hidden for an empty id.
  static void Show(const PopupBase& popup, const std::string& orderId);
};

}  // namespace mirrowen
