/*
 * Ends moves when nothing holds them any more. Locks travel from a node to those above it, so a
 * root stays locked while something below is. The complete system builds on this: it notes freshly
 * unlocked nodes in Execute, completes the older ones in Cleanup and then destroys roots whose
 * actions are all complete. Destruction runs down the tree through the nesting system.
 */
#include "board/moves/PlayerMoveLifecycle.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/EntityContextDisposeScope.h"
#include "board/moves/PlayerMoveUtil.h"
#include "engine/entities/EntityRule.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {
namespace {

PlayerMoveMatcher completionCandidates() {
  return PlayerMoveMatcher().AllOf<PrimaryComponent>().NoneOf<LockedComponent, CompletedComponent>();
}

void complete(PlayerMoveEntity& move) {
  for (PlayerMoveEntity* child : PlayerMoveUtil::GetActions(move)) complete(*child);
  move.set<CompletedComponent>();
}

}  // namespace

Ref<System> PlayerMoveLockingSystem(Contexts& contexts) {
  const auto system = make<System>();
  const auto& locked = contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<LockedComponent>());
  // The lock of a node that is destroyed goes by itself.
  locked.onEntityAdded.add(*system, [](PlayerMoveEntity& move, const ComponentChange&) {
    for (auto* above = PlayerMoveUtil::GetParent(move); above; above = PlayerMoveUtil::GetParent(*above)) {
      above->Lock(move);
    }
  });
  locked.onEntityRemoved.add(*system, [](PlayerMoveEntity& move, const ComponentChange& change) {
    // A replaced lock is still a lock, so those above have to keep theirs.
    if (change.isReplaced()) return;
    for (auto* above = PlayerMoveUtil::GetParent(move); above; above = PlayerMoveUtil::GetParent(*above)) {
      above->Unlock(move);
    }
  });
  return system;
}

Ref<System> PlayerMoveNestingSystem(Contexts& contexts) {
  const auto system = make<System>();
  contexts.playerMove().onEntityWillBeDestroyed.add(*system, [](PlayerMoveEntity& move) {
    if (EntityContextDisposeScope::InScope()) return;
    // Each child destroyed here comes through this handler itself, so the whole branch goes.
    for (PlayerMoveEntity* child : PlayerMoveUtil::GetActions(move)) child->Destroy();
  });
  return system;
}

PlayerMoveCompleteSystem::PlayerMoveCompleteSystem(Contexts& contexts)
    : m_completionCandidates(contexts.playerMove().GetGroup(completionCandidates())),
      m_destructionCandidates(contexts.playerMove().GetGroup(
          PlayerMoveMatcher().AllOf<RootComponent>().NoneOf<LockedComponent>())) {
  m_collector.watch(m_completionCandidates);
}

bool PlayerMoveCompleteSystem::Filter(PlayerMoveEntity& move) {
  const PlayerMoveEntity* parent = PlayerMoveUtil::GetParent(move);
  // Looks again, as the node may have been locked since it was collected, and takes only direct
  // children of a root.
  return completionCandidates().matches(move) && parent && !PlayerMoveUtil::GetParent(*parent);
}

void PlayerMoveCompleteSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  // Completes nothing yet: a node that arrives here in frame 5 is passed over by Cleanup in that
  // frame and completed in frame 6, if it stays unlocked.
  m_completionSkipList.assign(moves.begin(), moves.end());
}

void PlayerMoveCompleteSystem::Cleanup() {
  auto waiting = std::exchange(m_completionSkipList, {});
  // What became free after this system's turn is young as well.
  for (const Ref<PlayerMoveEntity>& move : m_collector.entities()) waiting.emplace_back(move);

  std::vector<PlayerMoveEntity*> active;
  for (PlayerMoveEntity* move : m_completionCandidates.GetEntities()) {
    // Noted even if the move is completed right below, so that its root survives this Cleanup and
    // the completed state can be seen before it goes.
    active.push_back(&PlayerMoveUtil::GetRoot(*move));
    if (!contains(waiting, move)) complete(*move);
  }
  for (PlayerMoveEntity* root : m_destructionCandidates.GetEntities()) {
    const auto actions = PlayerMoveUtil::GetActions(*root);
    // Holds for a root without children too, so an unlocked empty move is destroyed here.
    const bool isOver = std::ranges::all_of(
        actions, [](const auto* action) { return action->template has<CompletedComponent>(); });
    if (isOver && !contains(active, root)) root->Destroy();
  }
}

}  // namespace mirrowen
