#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The till of the stall: how many coins are in it.
class CoreCounterTillController final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_coinAmountLabel;
  Weak<Animator> m_tillAnimator;

  void ShowCoins(int32_t value);

 private:
  int32_t m_shownCoins = -1;
};

}  // namespace mirrowen
