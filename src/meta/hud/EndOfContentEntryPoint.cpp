#include "meta/hud/EndOfContentEntryPoint.h"

#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/story/MetaEndOfContent.h"

namespace mirrowen {

COMPONENT_TYPE(EndOfContentEntryPoint, LiveOpsEntryPoint, (), (ShowEvent))

void EndOfContentEntryPoint::Initialise() {
  auto& liveOps = Injection::Need<ILiveOpsManager>();
  liveOps.onEventChange.remove(*this);
  liveOps.onEventChange.add(*this, [this](ILiveOpEvent&) { followEvent(); });
  followEvent();
}

void EndOfContentEntryPoint::followEvent() {
  ILiveOpEvent* event = EndOfContentLiveOpEvent();
  if (m_timer && !event) m_timer->object().setActive(false);
  if (event && event != liveOpEvent()) SetLiveOp(*event);
}

void EndOfContentEntryPoint::ShowEvent() { MetaEndOfContent::ShowAppropriatePopup(); }

void EndOfContentEntryPoint::OnReturnToPool() {
  if (auto* liveOps = Injection::Get<ILiveOpsManager>()) liveOps->onEventChange.remove(*this);
  LiveOpsEntryPoint::OnReturnToPool();
}

}  // namespace mirrowen
