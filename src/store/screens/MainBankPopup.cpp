/*
 * Runs the main shop popup: it brings the shelves up to date before the popup is seen, reports
 * opening and leaving, and fits the page to its content. Placing comes before showing, and only
 * showing marks the sections as seen. Size and scrolling are handled in lateUpdate, as sections
 * reach their final height some frames after they are made.
 */
#include "store/screens/MainBankPopup.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "services/AnalyticsEvents.h"
#include "store/IBank.h"
#include "store/StorePlacementId.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "store/screens/BankSections.h"
#include "store/screens/MonetisationPopupTracking.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/framework/UIPurchaseContext.h"

namespace mirrowen {

SCREEN_TYPE(MainBankPopup, DefaultSoundsPopupBase, (m_page, m_scrollView, m_sections))
COMPONENT_TYPE(ShowBankButtonBehaviour, Component, (m_section), (OnShowMainBankPopupClicked))

// Everything for sale that the player finds there, each once.
static std::vector<std::string> productsIn(const SceneObject& shop) {
  std::vector<std::string> ids;
  // Inactive ones count too, so products on hidden parts of the page are reported as well. The ids
  // keep the order in which they are found.
  for (const UIPurchaseContext* context : shop.findAllBelow<UIPurchaseContext>(Inactive::Include)) {
    const auto* product = dynamic_cast<const StoreProduct*>(context->Target());
    if (product && !contains(ids, product->Definition().id())) ids.push_back(product->Definition().id());
  }
  return ids;
}

// Whatever is due is on the shelves when the shop opens.
void MainBankPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  auto& store = Injection::Need<StoreManager>();
  // The trigger and the rules can change what is on offer, so they run before ShowChanges. The
  // tracking comes last, because productsIn reads the finished page.
  store.Placements.InvokeTriggerPlacement(StorePlacementId::Bank_PopupInitialiseTrigger, nullptr);
  store.PresentationRules.ActivatePendingRules();
  if (m_sections) m_sections->ShowChanges();
  const auto* popups = Injection::Get<MoravelUIMonetisationPopupTrackingController>();
  track(BankOpenedEvent{productsIn(object()), popups ? popups->PopupSessionId() : ""});
}

void MainBankPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  if (m_sections) m_sections->MarkSeen();
  for (const auto& counter : children()) {
    if (counter) counter->Show();
  }
}

void MainBankPopup::DoHide() {
  // Only a real closing is an exit; hiding in another state isn't reported.
  if (state() == UiShowHideState::Closing) track(UiScreenEvent{.area = "bank", .action = "exit"});
  for (const auto& counter : children()) {
    if (counter) counter->Hide();
  }
  DefaultSoundsPopupBase::DoHide();
}

void MainBankPopup::lateUpdate() {
  // The page is fitted first, since its height also decides how far the list can scroll.
  if (m_page && m_scrollView && m_scrollView->m_content) fitPage();
  scrollToTarget();
}

void MainBankPopup::fitPage() {
  // What the page needs around the list. With a page of 900 and a view of 700 the frame is 200:
  // content of 500 makes the page 700 high, while content of 2000 is cut to the popup's own height
  // and scrolls.
  const float frame = m_page->size().y - m_scrollView->viewport().size().y;
  m_page->m_sizeDelta.y = std::min(m_scrollView->m_content->size().y + frame, needRect(object()).size().y);
}

void MainBankPopup::scrollToTarget() {
  const BankSection2* section = m_sections ? m_sections->GetSection(m_scrollTarget) : nullptr;
  if (!section || !m_scrollView) return;
  // New sections have their sizes a little later.
  const float height = m_scrollView->m_content->size().y;
  // Waits until two frames in a row have the same height. After 900 and then 1400 it returns, and
  // a second 1400 lets it go on.
  if (std::exchange(m_heightBefore, height) != height) return;
  // Cleared before the tween starts, so the following frames don't start it again and the player
  // can scroll freely afterwards.
  m_scrollTarget.clear();
  // Ends any movement still under way, which would otherwise work against the tween.
  m_scrollView->stop();
  RectTransform& content = *m_scrollView->m_content;
  const float to = scrollPositionOf(*m_scrollView, section->object()).y;
  tweenMember(world(), content, content.m_anchoredPosition.y, to, AutoScrollTarget::Time)
      ->ease(AutoScrollTarget::Easing);
}

void ShowBankButtonBehaviour::OnShowMainBankPopupClicked() {
  // Does nothing while there is no bank to open.
  if (auto* bank = Injection::Get<IBank>()) bank->ShowBank(m_section);
}

}  // namespace mirrowen
