#pragma once

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

class PlayableAnimationDefinition;
class LiveOpEvent;

enum class CutscenePlacement { Intro, Outro };

// The scene that an event brings along for its beginning or its end: chosen by how far the player came, what
// he owns and what he has seen before, as the event's content says; or null.
PlayableAnimationDefinition* FindEventCutscene(const LiveOpEvent& event, CutscenePlacement placement);

// The event has said goodbye without its closing scene: whoever talks there waits in town to be tapped.
void KeepClosingScene(const LiveOpEvent& event);

// All scenes of its family of events are new again.
void ForgetSeenScenes(const LiveOpEvent& event);

// Plays it, as a step behind the popup that begins or ends the event. It is chosen when its turn comes,
// counts as seen at its end, and the event doesn't begin with a scene for players who haven't joined it.
class EventCutscene final : public AbstractQueueItem {
 public:
  EventCutscene(LiveOpEvent& event, CutscenePlacement placement);
  ~EventCutscene() override;

 private:
  void Execute() override;
  void OnCancel() override;

  const Weak<LiveOpEvent> m_event;
  const CutscenePlacement m_placement;
  Ref<CancellableExecutionQueue> m_scene;
};

}  // namespace mirrowen
