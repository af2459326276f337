/*
 * Turns the board effect of an item into changes on the grid and notes them as actions of a move.
 * ApplyBoardEffect picks the cells through CellsOf and hands them to an Effect, whose hit, scatter
 * or fall does the work. Each of these first records a main node for the source item; the further
 * actions of hit and scatter hang below it as children. Items are marked dead, spawned or moved at
 * once, while the actions keep what happened and to whom. Since add builds on the node that record
 * leaves in m_move, record has to run first.
 */
#include "board/rules/BoardEffectSolver.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "content/data/gameplay/BoardEffects.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// A negative length has no limit. Otherwise half of it, rounded down, counts to either side of the
// centre: 3 reaches a distance of 1, and 1 reaches only 0.
bool reaches(int32_t distance, int32_t length) { return length < 0 || std::abs(distance) <= length / 2; }

// The flag alone decides on the centre tile, before any shape is looked at, so even a wide radius
// leaves it out when the flag is off. For the other cells, an area of a type not tested here
// covers nothing.
bool covers(const BoardArea& area, Vector2Int offset) {
  if (offset == Vector2Int{}) return area.m_includeTriggerTile;
  if (const auto* cross = dynamic_cast<const CrossBlastBoardArea*>(&area)) {
    // Two bars, and a cell in either will do. With a width of 1 and a length of 5, the horizontal
    // bar takes (2, 0), as 2 <= 5 / 2, but not (2, 1), as 1 > 1 / 2.
    return (reaches(offset.y, cross->m_horizontalWidth) && reaches(offset.x, cross->m_horizontalLength)) ||
           (reaches(offset.x, cross->m_verticalWidth) && reaches(offset.y, cross->m_verticalLength));
  }
  if (const auto* line = dynamic_cast<const LineBlastBoardArea*>(&area)) {
    // Width is measured across the line and length along it, so the two axes change places with
    // the direction.
    const bool isUpright = line->m_direction == LineBlastDirection::Vertical;
    return reaches(isUpright ? offset.x : offset.y, line->m_width) &&
           reaches(isUpright ? offset.y : offset.x, line->m_length);
  }
  if (const auto* round = dynamic_cast<const RadiusBoardArea*>(&area)) {
    const int32_t radius = round->m_radius;
    // With a radius of 2, the square takes (2, 2), since the larger distance is 2; the circle
    // doesn't, since 4 + 4 > 4. Comparing squares keeps it all in whole numbers.
    return round->m_square ? std::max(std::abs(offset.x), std::abs(offset.y)) <= radius
                           : offset.x * offset.x + offset.y * offset.y <= radius * radius;
  }
  return dynamic_cast<const FullBoardBlastBoardArea*>(&area) != nullptr;
}

// The item on a cell that lies there freely.
GameEntity* looseItem(const GameGridNode& node) {
  // Built at the first call and shared by all later ones. Dead items are left out, so one that an
  // effect has just destroyed isn't found again.
  static const GameBlockerNodeFilter loose(GameMatcher()
                                               .AllOf<DraggableComponent, MergeLevelComponent>()
                                               .NoneOf<DeadComponent, LockedComponent>());
  return loose.First(node);
}

// One effect at its work.
class Effect {
 public:
  Effect(Contexts& contexts, GameEntity& source, const std::vector<GameGridNode*>& cells)
      : m_moves(contexts.playerMove().entityFactory()),
        m_game(contexts.game()),
        m_source(source),
        m_cells(cells) {}

  // An item meets one fate at most, tried in the order grow, jump, be destroyed. Each list is
  // indexed by merge level: {false, true} touches only level 1, and levels past its end are
  // spared.
  void hit(const HitBoardEffect& effect) {
    // This comes before the loop because grow and throwUp hang their actions below this node.
    // Blockers and power-ups aren't hit here; the two flags only travel with the action.
    record<PowerupExecuteEffectAction>().hitDefinition = {effect.m_hitBlockers, effect.m_hitPowerups};
    std::vector<GameEntity*> burnt;
    for (const GameGridNode* cell : m_cells) {
      GameEntity* item = looseItem(*cell);
      // The source is never its own victim, even where the area includes its tile.
      if (!item || item == &m_source) continue;
      // A negative level becomes a huge number by this cast and so lies in none of the lists.
      const auto level = size_t(item->get<MergeLevelComponent>().level);
      const auto isAmong = [&](const auto& levels) { return level < levels.size() && levels[level]; };
      if (isAmong(effect.m_growLevels)) {
        grow(*item);
      } else if (isAmong(effect.m_moveToTopLevels)) {
        throwUp(*item);
      } else if (isAmong(effect.m_destroyLevels) && !item->has<GeneratorComponent>()) {
        // Without what brings new things, nobody could go on.
        item->set<DeadComponent>();
        burnt.push_back(item);
      }
    }
    // All destroyed items share one action, and there is none if nothing was destroyed.
    if (!burnt.empty()) add<MatchLeftoverAction>().entities.AddRange(burnt);
  }

  void scatter(const SpawnOnBoardEffect& effect) {
    record<PowerupExecuteEffectAction>();
    m_move->set<PowerupExecuteGenerateAction>();
    std::vector<const GameEntityDefinition*> items;
    std::vector<int32_t> weights;
    // Both lists grow in step, so that an index drawn from the weights also names the item. An
    // entry that is skipped must be missing from both.
    for (const auto& entry : effect.m_entries) {
      const auto* item = dynamic_cast<const SpawnOnBoardEffectEntityItem*>(entry.get());
      if (!item || !item->m_entity.value()) continue;
      items.push_back(item->m_entity.value());
      weights.push_back(std::max(item->m_weight, 0));
    }
    std::vector<GameEntity*> scattered;
    for (const GameGridNode* cell : m_cells) {
      if (!IsFree(*cell)) continue;
      const int32_t drawn = Injection::Need<RandomNumberGenerators>().gameplay.GetWeighted(weights);
      // Each free cell has a draw of its own, so the same item can turn up several times. A
      // negative result leaves the cell empty.
      if (drawn >= 0) scattered.push_back(&spawn(*items[size_t(drawn)], cell->position));
    }
    if (scattered.empty()) return;
    auto& action = add<SpawnAdjacentAction>();
    action.entity = &m_source;
    action.entities.AddRange(scattered);
  }

  void fall(const HammerBoardEffect& effect, GameGrid& grid) {
    constexpr Vector2Int down{0, -1};
    GameGravityGraph ways(grid);
    // With these connections, the neighbour below a cell above an entrance is the cell beneath the
    // exit.
    ways.SetOverwriteConnections(burrows(grid));
    auto& fall = record<DropdownItemAction>();
    // The first node can't be null: ApplyBoardEffect has already turned back for a source without
    // one.
    GameGridNode *place = NodeOf(m_source), *below = nullptr;
    // A burrow that leads back above itself must not keep it falling for ever.
    while ((below = ways.GetNeighbour(*place, down)) && IsFree(*below) &&
           fall.way.size() < grid.GetNodes().size()) {
      // A neighbour that isn't the cell right beneath means a burrow, and both of its ends join
      // the way. Falling from (2, 5) to (6, 1) adds (2, 4) and (6, 2), then (6, 1) as usual.
      if (below->position != place->position + down) {
        fall.way.insert(fall.way.end(), {place->position + down, below->position - down});
      }
      fall.way.push_back(below->position);
      place = below;
    }
    // Replaces the covered cells that record has put in: only the cell where the fall stopped is a
    // target, and none if there is no cell below.
    fall.targetNodes.clear();
    if (below) fall.targetNodes = {below};
    fall.hitDefinition = {effect.m_hitBlockers, effect.m_hitBlockers};
    // What can't be hit makes room.
    const GameGridNode* const beneath = grid.GetNode(place->position + down);
    // Only when the source couldn't fall at all does it change places with a loose item beneath.
    // From (3, 4), the item at (3, 3) goes up to (3, 4), the way is just (3, 3), and no node
    // remains a target.
    GameEntity* other = beneath && fall.way.empty() ? looseItem(*beneath) : nullptr;
    if (other) {
      other->set<GridPositionComponent>(place->position);
      fall.target = other;
      fall.way = {beneath->position};
      fall.targetNodes.clear();
    }
    // Without a fall or a swap the source keeps its cell and gets no PreventHitComponent, but the
    // recorded action stays.
    if (fall.way.empty()) return;
    m_source.set<GridPositionComponent>(fall.way.back());
    m_source.set<PreventHitComponent>();
  }

 private:
  // Notes what the item does, on a node of its move.
  template <class Action>
  Action& record() {
    // The node is kept for add, which makes its children below it. All covered cells are noted as
    // targets at first; fall narrows them down afterwards.
    m_move = &m_moves.CreateNewActionOrExtendTarget<Action>(m_source);
    m_move->template set<TargetComponent>(&m_source);
    if (const auto* trigger = m_source.find<TriggerComponent>()) m_move->set<TriggerComponent>(trigger->flag);
    m_move->template set<InvolvedTilesComponent>(ToPositionArray(m_cells));
    auto& action = m_move->template get<Action>();
    action.entity = &m_source;
    action.sourceNodes = {NodeOf(m_source)};
    action.targetNodes = m_cells;
    return action;
  }
  template <class Action>
  Action& add() {
    return m_moves.CreateChildAction<Action>(m_move).template get<Action>();
  }

  GameEntity& spawn(const GameEntityDefinition& definition, Vector2Int cell) {
    GameEntity& item = SpawnSolver::SpawnGameEntityDefinition(cell, definition);
    tellMeta(GameEvents::ObjectSpawned{{}, &item});
    return item;
  }

  void grow(GameEntity& item) {
    const GameEntityDefinition* next = item.get<MergeLevelComponent>().GetNextLevel();
    // At the end of its path an item stays as it is. Otherwise the old one is only marked dead, as
    // the action refers to both.
    if (!next) return;
    auto& action = add<GrowAction>();
    action.entity = &item;
    action.target = &spawn(*next, item.get<GridPositionComponent>().position);
    item.set<DeadComponent>();
  }

  // Over all that lies in between, to the highest free cell; rather straight up than aside.
  void throwUp(GameEntity& item) {
    GameGrid& grid = *CurrentGrid();
    GameGridNode& start = *NodeOf(item);
    // Higher cells get lower numbers: in a grid 9 high, y = 8 gives 1 and y = 3 gives 6. A step
    // into another column adds 0.1, which is too little to outweigh a whole row by itself.
    const AStarPath way = GameMoveToTopGraph(grid).search().FindLowestCostNodesPath(
        start,
        [&](const GameGridNode& node) { return grid.size.y - node.position.y; },
        [](const GameGridNode& from, const GameGridNode& to) {
          return from.position.x == to.position.x ? 0 : 0.1;
        },
        [](const GameGridNode& node) { return IsFree(node); });
    if (!way.completed) return;
    item.set<GridPositionComponent>(way.goal->position);
    add<BoardJumpAction>().entity = &item;
  }

  // What falls into one comes out below the other end.
  std::vector<GameGraph::Connection> burrows(const GameGrid& grid) const {
    std::vector<GameGraph::Connection> connections;
    const auto portals =
        m_game.GetGroup(GameMatcher().AllOf<PortalComponent, GridPositionComponent>()).GetEntities();
    // All entrances lead to the first exit found. Without an exit there are no connections, and
    // the fall follows the plain grid.
    const auto exit = std::ranges::find(portals, PortalFunction::Exit, [](const GameEntity* item) {
      return item->get<PortalComponent>().function();
    });
    if (exit == portals.end()) return connections;
    const Vector2Int down{0, -1};
    GameGridNode* const out = grid.GetNode((*exit)->get<GridPositionComponent>().position + down);
    for (const GameEntity* item : portals) {
      GameGridNode* const above = grid.GetNode(item->get<GridPositionComponent>().position - down);
      if (item->get<PortalComponent>().function() == PortalFunction::Entrance && above && out) {
        connections.push_back({above, down, out});
      }
    }
    return connections;
  }

  PlayerMoveFactory& m_moves;
  GameContext& m_game;
  GameEntity& m_source;
  // A copy of its own, because ApplyBoardEffect passes a temporary that doesn't outlive the
  // constructor call.
  const std::vector<GameGridNode*> m_cells;
  PlayerMoveEntity* m_move = nullptr;
};

}  // namespace

std::vector<GameGridNode*> CellsOf(const BoardArea* area, const GameGridNode& centre, const GameGrid& grid) {
  std::vector<GameGridNode*> cells;
  // The order of the grid's nodes becomes the order in which an effect treats its cells. An area
  // that juts over the edge is simply cut off there.
  for (GameGridNode* node : grid.GetNodes()) {
    if (area ? covers(*area, node->position - centre.position) : node == &centre) cells.push_back(node);
  }
  return cells;
}

void ApplyBoardEffect(Contexts& contexts,
                      GameEntity& source,
                      const AbstractBoardEffect& effect,
                      const BoardArea* area) {
  GameGrid* grid = CurrentGrid();
  const GameGridNode* centre = NodeOf(source);
  if (!grid || !centre) return;
  Effect work(contexts, source, CellsOf(area, *centre, *grid));
  // An effect of none of these types leaves no trace, since only the three methods record a node.
  if (const auto* blast = dynamic_cast<const HitBoardEffect*>(&effect)) work.hit(*blast);
  if (const auto* shower = dynamic_cast<const SpawnOnBoardEffect*>(&effect)) work.scatter(*shower);
  if (const auto* hammer = dynamic_cast<const HammerBoardEffect*>(&effect)) work.fall(*hammer, *grid);
}

}  // namespace mirrowen
