#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Random.h"
#include "support/Finger.h"

namespace mirrowen {

// Goes through the whole game with one finger, like a child that has got hold of the phone: presses what it
// has pressed least so far, drags things about on boards and in town, waits, and goes back. The same seed
// takes the same way.
//
// Wherever it is, there has to be a way home: to the town or to a board, with nothing over it.
class CuriousPlayer {
 public:
  CuriousPlayer(App& app, uint64_t seed) : m_app(app), m_random(seed) {}

  // Fails when it finds no way home.
  void play(int steps);
  // Where it leaves a picture of each screen as it saw it at first, and three more of those it sees more
  // often.
  std::string pictures;
  // How often it stood before which screen, by the names of their templates.
  const std::map<std::string, int>& visits() const { return m_visits; }
  // Every button that it has pressed, and how often.
  const std::map<std::string, int>& presses() const { return m_presses; }
  // What lies on top: "town", "board" or a popup's name. Empty while something is loading.
  static std::string place();

 private:
  void step();
  bool pressLeastKnown();
  void drag();

  App& m_app;
  const Finger m_finger{m_app};
  Random m_random;
  std::map<std::string, int> m_visits, m_presses;
};

}  // namespace mirrowen
