#pragma once

#include <map>
#include <string>

#include "engine/App.h"
#include "engine/Random.h"
#include "foundation/Engine.h"
#include "support/Finger.h"

namespace mirrowen {

class MapUpgradeDisplay;

// Plays the story in town by itself, with a finger on the real screen like anybody else: does the next task,
// reads what people say, takes what it is given, and decorates each place as it likes. What tasks cost it
// finds in its purse: others earn coins (BoardPlayer.h). The same seed plays the same game.
//
// After each choice it looks whether the town shows that, and nothing of what was not chosen.
class TownPlayer {
 public:
  TownPlayer(App& app, uint64_t seed) : m_app(app), m_random(seed) {}

  // Fails when it can't get on.
  void play(int tasks);
  // Does one thing.
  void takeTurn();
  // Whether it finds what tasks cost in its purse; or else it has earned that.
  bool isRich = true;
  // The option that it took last for each place, by the place's id.
  const std::map<std::string, int32_t>& looks() const { return m_looks; }
  // That is what the town shows.
  void checkLooks() const;

  // The largest button below an object that a finger can reach now; of two, the right one.
  bool tapLargest(const SceneObject& object);

 private:
  void checkWay() const;
  bool decorate(MapUpgradeDisplay& sheet);
  bool readOn();
  bool takeUp();

  App& m_app;
  const Finger m_finger{m_app};
  Random m_random;
  std::map<std::string, int32_t> m_looks;
};

}  // namespace mirrowen
