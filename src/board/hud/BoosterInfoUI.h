#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Says which booster an object of a screen tells about.
class BoosterInfoUI final : public Component {
 public:
  static const ComponentType Type;

  CurrencyId m_boosterType = CurrencyId::None;
};

}  // namespace mirrowen
