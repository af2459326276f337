/*
 * Answers questions about the tree of a move by walking the links between nodes: ActionsComponent
 * leads down, ParentComponent leads up. The searches recurse or loop until a link is missing. Item
 * queries rest on what the actions themselves report, and the lock methods widen that by the
 * follow links.
 */
#include "board/moves/PlayerMoveUtil.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {
namespace {

std::vector<GameEntity*> itemsOf(const PlayerMoveEntity& move, bool recursive) {
  GameEntityList items;
  for (const IMoveAction* action : PlayerMoveUtil::FindActions<IMoveAction>(move, recursive)) {
    items.AddRange(action->GetEntities());
  }
  for (const GameEntity* item : items.entities()) {
    if (const auto* leader = item->find<FollowComponent>(); leader && leader->entity)
      items.Add(*leader->entity);
    if (const auto* followers = item->find<FollowedByComponent>())
      items.AddRange(followers->entities.entities());
  }
  return items.entities();
}

}  // namespace

std::vector<PlayerMoveEntity*> PlayerMoveUtil::GetActions(const PlayerMoveEntity& move) {
  const auto* actions = move.find<ActionsComponent>();
  // Handed out as a copy, so callers can change the list of children while they walk the result.
  return actions ? actions->entities.entities() : std::vector<PlayerMoveEntity*>();
}

PlayerMoveEntity* PlayerMoveUtil::GetParent(const PlayerMoveEntity& move) {
  const auto* parent = move.find<ParentComponent>();
  // Null marks the top of the tree, which is where the loops that climb it end.
  return parent ? parent->entity.get() : nullptr;
}

PlayerMoveEntity& PlayerMoveUtil::GetRoot(PlayerMoveEntity& move) {
  PlayerMoveEntity* root = &move;
  while (PlayerMoveEntity* parent = GetParent(*root)) root = parent;
  return *root;
}

PlayerMoveEntity* PlayerMoveUtil::GetParent(const PlayerMoveEntity& move, const PlayerMoveMatcher& matcher) {
  PlayerMoveEntity* parent = GetParent(move);
  while (parent && !matcher.matches(*parent)) parent = GetParent(*parent);
  return parent;
}

PlayerMoveEntity* PlayerMoveUtil::GetPrimary(PlayerMoveEntity& move) {
  return move.has<PrimaryComponent>() ? &move
                                      : GetParent(move, PlayerMoveMatcher().AllOf<PrimaryComponent>());
}

std::vector<PlayerMoveEntity*> PlayerMoveUtil::FindInChildren(const PlayerMoveEntity& move,
                                                              const PlayerMoveMatcher& matcher) {
  std::vector<PlayerMoveEntity*> found;
  for (PlayerMoveEntity* child : GetActions(move)) {
    if (matcher.matches(*child)) found.push_back(child);
    // Goes below a child that was refused, too. For A with a child A1, and B after it, the full
    // order is A, A1, B.
    const auto below = FindInChildren(*child, matcher);
    found.insert(found.end(), below.begin(), below.end());
  }
  return found;
}

PlayerMoveEntity* PlayerMoveUtil::GetChild(const PlayerMoveEntity& move, const PlayerMoveMatcher& matcher) {
  const std::vector<PlayerMoveEntity*> children = GetActions(move);
  for (PlayerMoveEntity* child : children) {
    if (matcher.matches(*child)) return child;
  }
  // Only when no child fits does it go deeper, one branch at a time: with X two levels below the
  // first child and Y right below the second, X is found and Y is not reached.
  for (const PlayerMoveEntity* child : children) {
    if (PlayerMoveEntity* found = GetChild(*child, matcher)) return found;
  }
  return nullptr;
}

bool PlayerMoveUtil::IsChildOf(const PlayerMoveEntity& move, const PlayerMoveEntity& other) {
  const PlayerMoveEntity* node = &move;
  while (node && node != &other) node = GetParent(*node);
  return node != nullptr;
}

bool PlayerMoveUtil::ContainsEntity(const PlayerMoveEntity& move, const GameEntity& item, bool recursive) {
  return std::ranges::any_of(FindActions<IMoveAction>(move, recursive), [&item](const IMoveAction* action) {
    // Goes by address and asks only GetEntities; what an action lists under GetCreatedEntities is
    // not looked at.
    return contains(action->GetEntities(), &item);
  });
}

std::vector<GameEntity*> PlayerMoveUtil::FindGameEntities(const PlayerMoveEntity& move,
                                                          GameEntityGroup groups,
                                                          bool recursive,
                                                          const PlayerMoveMatcher& moveMatcher,
                                                          const GameMatcher& itemMatcher) {
  // One shared bit is enough: Target and Killed together are 12, so 12 & 8 and 12 & 4 pass, while
  // 12 & 1 gives 0 and leaves out Involved.
  const auto wants = [groups](GameEntityGroup group) { return (int32_t(groups) & int32_t(group)) != 0; };
  GameEntityList found;
  const auto collect = [&](const PlayerMoveEntity& node) {
    if (!moveMatcher.matches(node)) return;
    const auto* target = node.find<TargetComponent>();
    if (wants(GameEntityGroup::Target) && target && target->entity) found.Add(*target->entity);
    GameEntityList involved, spawned;
    for (const IMoveAction* action : node.all<IMoveAction>()) {
      involved.AddRange(action->GetEntities());
      spawned.AddRange(action->GetCreatedEntities());
    }
    if (wants(GameEntityGroup::Involved)) found.AddRange(involved.entities());
    if (wants(GameEntityGroup::Spawned)) found.AddRange(spawned.entities());
    // Needs the involved items even if that group was not asked for. A dead target that no action
    // names is not found as killed.
    for (GameEntity* item : involved.entities()) {
      if (wants(GameEntityGroup::Killed) && item->has<DeadComponent>()) found.Add(*item);
    }
  };
  collect(move);
  if (recursive) {
    for (const PlayerMoveEntity* node : FindInChildren(move, {})) collect(*node);
  }
  std::vector<GameEntity*> items = found.entities();
  // Done at the end, so that the item matcher applies to every group alike.
  std::erase_if(items, [&](const GameEntity* item) { return !itemMatcher.matches(*item); });
  return items;
}

PlayerMoveEntity* PlayerMoveUtil::FindGameEntityOwner(PlayerMoveEntity& move, const GameEntity& item) {
  if (ContainsEntity(move, item, false)) return &move;
  // Asks each node for itself only; a recursive check would already say yes at the top for an item
  // that is named far below.
  for (PlayerMoveEntity* node : FindInChildren(move, {})) {
    if (ContainsEntity(*node, item, false)) return node;
  }
  return nullptr;
}

static std::string nameOf(const IMoveAction& action) {
  // The box of a component is named after it.
  const std::string name = typeName(typeid(action));
  // Without a colon rfind gives npos, and adding 1 wraps it to 0, the start of the name. For
  // "Box<mirrowen::TapAction>" begin is 14 and the bracket stands at 23, so 9 characters are
  // taken: TapAction.
  const size_t begin = name.rfind(':') + 1;
  return name.substr(begin, name.find('>', begin) - begin);
}

std::string PlayerMoveUtil::GetActionLabel(const PlayerMoveEntity& move) {
  std::string label;
  for (const IMoveAction* action : move.all<IMoveAction>()) {
    label += (label.empty() ? "" : ",") + nameOf(*action);
  }
  return label;
}

std::string PlayerMoveUtil::ToString(const PlayerMoveEntity& move) {
  const auto actions = move.all<IMoveAction>();
  if (actions.empty()) return "PlayerMove";
  return "Action (" + nameOf(*actions.back()) + ")" + (move.has<PrimaryComponent>() ? " Primary" : "") +
         (move.has<CompletedComponent>() ? " Completed" : "");
}

void PlayerMoveUtil::LockEntities(PlayerMoveEntity& move, Object& owner, bool recursive) {
  for (GameEntity* item : itemsOf(move, recursive)) item->Lock(owner);
}

void PlayerMoveUtil::UnlockEntities(PlayerMoveEntity& move, Object& owner, bool recursive) {
  // Works out the items anew instead of remembering them, so it reaches those locked before as
  // long as the actions and follow links still lead to them.
  for (GameEntity* item : itemsOf(move, recursive)) item->Unlock(owner);
}

}  // namespace mirrowen
