#pragma once

#include "board/hud/LiveOpTimerCoreDeeplinkItem.h"
#include "content/data/currency/CurrencyAmount.h"
#include "liveops/screens/LiveOpView.h"
#include "ui/effects/FlyTargets.h"
#include "ui/effects/ScrollUtilities.h"

namespace mirrowen {

class BreadcrumbUIController;

// Leads to an event: to its board, or on that board and for all others to what its phase shows. What the
// player earns for the event flies there. On an event's own board stand those that its board asks for; they
// find the event by themselves.
class LiveOpDeeplinkItem final : public LiveOpTimerCoreDeeplinkItem, public IFlyTarget {
 public:
  static const ComponentType Type;

  CurrencyId m_collects = CurrencyId::None;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;

  SceneObject& GetTarget() override { return object(); }
  bool isInSight() override { return mirrowen::isInSight(object()); }

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  void setFlyTarget(bool isTarget);

  Guid m_eventId;
  bool m_isOfBoard = false, m_isFlyTarget = false;
};

// From the board of an event back to the market: so much waits there.
class BackToMainBoardDeeplinkItem final : public AbstractCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  Weak<BreadcrumbUIController> m_breadcrumb;

  void ActivateListeners() override;
  bool ShouldBeShown() const override { return true; }
  void OnDeeplinkButtonClicked() override;

 protected:
  void DoShow() override;

 private:
  void UpdateBreadcrumb();
};

// The event whose board is open, or null.
ILiveOpEvent* eventOfOpenBoard();

}  // namespace mirrowen
