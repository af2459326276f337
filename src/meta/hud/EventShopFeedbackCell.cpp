/*
 * Brings up a counter note when a currency flies and its own counter can't catch it. The
 * controller registers as fly target, and being asked for a target makes it notify itself, which
 * creates the cell. The cell's hasAll keeps it there until the flight is complete.
 */
#include "meta/hud/EventShopFeedbackCell.h"

#include "foundation/Injection.h"
#include "meta/hud/CurrencyDisplays.h"
#include "meta/rewards/RewardSettingsController.h"

namespace mirrowen {

COMPONENT_TYPE(EventShopFeedbackCell, AbstractGameplayFeedbackCell, (m_currencyDisplay, m_flyTarget))
COMPONENT_TYPE(EventShopFeedbackCellController, AbstractFeedbackCellController, (m_currency))

void EventShopFeedbackCell::Initialise(IFeedbackCellNotifier& owner) {
  AbstractGameplayFeedbackCell::Initialise(owner);
  auto* counter = dynamic_cast<NotedCurrencyDisplay*>(m_currencyDisplay.get());
  const auto* catcher = dynamic_cast<const EventShopFeedbackCellController*>(&owner);
  // The currency has to be known before DoShow shows the counter; the controller initialises a
  // cell before showing it.
  if (counter && catcher) counter->m_currency = catcher->m_currency;
}

void EventShopFeedbackCell::DoShow() {
  AbstractGameplayFeedbackCell::DoShow();
  if (m_currencyDisplay) m_currencyDisplay->Show();
}

void EventShopFeedbackCellController::DoPlace() {
  AbstractFeedbackCellController::DoPlace();
  auto* targets = Injection::Get<RewardSettingsController>();
  if (targets) targets->SetCurrencyFlyTarget(m_currency, *this);
}

void EventShopFeedbackCellController::onDestroyed() {
  auto* targets = Injection::Get<RewardSettingsController>();
  if (targets) targets->RemoveCurrencyFlyTarget(m_currency, *this);
  AbstractFeedbackCellController::onDestroyed();
}

SceneObject& EventShopFeedbackCellController::GetTarget() {
  Show();
  // The note may still be waiting or loading after this, and then the controller's own object is
  // the target.
  if (!cell()) Notify(*this);
  if (!cell()) return object();
  // A cell left over from an earlier flight is held again for this one.
  cell()->hasAll = false;
  return cell()->m_flyTarget ? *cell()->m_flyTarget : cell()->object();
}

void EventShopFeedbackCellController::OnItemComplete() {
  if (cell()) cell()->flash();
}

void EventShopFeedbackCellController::OnRewardFlyQueueItemComplete() {
  // From here the cell may leave, once its show time has passed.
  if (cell()) cell()->hasAll = true;
}

}  // namespace mirrowen
