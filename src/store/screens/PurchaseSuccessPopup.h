#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class RewardsPanel;
class StoreProduct;

// Shows what was bought. When it closes, the goods fly from here to where they belong.
class PurchaseSuccessPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_rewards;

  const StoreProduct* product() const { return m_itemProduct.get(); }
  // The queue may be null.
  void Initialise(const StoreProduct& product, const Ref<MergerRewardUISequenceQueue>& queue);

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  Ref<MergerRewardUISequenceQueue> m_sequence;
  Weak<const StoreProduct> m_itemProduct;
};

}  // namespace mirrowen
