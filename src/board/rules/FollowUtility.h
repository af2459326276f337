#pragma once

#include <vector>

#include "board/entities/GameEntity.h"

namespace mirrowen {

// Questions about the items that go wherever another goes: its bubble, the crate around it.
class FollowUtility {
 public:
  static std::vector<GameEntity*> GetFollowers(const GameEntity& leader, const GameMatcher& matcher = {});
  // The first of them, or null.
  static GameEntity* GetFollower(const GameEntity& leader, const GameMatcher& matcher);
  // In a crate, say. Nothing can be done with such an item but open what holds it.
  static bool IsInBlocker(const GameEntity& item);
  // They go over to the new leader, and onto its cell. False when there was none.
  static bool MoveFollowers(const GameEntity& from, GameEntity& to, const GameMatcher& matcher = {});
};

}  // namespace mirrowen
