#pragma once

#include <vector>

#include "liveops/ILiveOpPhase.h"
#include "state/conditions/IDurationSourceTarget.h"

namespace mirrowen {

class IBoardOwner;
class LiveOpEventDefinition;
class LiveOpEventId;

// One run of a live event, from its foreshadowing to the end of its last phase. It goes through its phases in
// their order; what it does in them are its features, which its content gives it: goals, a season pass, a
// leaderboard. Dates are UTC.
class ILiveOpEvent : public ILiveOpTimeProvider, public IDurationSourceTarget {
 public:
  // Anything about it, its phases and features included.
  Event<ILiveOpEvent&> onChange;
  Event<ILiveOpPhase&> onPhaseChange;  // to another phase, which needn't have started yet
  Event<ILiveOpPhase&> onPhaseStarted;
  Event<ILiveOpEvent&> onEnd;

  virtual const LiveOpEventDefinition& eventDefinition() const = 0;
  // The family that it belongs to. Only one event of a family runs at a time.
  const LiveOpEventId* LiveOpId() const;
  // Tells this run of the event from all others. Board items of an event belong to a run.
  virtual std::string instanceId() const = 0;
  virtual DateTime GetStartDate() const = 0;
  virtual DateTime GetEndDate() const = 0;

  virtual std::vector<ILiveOpPhase*> GetAllPhases() const = 0;
  // Never null while the event runs.
  virtual ILiveOpPhase* GetCurrentPhase() const = 0;
  // Null where the event has no such phase.
  ILiveOpPhase* GetPhase(LiveOpPhaseId id) const;
  bool isForeshadowing() const { return isIn(LiveOpPhaseId::Foreshadowing); }
  // It is on: the player can play for it now.
  bool IsRunningEventLogic() const;
  // He came to its running phase, however that ended.
  bool WasEventStartedByPlayer() const;
  // One of its phases goes on with a popup by itself.
  bool HasQueuedPopup() const;
  // For a player who taps it: its board while it is on, or else what its phase has to show.
  void Open() const;

  // The first of the event's features that is a T, or null. T may be an interface.
  template <class T>
  T* TryGetFeatureProcessor() const {
    for (Object* feature : featureObjects()) {
      if (T* wanted = dynamic_cast<T*>(feature)) return wanted;
    }
    return nullptr;
  }
  // How many things wait for the player there, while it is on.
  virtual int32_t GetBreadcrumbNotifications() const { return 0; }
  // It is only there for players who have come to the end of the story.
  virtual bool isEndOfContentEvent() const = 0;
  // The board that it brings along, or null.
  virtual IBoardOwner* board() const = 0;

  bool HasDurationSinceDate() const override { return true; }
  DateTime GetDurationSinceDate() const override { return GetStartDate(); }

 protected:
  ~ILiveOpEvent() = default;
  virtual std::vector<Object*> featureObjects() const = 0;

 private:
  bool isIn(LiveOpPhaseId id) const;
};

}  // namespace mirrowen
