#pragma once

#include "ui/framework/PopupBase.h"

namespace mirrowen {

// The base of nearly every popup of the game: it is heard when it comes and when it goes.
class DefaultSoundsPopupBase : public PopupBase {
 public:
  static const ComponentType Type;

 protected:
  void DoShow() override;
  void DoHide() override;
  void onDestroyed() override;
  // For buttons that do more than close.
  static void playClick();
};

}  // namespace mirrowen
