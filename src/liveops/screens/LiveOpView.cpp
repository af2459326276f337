/*
 * Ties views to a live event, either through show on a whole object tree or through interface
 * injection. Both end in SetLiveOp, which subscribes to the event's changes and refreshes at once;
 * leave undoes it.
 */
#include "liveops/screens/LiveOpView.h"

#include "foundation/Log.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpView, Component, ())

void LiveOpView::show(const SceneObject& object, ILiveOpEvent& event) {
  for (LiveOpView* view : object.findAllBelow<LiveOpView>(Inactive::Include)) view->SetLiveOp(event);
}

void LiveOpView::leave(const SceneObject& object) {
  for (LiveOpView* view : object.findAllBelow<LiveOpView>(Inactive::Include)) {
    if (view->m_liveOp) view->m_liveOp->onChange.remove(*view);
    view->m_liveOp = nullptr;
  }
}

void LiveOpView::SetLiveOp(ILiveOpEvent& event) {
  // A view follows one event at a time; without this, showing it again would leave the old
  // subscription in place.
  if (m_liveOp) m_liveOp->onChange.remove(*this);
  m_liveOp = &event;
  event.onChange.add(*this, [this](ILiveOpEvent&) {
    if (m_liveOp) Refresh();  // else it has left because of this very change
  });
  Refresh();
}

void LiveOpView::InitializeInterfaceInjection(InterfaceInjectionContext& context) {
  Object* owner = context.contentItem() ? context.contentItem()->owner() : nullptr;
  auto* event = dynamic_cast<ILiveOpEvent*>(owner);
  if (event) return SetLiveOp(*event);
  Log::Error("Incorrect InterfaceInjectionContext.Owner for item " + object().name +
             ", expected ILiveOpEvent.");
}

}  // namespace mirrowen
