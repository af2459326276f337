#pragma once

#include "engine/ComponentType.h"
#include "liveops/ILiveOpEvent.h"
#include "ui/injection/UIIdentifiedContainer.h"

namespace mirrowen {

// Shows something of a live event, and keeps up with it. It may stand in whatever is there for an event: its
// popups, its button on the map, its card on the board, the objects that it puts on other screens. These hand
// their event on.
class LiveOpView : public Component, public IInterfaceInjectedComponent {
 public:
  static const ComponentType Type;

  // To all views on the object and below it.
  static void show(const SceneObject& object, ILiveOpEvent& event);
  // They follow no event any more, until they are shown again.
  static void leave(const SceneObject& object);
  void SetLiveOp(ILiveOpEvent& event);

 protected:
  // Once there is an event, and after each change of it: every score is one.
  virtual void Refresh() {}

  // Null once the event is gone.
  ILiveOpEvent* liveOp() const { return m_liveOp.get(); }
  template <class T>
  T* feature() const {
    return m_liveOp ? m_liveOp->TryGetFeatureProcessor<T>() : nullptr;
  }

 private:
  void InitializeInterfaceInjection(InterfaceInjectionContext& context) override;

  Weak<ILiveOpEvent> m_liveOp;
};

}  // namespace mirrowen
