#pragma once

#include <set>
#include <string>
#include <utility>

#include "engine/App.h"
#include "foundation/Engine.h"
#include "support/Finger.h"

namespace mirrowen {

class RoomDefinition;

// Collects cards by itself, with a finger on the real screen like anybody else: opens packs, hurries them or
// not, takes every prize that is offered, and turns cards gold as soon as it can pay for that. Its packs come
// from others.
class AlbumPlayer {
 public:
  explicit AlbumPlayer(App& app) : m_app(app) {}

  // Opens whatever waits, and looks at the album until it has nothing new. Fails when it finds no way home.
  void play();

 private:
  bool step();
  bool tap(const SceneObject* object);
  bool tapClaim(const SceneObject& screen);

  App& m_app;
  std::string m_last;  // what was tapped
  int m_missed = 0;    // how often it has looked for the album's button in vain
  // Cards that it has looked at from near, and how many points it had then.
  std::set<std::pair<std::string, int32_t>> m_seen;
  const Finger m_finger{m_app};
};

}  // namespace mirrowen
