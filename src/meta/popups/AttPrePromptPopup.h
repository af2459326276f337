#pragma once

#include <functional>

#include "services/TrackingPermissions.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// Explains what the device is about to ask: whether ads may follow the player.
class AttPrePromptPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // `complete` hears what holds once the player has decided.
  static void ShowPopupOnLoadingScreen(std::function<void(TrackingPermissionStatus)> complete);

  // The buttons.
  void OnAllow() { (void)ask(); }
  void OnMaybeLater() { end(TrackingPermissions::GetTrackingPermissionStatus()); }

 private:
  Async<> ask();
  void end(TrackingPermissionStatus status);

  std::function<void(TrackingPermissionStatus)> m_onComplete;
};

}  // namespace mirrowen
