#include "meta/map/MetaItemPreviewDisplayPopup.h"

#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MetaItemPreviewRunner.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

COMPONENT_TYPE(MetaItemPreviewDisplayPopup,
               DefaultSoundsPopupBase,
               (m_icon,
                m_itemNameText,
                m_costText,
                m_liveOpGoalIndexText,
                m_tooltipAnimator,
                m_confirmButton,
                m_cantAffordButton,
                m_liveOpGoalMilestoneWrapper),
               (OnConfirm, OnCantAfford, OnCancel))

void MetaItemPreviewDisplayPopup::Configure(MetaItemPreviewRunner& runner, const MetaItemPreviewData& data) {
  m_runner = &runner;
  const MapUpgradeDefinition* const upgrade = data.shopItem ? data.shopItem->m_upgrade.value() : nullptr;
  if (m_icon) m_icon->showOption(upgrade ? upgrade->GetOptionAtIndex(data.shopItem->m_optionIndex) : nullptr);
  if (m_itemNameText) m_itemNameText->m_text = data.itemName;
  if (m_costText) m_costText->m_text = std::to_string(data.cost);
  if (m_liveOpGoalIndexText) m_liveOpGoalIndexText->m_text = std::to_string(data.liveOpGoalIndex + 1);
  if (m_liveOpGoalMilestoneWrapper) m_liveOpGoalMilestoneWrapper->setActive(data.liveOpGoalIndex >= 0);
  if (m_confirmButton) m_confirmButton->setActive(data.canBuy);
  if (m_cantAffordButton) m_cantAffordButton->setActive(!data.canBuy);
  if (data.forceShowTooltip) OnCantAfford();
  m_isPremium = data.isPremium;
  m_trackingSource = data.trackingSource;
  m_trackingItemName = data.trackingItemName;
}

void MetaItemPreviewDisplayPopup::DoShow() {
  track(MetaItemShopPreviewEvent{m_trackingSource, m_trackingItemName});
  DefaultSoundsPopupBase::DoShow();
  if (auto* animator = object().find<Animator>(); animator && animator->has("IsPremium"))
    animator->setBool("IsPremium", m_isPremium);
}

void MetaItemPreviewDisplayPopup::DoHide() {
  const bool isClosing = state() == UiShowHideState::Closing;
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
