#pragma once

#include "board/hud/LiveOpTimerCoreDeeplinkItem.h"

namespace mirrowen {

// Leads to what an event's phase has to say. What it tells of the event by itself are views in its template.
class LiveOpPopupDeeplinkItem final : public LiveOpTimerCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  void ActivateListeners() override;
  void OnDeeplinkButtonClicked() override;
};

}  // namespace mirrowen
