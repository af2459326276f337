#pragma once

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
  const Finger m_finger{m_app};
};

}  // namespace mirrowen
