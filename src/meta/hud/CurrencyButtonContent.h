#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AssetImage;

// The price on a button: the currency's picture and the number, or a word for what costs nothing now. The
// button takes no tap that wasn't meant for it.
class CurrencyButtonContent final : public Component {
 public:
  static const ComponentType Type;

  Weak<AssetImage> m_icon;
  Weak<Label> m_costLabel;
  Weak<SceneObject> m_freeLabel;

  void SetValue(const CurrencyAmount& cost) { SetValue(cost.m_currency, cost.m_amount); }
  void SetValue(CurrencyId currency, int32_t cost);
  // Which currency it would cost otherwise is still seen.
  void SetFree(CurrencyId currency);
  // What the player gets for the tap: "+5".
  void SetGain(CurrencyId currency, int32_t amount);
  // What it costs: 0 for a gift, and for a gain.
  int32_t GetCost(CurrencyId currency) const { return currency == m_currency ? m_cost : 0; }

 protected:
  void onCreated() override;

 private:
  void show(CurrencyId currency, bool isFree, const std::string& text);

  CurrencyId m_currency = CurrencyId::None;
  int32_t m_cost = 0;
};

}  // namespace mirrowen
