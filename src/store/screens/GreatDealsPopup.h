#pragma once

#include "meta/hud/MetaEntrypointController.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class BankSections;
class PopupControllerScope;

// What the shop has today. It comes by itself once a day, when the shelves were filled anew.
class GreatDealsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<BankSections> m_sections;

  // Not when enough popups have greeted the player already.
  static bool ShouldShow(const PopupControllerScope& scope);
  static bool HasProductsToDisplay();
  static void ShowPopup();

 protected:
  void DoShow() override;
};

// Opens it from the town's screen, and says when there will be other goods.
class MetaHudDailyOffersEntrypoint final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<Label> m_timeLabel;

  // Shows it while there is something to sell, and takes it away otherwise.
  static void ShowOrRemove();

  void Initialise() override;
  TimeSpan GetTimeLeft() const override;
  void UpdateViewState() override;
  // Of the template's button.
  void OnEntryPointButton();
};

}  // namespace mirrowen
