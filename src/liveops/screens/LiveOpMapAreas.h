#pragma once

#include <string>
#include <vector>

#include "liveops/ILiveOpPhase.h"
#include "meta/map/ClickableMapObject.h"

namespace mirrowen {

class ILiveOpEvent;

// Things in town that have to do with an event. They stand in the scene of the area that the event's content
// names, and are told of it whenever it changes its phase.
class ILiveOpMapArea {
 public:
  virtual void UpdateLiveOpState(ILiveOpEvent& liveOpEvent) = 0;

 protected:
  ~ILiveOpMapArea() = default;
};

// A tap on it leads to the event's board, or to what its phase has to say. After the end only where that is
// wanted.
class LiveOpMapAreaClickResponder final : public ClickableMapObject, public ILiveOpMapArea {
 public:
  static const ComponentType Type;

  bool m_openOnComplete = false;

  void UpdateLiveOpState(ILiveOpEvent& liveOpEvent) override;
  void OnClick() override;

 private:
  Weak<ILiveOpEvent> m_liveOpEvent;
};

// The same for the event after the end of the story: there is always something to say about it.
class LiveOpEoCMapAreaClickResponder final : public ClickableMapObject {
 public:
  static const ComponentType Type;
  void OnClick() override;
};

// Objects of the map that are there in one phase of the event.
class LiveOpVisibilityController final : public Component, public ILiveOpMapArea {
 public:
  static const ComponentType Type;

  LiveOpPhaseId m_phaseId = LiveOpPhaseId::Running;
  std::vector<std::string> m_objects;

  void UpdateLiveOpState(ILiveOpEvent& liveOpEvent) override;
};

}  // namespace mirrowen
