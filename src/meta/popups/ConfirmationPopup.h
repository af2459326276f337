#pragma once

#include <functional>
#include <string>

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// A question with two answers.
class ConfirmationPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_popupTitle;
  Weak<Button> m_confirmButton, m_cancelButton;

  // One of them runs, once; none when the popup closes in another way.
  void Initialise(const std::string& title,
                  std::function<void()> confirmAction,
                  std::function<void()> cancelAction);

 private:
  void OnOptionSelected(const std::function<void()>& action);
};

}  // namespace mirrowen
