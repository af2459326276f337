/*
 * Wires a shortcut card's button to its action, shows or hides the card by what ShouldBeShown
 * answers, and stops its listeners before it is destroyed.
 */
#include "board/hud/AbstractCoreDeeplinkItem.h"

#include "engine/canvas/Button.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractCoreDeeplinkItem, AbstractMergerUIGoalsItem, ())

void AbstractCoreDeeplinkItem::DoPlace() {
  AbstractMergerUIGoalsItem::DoPlace();
  // As its own interceptor the card is also asked through CanShow.
  RegisterInterceptor(*this);
  if (auto* button = object().findBelow<Button>(Inactive::Include)) {
    button->clicked.set(*this, [this] { OnDeeplinkButtonClicked(); });
  }
}

void AbstractCoreDeeplinkItem::CheckVisibility() {
  if (ShouldBeShown()) {
    Show();
  } else {
    Hide();
  }
}

void AbstractCoreDeeplinkItem::onDestroyed() {
  DeactivateListeners();
  AbstractMergerUIGoalsItem::onDestroyed();
}

}  // namespace mirrowen
