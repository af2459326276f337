#pragma once

#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// Leads to the store for a newer version of the game. One that is required can't be closed.
class ForceUpdatePopupController final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> CloseButton;
  // Offers the page with help, where there is one for this player.
  std::vector<Weak<SceneObject>> TroubleshootContent;

  void SetRequired(bool required);

  // The buttons.
  void NavigateToStore();
  void NavigateToHelp();

 protected:
  void DoPlace() override;
  void DoCompleteShow() override;

 private:
  bool m_required = false;
};

}  // namespace mirrowen
