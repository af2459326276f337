#pragma once

#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Clears the screen for something that wants it all, such as a cutscene: no HUD, no counters, no bubbles, no
// board, and only popups that belong to cutscenes. Every Enable needs its Disable.
class HudVisibilityInterceptor final : public Object, public IUiShowHideInterceptor {
 public:
  // The name tells, in a debugger, who it is. Without one all popups may come.
  explicit HudVisibilityInterceptor(std::string blockerName = {});

  void Enable();
  void Disable();

  bool CanShow(IUiShowHide&) override { return false; }

 private:
  const std::string m_name;
  Ref<PopupBlocker> m_popupBlocker;
};

}  // namespace mirrowen
