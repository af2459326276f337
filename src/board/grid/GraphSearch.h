#pragma once

#include <functional>
#include <string>
#include <vector>

#include "board/grid/GameGraph.h"
#include "board/grid/GameNodeFilter.h"

namespace mirrowen {

struct AStarPath {
  GameGridNode* start = nullptr;
  GameGridNode* goal = nullptr;
  std::vector<GameGridNode*> path;  // both ends included
  bool completed = false;

  size_t length() const { return path.size(); }
  // "AStarPath start: 1, 1 path:(1,1)(0,1)"
  std::string ToString() const;
};

enum class GraphSearchAxis : int32_t { Horizontal, Vertical };

// Finds cells and items by way of a graph. All results come in a fixed order, of which rules take the first.
// An empty test accepts everything.
class GraphSearch {
 public:
  using NodeTest = std::function<bool(GameGridNode& node)>;
  using StepTest = std::function<bool(GameGridNode& from, GameGridNode& to)>;
  using StepCost = std::function<double(GameGridNode& from, GameGridNode& to)>;
  using NodeCost = std::function<double(GameGridNode& node)>;
  using EntityTest = std::function<bool(GameEntity& entity)>;
  using Nodes = std::vector<GameGridNode*>;
  using Entities = std::vector<GameEntity*>;

  explicit GraphSearch(const GameGraph& graph) : m_graph(graph) {}

  // The shortest way from one cell to another, or the cheapest if steps have a price.
  AStarPath FindNodesPath(GameGridNode& start,
                          GameGridNode& goal,
                          const StepTest& isAllowed = {},
                          const StepCost& cost = {}) const;
  // The way to the goal that is reached most cheaply. The start is the first to be tested, then its
  // neighbours in their order, and so on outwards, as long as all steps cost the same.
  AStarPath FindNodesPath(GameGridNode& start,
                          const NodeTest& isGoal,
                          const StepTest& isAllowed = {},
                          const StepCost& cost = {}) const;
  // The same with a price for each goal. A step that costs the largest double can't be taken.
  AStarPath FindLowestCostNodesPath(GameGridNode& start,
                                    const NodeCost& goalCost,
                                    const StepCost& cost,
                                    const NodeTest& isGoal) const;

  // All that can be reached from the start, which comes first.
  Nodes FindNodesConnected(GameGridNode& start, const StepTest& isAllowed = {}) const;
  // The square rings around a cell, the nearest first; radius 1 is the eight cells that touch it.
  Nodes FindNodesInRadius(const GameGridNode& start,
                          int32_t startRadius,
                          int32_t radius,
                          const NodeTest& isAccepted = {}) const;
  // The other cells of a row or column: first those to the right or above, then those to the left or below,
  // each from the nearest outwards.
  Nodes FindNodesInAxis(const GameGridNode& start,
                        GraphSearchAxis axis,
                        const NodeTest& isAccepted = {}) const;
  // The neighbours of each of the sources, without the sources; one of two sources stands there twice.
  Nodes FindNodeNeighbours(const Nodes& sources, const StepTest& isAllowed = {}) const;
  // The cells around the sources, each once.
  Nodes FindNodesSurrounding(const Nodes& sources, const NodeTest& isAccepted = {}) const;
  // Those around the cells that the entities stand on.
  Nodes FindNodesSurrounding(const Entities& entities, const NodeTest& isAccepted = {}) const;

  // The cells that the entities stand on, each once.
  Nodes GetEntityNodes(const Entities& entities) const;

  // What a filter finds on the cells of these searches, each entity once.
  Entities FindEntitiesConnected(GameGridNode& start,
                                 const GameNodeFilter& filter,
                                 NodeFilterSearch search = NodeFilterSearch::All,
                                 const EntityTest& isAccepted = {}) const;
  // Nothing outside the grid.
  Entities FindEntitiesConnected(Vector2Int position,
                                 const GameNodeFilter& filter,
                                 NodeFilterSearch search = NodeFilterSearch::All,
                                 const EntityTest& isAccepted = {}) const;
  Entities FindEntitiesInRadius(const GameGridNode& start,
                                int32_t startRadius,
                                int32_t radius,
                                const GameNodeFilter& filter,
                                NodeFilterSearch search = NodeFilterSearch::All,
                                const EntityTest& isAccepted = {}) const;
  Entities FindEntitiesInAxis(const GameGridNode& start,
                              GraphSearchAxis axis,
                              const GameNodeFilter& filter,
                              NodeFilterSearch search = NodeFilterSearch::All,
                              const EntityTest& isAccepted = {}) const;
  Entities FindEntitiesSurrounding(const Entities& sources,
                                   const GameNodeFilter& filter,
                                   NodeFilterSearch search = NodeFilterSearch::All,
                                   const EntityTest& isAccepted = {}) const;

 private:
  const GameGraph& m_graph;
};

}  // namespace mirrowen
