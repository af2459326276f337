/*
 * Answers questions about followers from the leader's FollowedByComponent, and hands them over by
 * changing their FollowComponent.
 */
#include "board/rules/FollowUtility.h"

#include "board/entities/GameComponents.h"

namespace mirrowen {

std::vector<GameEntity*> FollowUtility::GetFollowers(const GameEntity& leader, const GameMatcher& matcher) {
  const auto* followers = leader.find<FollowedByComponent>();
  if (!followers) return {};
  // A copy, so filtering leaves the leader's own list as it is.
  std::vector<GameEntity*> found = followers->entities.entities();
  std::erase_if(found, [&](const GameEntity* follower) { return !matcher.matches(*follower); });
  return found;
}

GameEntity* FollowUtility::GetFollower(const GameEntity& leader, const GameMatcher& matcher) {
  const auto followers = GetFollowers(leader, matcher);
  return followers.empty() ? nullptr : followers.front();
}

bool FollowUtility::IsInBlocker(const GameEntity& item) {
  return GetFollower(item, GameMatcher().AllOf<BlockerComponent>()) != nullptr;
}

bool FollowUtility::MoveFollowers(const GameEntity& from, GameEntity& to, const GameMatcher& matcher) {
  const auto followers = GetFollowers(from, matcher);
  // Each change of leader may shorten the list of the old one, which is why the loop runs over the
  // copy. The lists and positions follow from the FollowComponent and aren't set here.
  for (GameEntity* follower : followers) follower->set<FollowComponent>(&to);
  return !followers.empty();
}

}  // namespace mirrowen
