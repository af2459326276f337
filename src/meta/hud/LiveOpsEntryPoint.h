#pragma once

#include "meta/hud/MetaEntrypointController.h"

namespace mirrowen {

class BreadcrumbUIController;
class ILiveOpEvent;
class LiveOpsTimer;

// A live event on the town's screen: how long its phase lasts, and what waits there. It leads to the event's
// board, or to what the phase has to say.
class LiveOpsEntryPoint : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  // Any of them may be missing.
  Weak<LiveOpsTimer> m_timer;
  Weak<BreadcrumbUIController> m_breadcrumbUIController;
  Weak<SceneObject> m_alertBadge;
  // Its triggers say how the event stands: "Foreshadowing", "Active" once the player knows it, and "Ended".
  Weak<Animator> m_animator;

  void SetLiveOp(ILiveOpEvent& liveOpEvent);
  ILiveOpEvent* liveOpEvent() const { return m_liveOpEvent.get(); }

  TimeSpan GetTimeLeft() const override;
  void UpdateViewState() override;
  int32_t GetBreadcrumbNumber() const override;
  // The event is announced, and the player hasn't looked yet; it waits for the player to join; or it is over,
  // and prizes wait.
  bool HasAlertToShow() const override;
  // The button.
  void OnEntryPointButton();

 protected:
  void OnReturnToPool() override;

 private:
  Weak<ILiveOpEvent> m_liveOpEvent;
};

}  // namespace mirrowen
