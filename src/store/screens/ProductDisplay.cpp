/*
 * Draws one store product in its cell or popup, with name, stock, time, price, rewards and
 * callout, and starts its purchase. SetProduct binds the display to a product and subscribes it to
 * whatever can change the look: the product's state, the prices' metadata and the timers' tick.
 * UpdateProductDisplay then redraws everything, while showTime and showPrice refresh only their
 * own part. The button is a component of its own that works out from the product's cost how it
 * looks and whether it can be pressed. Products that are no plain StoreProduct get no price, glow
 * or rewards here.
 */
#include "store/screens/ProductDisplay.h"

#include <algorithm>
#include <cmath>

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/RewardItem.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/AdsManager.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Glow.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "store/bank/BankController.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/screens/ProductCallout.h"
#include "store/screens/ProductCustomer.h"
#include "store/screens/ProductPreview.h"
#include "ui/framework/UIContext.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(ProductPurchaseButtonDisplay, Component, (m_button, m_price, m_currency, m_ad))
COMPONENT_TYPE(ProductDisplay,
               Component,
               (m_nameLabel,
                m_remainingStockLabel,
                m_reward,
                m_currency,
                m_rewards,
                m_time,
                m_timeLabel,
                m_callout,
                m_bonusLabel,
                m_oldPrice,
                m_oldPriceLabel,
                m_purchase,
                m_glow,
                m_tooltip),
               (OnBuyButton))

static void setText(const Weak<Label>& label, const std::string& text) {
  if (!label) return;
  label->m_text = text;
  // An empty text hides the label, which the callers use to switch it off.
  label->object().setActive(!text.empty());
}

// Null, which is passed for a product that is no plain StoreProduct, hides the button.
void ProductPurchaseButtonDisplay::UpdateCost(const StoreProduct* product) {
  const bool isSoldOut = product && product->stock() && !product->stock()->hasStock;
  const auto* price = product ? product->Cost<CurrencyCostDefinition>() : nullptr;
  const AdCostDefinition* ad = product ? product->Cost<AdCostDefinition>() : nullptr;
  const bool isForMoney = product && product->Cost<RealCostDefinition>();
  const StorePricePoint* pricePoint = isForMoney ? product->PricePoint() : nullptr;
  // A product for money needs its price point as well; until there is one the button is hidden.
  const bool canBeBought = price || ad || pricePoint || (product && product->Cost<FreeCostDefinition>());
  m_button->object().setActive(canBeBought);
  const auto& ads = Injection::Need<AdsManager>();
  // Kept in a field apart from the lock, so that a change of either can work out the button's
  // state without the other. An ad must be ready to show; other costs need only stock.
  m_canBeBought =
      !isSoldOut && (!ad || ads.CanShowAd(ads.GetAdTypeForDefinition(ad->m_adDefinition.value())));
  m_button->m_interactable = m_canBeBought && !m_isLocked;
  m_button->m_style = price ? "plain" : ad ? "sea" : isForMoney ? "sun" : "default";
  const bool showsCurrency = price && !isSoldOut;
  if (m_currency) m_currency->object().setActive(showsCurrency);
  if (m_currency && showsCurrency) m_currency->SetValue(*price->m_cost);
  setActive(m_ad, ad && !isSoldOut);
  // The order matters: sold out wins over any price. For currency and ads the text stays empty,
  // which hides the label, as m_currency and m_ad show those costs.
  setText(m_price,
          isSoldOut     ? Loc::GetTranslationById("store-sold-out")
          : pricePoint  ? pricePoint->Metadata().localizedPriceString
          : price || ad ? ""
                        : Loc::GetTranslationById("ui-free"));
}

void ProductPurchaseButtonDisplay::SetInteractableAll(bool isInteractable) {
  // Remembered, because UpdateCost runs again on ticks and price changes and would otherwise
  // unlock a button that a popup has locked.
  m_isLocked = !isInteractable;
  m_button->m_interactable = m_canBeBought && isInteractable;
}

// What it is compared with; null for what isn't reduced.
static StorePricePoint* formerPriceOf(const AbstractStoreProduct& product) {
  const auto* discount = product.GetFeatureDefinition<DiscountStoreProductFeatureDefinition>();
  const auto& store = Injection::Need<StoreManager>();
  return discount ? store.PricePoints.GetPricePoint(discount->m_discountedPricePoint.value()) : nullptr;
}

void ProductDisplay::SetProduct(AbstractStoreProduct& product, AbstractStorePlacement* placement) {
  // Callers may pass the same product again at no cost, as OfferTrackProductPopup does for the
  // rows it keeps.
  if (m_product == &product) return;
  if (m_product) m_product->onStateChanged.remove(*this);
  m_product = &product;
  m_placement = placement;
  // The callout is drawn anew for this product, so added words are gone. If they were still
  // remembered, AddCallout would take the same text for already shown.
  m_addedCallout.clear();
  // Needs the product and placement set above, as size() reads both.
  if (m_callout) m_callout->SetProduct(product, size());
  UpdateProductDisplay();
  product.onStateChanged.add(*this, [this] {
    // An offer that has ended keeps its last look rather than being redrawn.
    if (m_product && m_product->IsActive()) UpdateProductDisplay();
  });
  auto& timers = Injection::Need<TimersManager>();
  if (m_time && product.GetFeature<ProductFeatureDuration>()) {
    timers.onTick.add(*this, [this] { showTime(); });
  }
  const auto* plain = dynamic_cast<const StoreProduct*>(&product);
  // The platform's store may come back while the shop is open, with prices of its own.
  for (StorePricePoint* price : {plain ? plain->PricePoint() : nullptr, formerPriceOf(product)}) {
    if (price) price->onMetadataChanged.set(*this, [this] { showPrice(); });
  }
  if (m_purchase && plain && plain->Cost<AdCostDefinition>()) {
    // Ads load, and may be watched again, in their own time.
    timers.onTick.add(*this,
                      [this] { m_purchase->UpdateCost(dynamic_cast<StoreProduct*>(m_product.get())); });
  }
  UIContext::SetContext(object(), &product);
  product.RegisterSeen(SeenType::Unknown);
}

bool ProductDisplay::AddCallout(const std::string& text) {
  // Content's own callout has precedence, and false tells the caller that the words were not
  // taken.
  if (!m_callout || !m_product ||
      m_product->GetFeatureDefinition<ValueCalloutStoreProductFeatureDefinition>())
    return false;
  // Each call below destroys the ribbon and creates a new one, so the same text is not set twice.
  if (std::exchange(m_addedCallout, text) != text)
    m_callout->SetProductValueCallout(ValueCalloutStoreProductFeatureCategory::Default, text);
  return true;
}

// As content wants it: in a place of the shop, or else in a popup.
PlacementSize ProductDisplay::size() const {
  const auto* cell = m_placement ? m_product->GetSectionCell(*m_placement) : nullptr;
  const auto* popup = m_product->GetFeatureDefinition<PopupStoreProductFeatureDefinition>();
  return cell ? cell->m_size : popup ? popup->m_size : PlacementSize::Small;
}

void ProductDisplay::UpdateProductDisplay() {
  const AbstractStoreProduct& product = *m_product;
  const std::string name = product.DisplayName();
  // A product without a name leaves the label as the template has it.
  if (m_nameLabel && !name.empty()) m_nameLabel->m_text = name;
  const auto* stock = product.GetFeature<ProductFeatureStock>();
  // Stock below zero is shown as 0. A product without stock, or whose stock is not to be shown,
  // hides the label.
  setText(m_remainingStockLabel,
          stock && stock->isShown()
              ? Loc::TranslateWithReplacement(
                    "ui-store-boarditem-stockLeft", "0", std::to_string(std::max(stock->RemainingStock(), 0)))
              : "");
  showTime();
  const auto* plain = dynamic_cast<const StoreProduct*>(&product);
  // Must come before the check of the button below, since UpdateCost decides whether it can be
  // pressed. An offer to watch an ad is noted only if the player could take it.
  showPrice();
  if (m_purchase && m_purchase->m_button->m_interactable && plain && plain->Cost<AdCostDefinition>())
    Injection::Need<AdsManager>().NoteOffer(RewardedAdType::StoreItem);
  if (auto* guest = object().find<TimedCustomerProductDisplayFeature>()) guest->OnUpdateDisplay();
  if (auto* preview = object().find<ProductDisplayMetaItemPreviewFeature>()) preview->SetProduct(plain);
  if (!plain) return;
  // Free products glow while there is something to take. One without a stock feature counts as in
  // stock.
  if (m_glow) m_glow->m_on = plain->Cost<FreeCostDefinition>() && (!stock || stock->HasStock());
  showRewards(*plain);
}

void ProductDisplay::showRewards(const StoreProduct& product) {
  const RewardItem* first = product.GetFirstReward();
  bool isEachTold = false;
  if (m_rewards) {
    const Rewards rewards = product.GetRewardsToShow();
    // A single thing is shown in full by its picture, with its number beside it.
    const bool isPictured =
        m_reward && rewards.size() == 1 && (m_reward->m_amount || first->m_rewardAmount == 1);
    m_rewards->SetRewards(rewards);
    m_rewards->object().setActive(!isPictured);
    isEachTold = !isPictured;
  }
  if (!m_reward || !first) return;
  m_reward->SetReward(*first);
  showBonus(*first);
  // The list already gives the numbers. This has to follow SetReward and showBonus, as showBonus
  // writes to the same label.
  if (isEachTold && m_reward->m_amount) m_reward->m_amount->m_text.clear();
  const auto* thumbnail = product.GetFeatureDefinition<ThumbnailStoreProductFeatureDefinition>();
  const Guid picture = thumbnail ? assetGuid(Ref(thumbnail->m_thumbnail.AssetWrapper())) : Guid();
  if (!picture.empty()) {
    // A reward without a picture of its own, like a season's pass, is hidden, or shown by its name.
    m_reward->object().setActive(true);
    if (auto* name = m_reward->object().findBelow<FallbackRewardDisplay>()) name->object().destroy();
    m_reward->m_image->Show(picture);
  }
  // Only a thumbnail that is defined but names no picture is an error. Without a definition the
  // reward's own picture stays.
  if (thumbnail && picture.empty())
    m_product->SetBreakingException(
        "ProductDisplayThumbnailFeature: Trying to display a product with no "
        "viable asset. The product will have a broken display " +
        product.id());
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(first);
  // A thumbnail covers the reward's own picture, so a small sign tells which currency it is. Gems
  // go without, and so does a product whose rewards are listed.
  const bool needsSign =
      !picture.empty() && currency && currency->Currency() != CurrencyId::Gems && !isEachTold;
  if (!m_currency) return;
  m_currency->object().setActive(needsSign);
  if (needsSign) m_currency->SetReward(currency->Currency());
}

void ProductDisplay::showBonus(const RewardItem& reward) {
  const auto* bonus = m_product->GetFeatureDefinition<BonusResourceProductFeatureDefinition>();
  const bool isShown = bonus && m_bonusLabel && m_reward->m_amount;
  // The amount is split in two: a reward of 120 with an original amount of 100 shows "100" and
  // "+20".
  if (isShown) m_reward->m_amount->m_text = std::to_string(bonus->m_originalAmount);
  setText(m_bonusLabel, isShown ? "+" + std::to_string(reward.m_rewardAmount - bonus->m_originalAmount) : "");
}

void ProductDisplay::showTime() {
  // Also runs on ticks, when the product may be gone; the time is hidden then.
  const bool hasEnd = m_product && m_product->GetFeature<ProductFeatureDuration>();
  setActive(m_time, hasEnd);
  if (hasEnd && m_timeLabel)
    m_timeLabel->m_text = Loc::FormatTimeSpan_DHMS_maxTwo(m_product->GetTimeRemaining(), true);
}

// The number alone: the currency stands on the button.
static std::string StripNonNumerics(const std::string& price) {
  // Separators stay as the store wrote them: "€ 1 299,00" becomes "1299,00". Bytes of a multi-byte
  // currency sign lie outside the ranges kept here and drop out.
  std::string number;
  std::ranges::copy_if(price, std::back_inserter(number), [](char c) {
    return (c >= '0' && c <= '9') || c == '.' || c == ',';
  });
  return number;
}

void ProductDisplay::showPrice() {
  const auto* plain = dynamic_cast<const StoreProduct*>(m_product.get());
  // Runs for every product, so that the button is also hidden for one that is no plain
  // StoreProduct.
  if (m_purchase) m_purchase->UpdateCost(plain);
  if (!plain) return;
  const StorePricePoint* reference = formerPriceOf(*plain);
  setActive(m_oldPrice, reference != nullptr);
  if (reference && m_oldPriceLabel) {
    m_oldPriceLabel->m_text = StripNonNumerics(reference->Metadata().localizedPriceString);
  }
}

const VeskTableItem* ProductDisplay::VeskIdentifiedItem() const {
  return m_product ? &m_product->Definition() : nullptr;
}

void ProductDisplay::OnBuyButton() {
  auto& bank = Injection::Need<BankController>();
  const Ref<StoreProduct> product(dynamic_cast<StoreProduct*>(m_product.get()));
  // Too little of a currency other than gems is explained by the tooltip and the purchase isn't
  // tried. Too few gems still go on to the bank.
  const bool isTooDear = product && !product->CanAfford() &&
                         product->Cost<CurrencyCostDefinition>()->m_cost->m_currency != CurrencyId::Gems;
  // A press while the tooltip is open closes it.
  const bool saysWhy = isTooDear && m_tooltip && !m_tooltip->activeSelf();
  setActive(m_tooltip, saysWhy);
  // An old timer would close a tooltip opened after it too early: opened at 0 s, closed at 1 s and
  // opened again at 2 s, it would vanish at 2.5 s.
  if (m_tooltipTime) m_tooltipTime->kill();
  if (saysWhy) {
    constexpr float secondsToRead = 2.5f;
    const Ref<Tween> time = tweenWait(world(), *m_tooltip, secondsToRead);
    time->unscaled().completed.add(*this, [this] { setActive(m_tooltip, false); });
    m_tooltipTime = time;
  }
  // The offer may have ended while it was on display, so it is checked again here.
  if (product && !isTooDear && product->IsActive()) bank.PurchaseProduct(*product, m_placement.get());
}

}  // namespace mirrowen
