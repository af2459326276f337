/*
 * Ties one action to each of two buttons and runs the chosen one before closing. Initialise can be
 * called again for a new question, as it drops the former listeners first.
 */
#include "meta/popups/ConfirmationPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"

namespace mirrowen {

SCREEN_TYPE(ConfirmationPopup, DefaultSoundsPopupBase, (m_popupTitle, m_confirmButton, m_cancelButton))

void ConfirmationPopup::Initialise(const std::string& title,
                                   std::function<void()> confirmAction,
                                   std::function<void()> cancelAction) {
  m_popupTitle->m_text = title;
  stopListening();
  m_confirmButton->clicked.add(*this,
                               [this, action = std::move(confirmAction)] { OnOptionSelected(action); });
  m_cancelButton->clicked.add(*this, [this, action = std::move(cancelAction)] { OnOptionSelected(action); });
}

void ConfirmationPopup::OnOptionSelected(const std::function<void()>& chosen) {
  // Copied because the reference points into the listener's own closure, which stopListening may
  // destroy. An empty action just closes the popup.
  const std::function<void()> action = chosen;
  stopListening();
  if (action) action();
  Close();
}

}  // namespace mirrowen
