/*
 * Shows one shop slot and passes a tap on its button on to listeners, without buying anything
 * itself. Initialize binds the slot, and UpdateVisuals reads ownership and funds afresh each time
 * it is called, so it needs a bound slot.
 */
#include "meta/story/CustomItemShopCell.h"

#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shops/ShopDefinition.h"
#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/story/ItemShopManager.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(CustomItemShopCell, PooledInstance, (m_icon, m_itemTitle, m_buyButton, m_animator), (OnBuyButton))

void CustomItemShopCell::Initialize(const CustomItemShopSlotDefinition& slot) {
  m_slot = &slot;
  m_icon->Show(assetGuid(slot.m_iconTemplate));
  UpdateVisuals();
}

void CustomItemShopCell::UpdateVisuals() {
  const ShopItemDefinition& item = *m_slot->GetMetaRewardItem()->m_shopItem.value();
  // Kept as well as shown, since OnBuyButton relies on it to ignore taps on what is already owned.
  m_isBought = Injection::Need<ItemShopManager>().IsItemPurchased(item);
  m_animator->setBool("isPurchased", m_isBought);
  m_animator->setBool("isReadytoBuy",
                      Injection::Need<CurrencyManager>().CanAffordToSpendCurrency(m_slot->m_currencyId,
                                                                                  float(m_slot->m_cost)));
  m_itemTitle->m_text = Loc::Translate(item.m_name);
  m_buyButton->SetValue(m_slot->m_currencyId, m_slot->m_cost);
}

void CustomItemShopCell::OnBuyButton() {
  if (m_slot && !m_isBought) onItemSelected.raise(*m_slot);
}

void CustomItemShopCell::OnReturnToPool() {
  // Without a slot, a late tap on a pooled cell raises nothing.
  m_slot.reset();
  m_isBought = false;
  m_animator->setBool("isPurchased", false);
}

}  // namespace mirrowen
