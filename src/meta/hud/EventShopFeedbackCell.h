#pragma once

#include "meta/hud/FeedbackCells.h"
#include "ui/effects/CurrencyDisplay.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

// Counts the hearts of the player, for as long as some fly to it and a moment longer.
class EventShopFeedbackCell final : public AbstractGameplayFeedbackCell {
 public:
  static const ComponentType Type;

  Weak<AbstractCurrencyDisplay> m_currencyDisplay;
  Weak<SceneObject> m_flyTarget;  // this object when not set
  bool hasAll = false;            // nothing is on its way any more

 protected:
  void DoShow() override;
  void UpdateVisuals() override {}
  bool mayLeave() const override { return hasAll; }
};

// Catches hearts wherever the event's shop itself can't be seen.
class EventShopFeedbackCellController final : public AbstractFeedbackCellController,
                                              public IFlyTarget,
                                              public IFeedbackCellNotifier {
 public:
  static const ComponentType Type;

  SceneObject& GetTarget() override;
  void OnItemComplete() override;
  void OnRewardFlyQueueItemComplete() override;

 protected:
  void DoPlace() override;
  void onDestroyed() override;

 private:
  EventShopFeedbackCell* cell() const { return static_cast<EventShopFeedbackCell*>(CellOf(*this)); }
};

}  // namespace mirrowen
