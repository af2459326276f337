#pragma once

#include <string>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The game's version and the code by which the support knows the player, on the loading screen. Five quick
// taps on it open the page with help: the way out for those who never get past that screen.
class LoadingAppSupportTextLabel final : public Component {
 public:
  static const ComponentType Type;

  Weak<engine::Label> Label;
  Weak<engine::Button> Button;

 protected:
  void onCreated() override;
  void update() override;

 private:
  void OnHelpButton();
  void showText();

  std::string m_playerId, m_supportCode;
  int32_t m_clickCount = 0;
  double m_lastTap = 0;
};

}  // namespace mirrowen
