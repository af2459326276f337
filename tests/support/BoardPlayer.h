#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/Random.h"
#include "support/PlayableBoard.h"

namespace mirrowen {

class GameEntity;

// Plays the market's board by itself, with a finger like anybody else: merges what merges, serves
// customers, feeds who is hungry, taps what gives something, makes room when there is none, and at times
// does whatever else the game offers. The same seed plays the same game.
//
// After each second of game time it looks whether all is well: nothing stuck, lost or doubled.
class BoardPlayer {
 public:
  BoardPlayer(PlayableBoard& game, uint64_t seed) : m_game(game), m_random(seed) {}

  void play(int moves);
  // Whether it has energy, gems and new levels as it needs them; or else what it earns.
  bool isRich = true;
  // Whether things go off here when something is merged beside them, and take others with them. The player
  // merges there, then, and so comes to the end of the board.
  bool thingsFire = false;
  // Popups come up in the middle of moves, which then come to nothing.
  bool isDisturbed = false;
  // How often it did what.
  const std::map<std::string, int>& diary() const { return m_diary; }

 private:
  struct Item {
    GameEntity* entity;
    Vector2Int cell;
    bool canDrag;
  };

  void move();
  std::vector<Item> reachableItems() const;
  bool serve();
  bool canMerge(const Item& a, const Item& b) const;
  void merge(const Item& a, const Item& b);
  bool digOut(const std::vector<Item>& items);
  bool merge(const std::vector<Item>& items);
  bool clearTheWay(const std::vector<Item>& items);
  bool feed(const std::vector<Item>& items);
  bool tap(const std::vector<Item>& items);
  bool placeWaiting();
  bool makeRoom(const std::vector<Item>& items);
  bool tryOut(const std::vector<Item>& items);
  bool useStorage(const std::vector<Item>& items);
  bool takeOut();
  bool takeOffer(const std::vector<Item>& items);
  bool buyBack();
  // A booster that was tapped holds the board until it is told what for.
  void useBooster();
  void leaveAndComeBack();
  void wander(const std::vector<Item>& items);
  // Lets the move go on for a while, and once a second to its end.
  void settle();
  void waitForTheEnd();
  void check();
  double weightOf(const std::string& path) const;

  template <class T>
  T& any(std::vector<T>& list) {
    return list[size_t(m_random.between(0, int32_t(list.size())))];
  }
  template <class T>
  void shuffle(std::vector<T>& list) {
    for (size_t i = list.size(); i > 1; --i)
      std::swap(list[i - 1], list[size_t(m_random.between(0, int32_t(i)))]);
  }

  PlayableBoard& m_game;
  Random m_random;
  std::map<std::string, int> m_diary;
  int m_sinceCheck = 0;
};

}  // namespace mirrowen
