#include "store/screens/MainBankPopup.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "store/StorePlacementId.h"
#include "store/framework/StoreManager.h"
#include "store/screens/BankSections.h"
#include "ui/effects/ScrollUtilities.h"

namespace mirrowen {

COMPONENT_TYPE(MainBankPopup, DefaultSoundsPopupBase, (m_page, m_scrollView, m_sections))

// Whatever is due is on the shelves when the shop opens.
void MainBankPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  auto& store = Injection::Need<StoreManager>();
  store.PresentationRules.ActivatePendingRules();
  if (const auto* bank = store.Placements.GetPlacement(StorePlacementId::Bank_PopupPlacement)) {
    for (const auto& section : bank->GetChildren()) {
      if (section->IsActive()) store.Evaluator.Evaluate(*section, {.IsShowEvaluation = true});
    }
  }
}

void MainBankPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  if (m_sections) m_sections->MarkSeen();
  for (const auto& counter : children()) {
    if (counter) counter->Show();
  }
}

void MainBankPopup::DoHide() {
  for (const auto& counter : children()) {
    if (counter) counter->Hide();
  }
  DefaultSoundsPopupBase::DoHide();
}

void MainBankPopup::lateUpdate() {
  if (m_page && m_scrollView && m_scrollView->m_content) fitPage();
  scrollToTarget();
}

void MainBankPopup::fitPage() {
  const float frame = m_page->size().y - m_scrollView->viewport().size().y;
  m_page->m_sizeDelta.y = std::min(m_scrollView->m_content->size().y + frame, needRect(object()).size().y);
}

void MainBankPopup::scrollToTarget() {
  const BankSection2* section = m_sections ? m_sections->GetSection(m_scrollTarget) : nullptr;
  if (!section || !m_scrollView || section->object().find<RectTransform>()->size().y <= 0) return;
  m_scrollTarget.clear();
  m_scrollView->stop();
  RectTransform& content = *m_scrollView->m_content;
  const float to = scrollPositionOf(*m_scrollView, section->object()).y;
  tweenMember(world(), content, content.m_anchoredPosition.y, to, AutoScrollTarget::Time)
      ->ease(AutoScrollTarget::Easing);
}

}  // namespace mirrowen
