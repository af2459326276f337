#pragma once

#include <optional>
#include <vector>

#include "board/entities/GameEntity.h"

namespace mirrowen {

class BlockerComponent;
class GameGridNode;

enum class NodeFilterSearch : int32_t { First, Last, All };

// Picks out of all that stands on a cell what a rule of the board acts on. It looks from the top down, and no
// further than the first thing that covers what lies below it.
class GameNodeFilter {
 public:
  explicit GameNodeFilter(const GameMatcher& search) : m_searchMatcher(search) {}
  virtual ~GameNodeFilter() = default;

  // What covers the rest. It can still be found itself.
  GameNodeFilter& Until(const GameMatcher& matcher) {
    m_breakMatcher = matcher;
    return *this;
  }
  // Where any of these stands, there is nothing to be found.
  GameNodeFilter& NoneOf(const GameMatcher& matcher) {
    m_noneMatcher = matcher;
    return *this;
  }
  // What never covers anything.
  GameNodeFilter& Ignore(const GameMatcher& matcher) {
    m_ignoreMatcher = matcher;
    return *this;
  }

  // Whether the cell has such a thing, covered or not. Who searches for nothing is content with an empty one.
  bool Matches(const GameGridNode& node) const;
  GameEntity* First(const GameGridNode& node) const;
  GameEntity* Last(const GameGridNode& node) const;
  std::vector<GameEntity*> All(const GameGridNode& node) const;
  // Whether an item is the first that it finds on the item's own cell.
  bool Finds(const GameEntity& item) const;
  std::vector<GameEntity*> Filter(const GameGridNode& node, NodeFilterSearch search) const;

 protected:
  // Calls found(entity) for each match, until it answers false. True when something covered the rest.
  template <class F>
  bool scan(const GameGridNode& node, F found) const;
  bool covers(const GameEntity& entity) const;
  virtual bool breaks(const GameEntity& entity) const;

  GameMatcher m_searchMatcher;
  std::optional<GameMatcher> m_breakMatcher, m_ignoreMatcher, m_noneMatcher;

 private:
  bool isRuledOut(const GameGridNode& node) const;
};

// Looks past everything but blockers that withhold what is searched for: under sand nothing merges, but the
// sand itself can be told about.
class GameBlockerNodeFilter final : public GameNodeFilter {
 public:
  explicit GameBlockerNodeFilter(const GameMatcher& search);

  struct Found {
    GameEntity* first;
    bool blocked;  // a blocker came first
  };
  Found FirstOrBlock(const GameGridNode& node) const;
  // Whether anything on the cell blocks the search, also below a match.
  bool Blocks(const GameGridNode& node) const;

 private:
  bool breaks(const GameEntity& entity) const override;
};

// The components that a blocker withholds from the items on its cell.
ComponentSet BlockedComponents(const BlockerComponent& blocker);
// Whether it withholds something that the matcher asks for.
bool Blocks(const BlockerComponent& blocker, const GameMatcher& matcher);

}  // namespace mirrowen
