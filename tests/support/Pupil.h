#pragma once

#include <string>

#include "engine/App.h"
#include "foundation/Engine.h"
#include "support/Finger.h"

namespace mirrowen {

// Knows nothing of the game, and does only what lessons show, with a finger on the real screen: drags along
// the way that the finger glides, taps what is pointed at, and otherwise reads.
class Pupil {
 public:
  explicit Pupil(App& app) : m_app(app) {}

  // Of the lesson that is on; empty for none.
  static std::string lesson();
  // False when there was nothing to do but read.
  bool doAsShown();

 private:
  bool tap(const std::string& key);

  App& m_app;
  const Finger m_finger{m_app};
};

}  // namespace mirrowen
