// What the log report tells about the open board: what moves, and what holds it up.

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/BoardStatic.h"
#include "board/moves/PlayerMoveUtil.h"
#include "content/framework/EntityDefinitions.h"
#include "debug/DebugLogReport.h"
#include "debug/LogLines.h"
#include "engine/TypeName.h"
#include "engine/World.h"

namespace mirrowen {
namespace {

using Text = std::string;

Text toText(Vector2Int cell) { return std::to_string(cell.x) + ", " + std::to_string(cell.y); }

Text toText(Vector3 place) {
  return std::to_string(place.x) + ", " + std::to_string(place.y) + ", " + std::to_string(place.z);
}

// A depth of 2 gives "----"; zero or less gives an empty text.
Text indent(int depth) {
  Text text;
  while (depth-- > 0) text += "--";
  return text;
}

// The age is the world clock minus the time kept in IdComponent: with 12 stored and the clock at
// 15, "et" is 3. An entity without that component gets neither figure.
template <class E>
void describeAge(const E& entity, Text& text) {
  const auto* id = entity.template find<IdComponent>();
  if (!id) return;
  const auto now = float(Injection::Need<World>().time.now);
  text += "st " + std::to_string(id->time) + " | et " + std::to_string(now - id->time) + " | ";
}

template <class E>
void describeDefinition(const E& entity, Text& text) {
  const auto* definition = entity.template find<DefinitionComponent>();
  if (definition && definition->definition) text += "d: " + definition->definition->id() + " | ";
}

// There is one overload for each kind of entity. Parts the entity lacks are left out, so the text
// lists just what is there.
void describe(const GameEntity& entity, Text& text) {
  describeDefinition(entity, text);
  if (const auto* place = entity.find<GridPositionComponent>())
    text += "p: " + toText(place->position) + " | ";
  if (const auto* origin = entity.find<SpawnPositionComponent>())
    text += "came at: " + toText(origin->position) + " | ";
  describeAge(entity, text);
}

void describe(const ViewEntity& entity, Text& text) {
  describeDefinition(entity, text);
  if (const auto* place = entity.find<ViewPositionComponent>())
    text += "p: " + toText(place->position) + " | ";
  // The component can be present without an entity; "o:" then stands with nothing after it.
  if (const auto* owner = entity.find<OwnerComponent>())
    text += "o: " + (owner->entity ? std::to_string(owner->entity->creationIndex()) : "") + " | ";
  if (entity.has<TimelineSequenceAction>()) text += "SEQUENCE | ";
  describeAge(entity, text);
}

// The marks come first, then the label, the cells and the age. A locked root on two cells without
// a label starts "ROOT | LOCKED | on: (3, 4) (3, 5) | ".
void describe(const PlayerMoveEntity& entity, Text& text) {
  if (entity.has<RootComponent>()) text += "ROOT | ";
  if (entity.has<PrimaryComponent>()) text += "PRIMARY | ";
  if (entity.has<CompletedComponent>()) text += "COMPLETED | ";
  if (entity.has<LockedComponent>()) text += "LOCKED | ";
  const Text label = PlayerMoveUtil::GetActionLabel(entity);
  if (!label.empty()) text += label + " | ";
  if (const auto* involved = entity.find<InvolvedTilesComponent>()) {
    text += "on:";
    for (const Vector2Int cell : involved->tiles) text += " (" + toText(cell) + ")";
    text += " | ";
  }
  describeAge(entity, text);
}

// Takes anything that can own a lock. A LockObject gives its type and name and ends there, and
// what is no Entity gives its type alone. An entity adds its creation index, its description and
// the types of its components.
Text toText(const Object& owner) {
  Text text = typeName(typeid(owner));
  if (const auto* lock = dynamic_cast<const LockObject*>(&owner)) return text + " " + lock->name;
  const auto* entity = dynamic_cast<const Entity*>(&owner);
  if (!entity) return text;
  text += " " + std::to_string(entity->creationIndex()) + " | ";
  // Overloads are picked by static type, and none takes a plain Entity, so the casts are needed to
  // reach the right describe.
  if (const auto* item = dynamic_cast<const GameEntity*>(entity)) describe(*item, text);
  if (const auto* view = dynamic_cast<const ViewEntity*>(entity)) describe(*view, text);
  if (const auto* move = dynamic_cast<const PlayerMoveEntity*>(entity)) describe(*move, text);
  text += " c: ";
  for (const AnyComponent* component : entity->all<AnyComponent>())
    text += typeName(typeid(*component)) + ", ";
  return text + "| ";
}

// An entity without owners writes nothing, so a LOCKS heading has at least one line below it, one
// step deeper.
template <class E>
void writeLocks(LogLines& out, const E& entity, int depth) {
  const std::vector<Object*> owners = entity.lockOwners();
  if (owners.empty()) return;
  out.add(indent(depth), "LOCKS (", owners.size(), ")");
  for (const Object* owner : owners) out.add(indent(depth + 1), toText(*owner));
}

// Walks the tree below a move. For a root at depth 0, the LOCKS heading and the actions start with
// "--" and the lock owners with "----". The recursion ends where a move has no actions, so the
// tree must hold no cycle.
void writeMove(LogLines& out, const PlayerMoveEntity& move, int depth) {
  out.add(indent(depth), toText(move));
  writeLocks(out, move, depth + 1);
  const auto* actions = move.find<ActionsComponent>();
  if (!actions) return;
  for (const PlayerMoveEntity* action : actions->entities.entities()) writeMove(out, *action, depth + 1);
}

// Asks root moves only. FindGameEntityOwner gives null when the move does not involve the item,
// and the move is then left out.
void writeMovesOf(LogLines& out, const GameEntity& item) {
  for (PlayerMoveEntity* move : Injection::Need<Contexts>().playerMove().GetEntities()) {
    const bool isRoot = move->has<RootComponent>();
    const auto* owner = isRoot ? PlayerMoveUtil::FindGameEntityOwner(*move, item) : nullptr;
    if (owner) out.add(indent(1), "IN ", PlayerMoveUtil::ToString(*owner));
  }
}

template <class E>
void writeLocked(LogLines& out, const char* heading, const std::vector<E*>& entities) {
  out.add(heading);
  for (const E* entity : entities) {
    if (!entity->template has<LockedComponent>()) continue;
    out.add(toText(*entity));
    writeLocks(out, *entity, 1);
    // writeMovesOf takes a GameEntity, so for the other kinds this call must not even be compiled;
    // a plain if would not build.
    if constexpr (std::same_as<E, GameEntity>) writeMovesOf(out, *entity);
  }
}

void writeAggregates(LogLines& out, AggregateContext& aggregates) {
  out.add("Items that act together");
  for (const AggregateEntity* together : aggregates.GetEntities()) {
    // MatchAggregateComponent alone decides the word: an aggregate without it is listed as fired.
    const char* const what = together->has<MatchAggregateComponent>() ? "merged" : "fired";
    out.add(indent(1), what, " ", together->get<AggregateListComponent>().entities.count());
  }
}

void writeChanges(LogLines& out, NodeChangeCollector& changes) {
  out.add("Cells changed since the last report (", changes.count(), ")");
  for (const GameGridNode* node : changes.GetCollectedNodes()) out.add(indent(1), toText(node->position));
  // Comes after the loop, which still reads the collected nodes. Emptying the collector is what
  // makes the next report start from here, so writing a report changes state.
  changes.ClearCollectedNodes();
}

void writeActivity(LogLines& out, const BoardStaticHelper& board) {
  out.add("Board is static ", board.isStatic());
  // Tries the bits from 0 up until one has no name. The named flags must therefore follow each
  // other without a gap, or those behind it would be missing. Bit 3 is tested as 1 << 3 = 8.
  for (int32_t bit = 0; !bitName<BoardStaticFlags>(bit).empty(); ++bit) {
    const int32_t flag = 1 << bit;
    out.add(indent(1),
            " ",
            bitName<BoardStaticFlags>(bit),
            " ",
            flag,
            " = ",
            board.HasFlag(BoardStaticFlags(flag)));
  }
}

}  // namespace

// Writes nothing while there are no Contexts. The grid and the static helper are looked up
// separately, and a missing one costs only its own section.
void writeBoardLog(LogLines& out) {
  auto* contexts = Injection::Get<Contexts>();
  if (!contexts) return;
  out.add("Sequences running");
  for (const ViewEntity* view : contexts->view().GetEntities())
    if (view->has<TimelineSequenceAction>()) out.add(toText(*view));
  out.add();
  out.add("Player Moves");
  // Starts from roots only, since writeMove reaches the actions below them; without the test a
  // nested move would show up a second time on its own.
  for (const PlayerMoveEntity* move : contexts->playerMove().GetEntities())
    if (move->has<RootComponent>()) writeMove(out, *move, 0);
  out.add();
  writeLocked(out, "Locked entities (Game)", contexts->game().GetEntities());
  writeLocked(out, "Locked entities (View)", contexts->view().GetEntities());
  writeLocked(out, "Locked entities (PlayerMove)", contexts->playerMove().GetEntities());
  out.add();
  writeAggregates(out, contexts->aggregate());
  const auto* handler = Injection::Get<IGridHandler>();
  // Either the handler or its graph can be absent, and both cases end in a null graph.
  if (GameGridGraph* graph = handler ? handler->gridGraph() : nullptr)
    writeChanges(out, graph->changedNodes());
  if (const auto* board = Injection::Get<BoardStaticHelper>()) writeActivity(out, *board);
  out.add();
}

}  // namespace mirrowen
