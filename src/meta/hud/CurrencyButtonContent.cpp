/*
 * Puts a price, a free word or a gain on a button. SetValue, SetFree and SetGain go through show,
 * which switches between the two labels and finds the picture in the reward settings. The cost
 * kept beside them answers GetCost and is non-zero only after SetValue with a price.
 */
#include "meta/hud/CurrencyButtonContent.h"

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "economy/CurrencyName.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/input/InputGuards.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(CurrencyButtonContent, Component, (m_icon, m_costLabel, m_freeLabel))

void CurrencyButtonContent::onCreated() {
  auto* button = object().findAbove<Button>();
  // Added once: a button that already has the guard keeps its own.
  if (button && !button->object().find<ConsideredButton>()) button->object().add<ConsideredButton>();
}

void CurrencyButtonContent::SetValue(CurrencyId currency, int32_t cost) {
  show(currency, cost == 0, std::to_string(cost));
  // Has to come after show, which sets the cost back to 0. After a price of 50 GetCost gives 50
  // for that currency and 0 for another one.
  m_cost = cost;
}

void CurrencyButtonContent::SetFree(CurrencyId currency) { show(currency, true, ""); }

void CurrencyButtonContent::SetGain(CurrencyId currency, int32_t amount) {
  show(currency, false, "+" + std::to_string(amount));
}

void CurrencyButtonContent::show(CurrencyId currency, bool isFree, const std::string& text) {
  m_currency = currency;
  m_cost = 0;
  if (m_costLabel) {
    m_costLabel->object().setActive(!isFree);
    m_costLabel->m_text = text;
  }
  setActive(m_freeLabel, isFree);
  // Only the picture falls back to coins; m_currency stays None, so GetCost for coins still gives
  // 0.
  if (currency == CurrencyId::None) currency = CurrencyId::Coins;
  const RewardTypeSettings* settings =
      Injection::Need<RewardSettingsController>().GetRewardSettingsForCurrencyId(currency);
  if (!settings)
    Log::Error("Currency Reward Settings not found in CMS for currency=" + CurrencyName::InCode(currency));
  if (!m_icon) return;
  // Better none than that of another currency.
  settings ? m_icon->Show(assetGuid(settings->m_icon)) : m_icon->Clear();
}

}  // namespace mirrowen
