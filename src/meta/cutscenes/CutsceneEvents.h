#pragma once

#include "foundation/EventDispatcher.h"

namespace mirrowen {

class CutsceneRunner;

// On the meta game's bus.
struct CutsceneStartedEvent : IEvent {
  CutsceneRunner* runner = nullptr;
};
struct CutsceneEndedEvent : IEvent {
  CutsceneRunner* runner = nullptr;
};
struct CutsceneSkippedEvent : IEvent {};
// The people of the story stand where they belong again.
struct CharactersRefreshedEvent : IEvent {
  bool isForceRefresh = false;
};

}  // namespace mirrowen
