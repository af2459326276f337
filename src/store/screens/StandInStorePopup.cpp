/*
 * Puts a product's price before the player and passes on whether it was bought. OnBuy only sets a
 * flag and closes; the answer goes out from DoCompleteClose, which other ways of closing reach
 * with the flag still false.
 */
#include "store/screens/StandInStorePopup.h"

#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(StandInStorePopup, DefaultSoundsPopupBase, (m_price), (OnBuy))

void StandInStorePopup::Ask(const IIAPService::Product& product, MockIAPService::Answer answer) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<StandInStorePopup>(
      guidOfPath("templates/StandInStorePopup"),
      [product, answer = std::move(answer)](StandInStorePopup& popup) {
        popup.m_answer = answer;
        // Clears what an earlier showing may have left.
        popup.m_isBought = false;
        popup.m_price->m_text = product.metadata.localizedPriceString;
      },
      &DefaultLayers::Settings);
}

void StandInStorePopup::OnBuy() {
  m_isBought = true;
  Close();
}

// However it closes, the store hears.
void StandInStorePopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  // Emptied before the call, so that each question is answered once, even if the answer leads to a
  // new one.
  if (const auto answer = std::exchange(m_answer, nullptr)) answer(m_isBought);
}

}  // namespace mirrowen
