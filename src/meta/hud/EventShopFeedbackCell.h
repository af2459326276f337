#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "meta/hud/FeedbackCells.h"
#include "ui/effects/CurrencyDisplay.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

// Counts what the player has of a currency, such as hearts, for as long as some fly to it and a moment
// longer.
class EventShopFeedbackCell final : public AbstractGameplayFeedbackCell {
 public:
  static const ComponentType Type;

  Weak<AbstractCurrencyDisplay> m_currencyDisplay;
  Weak<SceneObject> m_flyTarget;  // this object when not set
  bool hasAll = false;            // nothing is on its way any more

  void Initialise(IFeedbackCellNotifier& owner) override;

 protected:
  void DoShow() override;
  void UpdateVisuals() override {}
  bool mayLeave() const override { return hasAll; }
};

// Catches a currency wherever its own counter can't be seen.
class EventShopFeedbackCellController final : public AbstractFeedbackCellController,
                                              public IFlyTarget,
                                              public IFeedbackCellNotifier {
 public:
  static const ComponentType Type;

  CurrencyId m_currency = CurrencyId::Hearts;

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
