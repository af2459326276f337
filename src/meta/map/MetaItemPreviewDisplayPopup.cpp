/*
 * Fills the popup's widgets from a MetaItemPreviewData and reports the player's choice to the
 * runner that shows the decoration. Configure comes first, because DoShow reads the tracking and
 * premium values stored there. A confirmation goes straight to the runner, while a cancel only
 * closes the popup, and DoHide passes the closing on. Many widgets are optional, so that templates
 * can leave them out.
 */
#include "meta/map/MetaItemPreviewDisplayPopup.h"

#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MetaItemPreviewRunner.h"
#include "services/AnalyticsEvents.h"
#include "ui/localisation/LocTextField.h"

namespace mirrowen {

COMPONENT_TYPE(MetaItemPreviewDisplayPopup,
               DefaultSoundsPopupBase,
               (m_icon,
                m_itemNameText,
                m_costText,
                m_costIcon,
                m_owned,
                m_coinsMissing,
                m_ticketsMissing,
                m_liveOpGoalIndexText,
                m_tooltipAnimator,
                m_confirmButton,
                m_cantAffordButton,
                m_confetti,
                m_liveOpGoalMilestoneWrapper,
                m_forAll,
                m_forPremium),
               (OnConfirm, OnCantAfford, OnCancel))

// Gems and coins are counted above the town.
void MetaItemPreviewDisplayPopup::showCurrency(CurrencyId currency) const {
  if (m_costIcon) m_costIcon->SetReward(currency);
  // The rest depends on m_owned: a template without it also keeps its tooltip words as they are.
  if (!m_owned) return;
  m_owned->setActive(currency != CurrencyId::Gems && currency != CurrencyId::Coins);
  // For gems the template's own tooltip words already fit. Coins go on, although m_owned is now
  // hidden, because their words still have to be replaced below.
  if (currency == CurrencyId::Gems) return;
  const CurrencyStat* stat = Injection::Need<CurrencyManager>().GetCurrency(currency);
  // A template with m_owned needs both an image and a label below it. They are also found while
  // inactive, as they are when m_owned has just been switched off.
  m_owned->findBelow<RewardImageDisplay>(Inactive::Include)->SetReward(currency);
  m_owned->findBelow<Label>(Inactive::Include)->m_text = std::to_string(stat ? int64_t(stat->GetValue()) : 0);
  auto* words =
      m_tooltipAnimator ? m_tooltipAnimator->object().findBelow<LocTextField>(Inactive::Include) : nullptr;
  if (!words) return;
  words->m_locText = currency == CurrencyId::LiveOpArcadePoints ? m_ticketsMissing : m_coinsMissing;
  words->UpdateText();
}

void MetaItemPreviewDisplayPopup::Configure(MetaItemPreviewRunner& runner, const MetaItemPreviewData& data) {
  m_runner = &runner;
  const MapUpgradeDefinition* const upgrade = data.shopItem ? data.shopItem->m_upgrade.value() : nullptr;
  // The option index is read only if there is an upgrade, which in turn implies a shop item;
  // otherwise the icon is given null.
  if (m_icon) m_icon->showOption(upgrade ? upgrade->GetOptionAtIndex(data.shopItem->m_optionIndex) : nullptr);
  if (m_itemNameText) m_itemNameText->m_text = data.itemName;
  if (m_costText) m_costText->m_text = std::to_string(data.cost);
  showCurrency(data.currency);
  // Goals count from 0 but are shown from 1: index 2 reads "3". For -1 the text would be "0",
  // which the wrapper hides in the next step.
  if (m_liveOpGoalIndexText) m_liveOpGoalIndexText->m_text = std::to_string(data.liveOpGoalIndex + 1);
  setActive(m_liveOpGoalMilestoneWrapper, data.liveOpGoalIndex >= 0);
  setActive(m_forAll, !data.isPremium);
  setActive(m_forPremium, data.isPremium);
  setActive(m_confirmButton, data.canBuy);
  setActive(m_cantAffordButton, !data.canBuy);
  // Comes after showCurrency, so that the tooltip opens with the words for this currency.
  if (data.forceShowTooltip) OnCantAfford();
  m_isPremium = data.isPremium;
  m_trackingSource = data.trackingSource;
  m_trackingItemName = data.trackingItemName;
}

void MetaItemPreviewDisplayPopup::DoShow() {
  track(MetaItemShopPreviewEvent{m_trackingSource, m_trackingItemName});
  DefaultSoundsPopupBase::DoShow();
  // Templates whose animator doesn't have this parameter are left alone.
  if (auto* animator = object().find<Animator>(); animator && animator->has("IsPremium"))
    animator->setBool("IsPremium", m_isPremium);
}

void MetaItemPreviewDisplayPopup::DoHide() {
  // A popup can also hide without closing, and that must not end the preview. The state is read
  // before the base class goes on with hiding.
  const bool isClosing = state() == UiShowHideState::Closing;
  // The strong reference keeps the runner alive through OnCancel, whose listeners may let go of
  // it.
  if (const Ref<MetaItemPreviewRunner> runner = m_runner.lock(); runner && isClosing) runner->OnCancel();
  DefaultSoundsPopupBase::DoHide();
}

void MetaItemPreviewDisplayPopup::OnConfirm() {
  playClick();
  if (m_runner) m_runner->OnConfirmSelection(0);
}

void MetaItemPreviewDisplayPopup::OnCantAfford() {
  if (m_tooltipAnimator) m_tooltipAnimator->setTrigger("Trigger");
}

}  // namespace mirrowen
