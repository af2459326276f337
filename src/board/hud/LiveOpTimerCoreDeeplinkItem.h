#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"

namespace mirrowen {

class ILiveOpEvent;
class LiveOpsTimer;

// For shortcuts that stand for a live event.
class ILiveOpDeeplink {
 public:
  virtual void SetLiveOp(ILiveOpEvent& event) = 0;
  // Null once the event is gone.
  virtual ILiveOpEvent* GetLiveOp() const = 0;

 protected:
  ~ILiveOpDeeplink() = default;
};

// Tells how much time the event leaves, and is there while it runs.
class LiveOpTimerCoreDeeplinkItem : public AbstractCoreDeeplinkItem, public ILiveOpDeeplink {
 public:
  static const ComponentType Type;

  Weak<LiveOpsTimer> m_timer;

  void SetLiveOp(ILiveOpEvent& event) override;
  ILiveOpEvent* GetLiveOp() const override { return m_liveOpEvent.get(); }
  bool ShouldBeShown() const override;

 protected:
  void DoShow() override;
  void DoHide() override;

  Weak<ILiveOpEvent> m_liveOpEvent;
};

}  // namespace mirrowen
