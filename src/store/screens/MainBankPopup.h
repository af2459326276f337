#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class BankSections;

// The shop: one long page of sections under its awning.
class MainBankPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // As long as its sections, down to the screen's end.
  Weak<RectTransform> m_page;
  Weak<ScrollView> m_scrollView;
  Weak<BankSections> m_sections;

  // As soon as it is there.
  void ScrollToSection(const std::string& placement) {
    m_scrollTarget = placement;
    m_heightBefore = -1;
  }

 protected:
  void DoPlace() override;
  void DoShow() override;
  void DoHide() override;
  void lateUpdate() override;

 private:
  void fitPage();
  void scrollToTarget();

  std::string m_scrollTarget;
  float m_heightBefore = -1;
};

// Makes any button open the shop.
class ShowBankButtonBehaviour final : public Component {
 public:
  static const ComponentType Type;

  std::string m_section;  // which the shop then shows; empty for its beginning

  // Of the template's button.
  void OnShowMainBankPopupClicked();
};

}  // namespace mirrowen
