#pragma once

#include "board/grid/GameNodeFilter.h"

namespace mirrowen {

// The filters that many rules of the board share.
class GameMatcherCache {
 public:
  static const GameMatcher& SelectableEntity();
  static const GameMatcher& MatchableEntity();
  static const GameMatcher& BlockerEntity();

  // What can be had of it on a cell, unless something lies over it.
  static const GameBlockerNodeFilter& SelectableFilter();
  static const GameBlockerNodeFilter& MatchableFilter();
  static const GameBlockerNodeFilter& BlockerFilter();
  static const GameBlockerNodeFilter& SellableFilter();
  static const GameBlockerNodeFilter& GeneratorFilter();
};

// Whether an item on the board is covered by something that keeps it from being sold or used.
class BlockerSolver {
 public:
  static bool IsSellBlocked(const GameEntity& item);
  static bool IsGeneratorBlocked(const GameEntity& item);
};

}  // namespace mirrowen
