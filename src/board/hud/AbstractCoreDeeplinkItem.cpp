#include "board/hud/AbstractCoreDeeplinkItem.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractCoreDeeplinkItem, AbstractMergerUIGoalsItem, (), (OnDeeplinkButtonClicked))

void AbstractCoreDeeplinkItem::DoPlace() {
  AbstractMergerUIGoalsItem::DoPlace();
  RegisterInterceptor(*this);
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
