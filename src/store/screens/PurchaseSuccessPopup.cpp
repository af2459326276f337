#include "store/screens/PurchaseSuccessPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Layout.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardContents.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "store/framework/StoreProduct.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(PurchaseSuccessPopup, DefaultSoundsPopupBase, (m_rewards))

void PurchaseSuccessPopup::Initialise(const StoreProduct& product,
                                      const Ref<MergerRewardUISequenceQueue>& queue) {
  MergerUIRewardController::Play(m_sequence.get());
  m_sequence = queue;
  m_itemProduct = &product;
  if (!m_rewards) return;
  m_rewards->SetRewards(product.GetRewards());
  // What they may hold was asked before they were bought.
  for (const SceneObject* cell : m_rewards->cells()) {
    if (auto* contents = cell->findBelow<RewardContentsButton>()) contents->object().setActive(false);
  }
  // Four look better in a square.
  if (auto* grid = m_rewards->object().find<GridLayout>()) {
    grid->m_columns = m_rewards->cells().size() == 4 ? 2 : 3;
  }
}

void PurchaseSuccessPopup::DoShow() {
  Injection::Need<SoundPlayer>().PlayPurchaseSuccessfulSound();
  DefaultSoundsPopupBase::DoShow();
}

void PurchaseSuccessPopup::DoHide() {
  if (const auto sequence = std::exchange(m_sequence, nullptr)) {
    if (m_rewards) sequence->ResetPosition(m_rewards->cells(), false);
    MergerUIRewardController::Play(sequence.get());
  }
  DefaultSoundsPopupBase::DoHide();
}

}  // namespace mirrowen
