#pragma once

#include <span>
#include <vector>

#include "board/grid/GameGrid.h"

namespace mirrowen {

// Which cells count as neighbours, and in which order. The order decides what a search finds first, such as
// the cell on which a new item lands.
class GameGraph : public Object {
 public:
  GameGraph(GameGrid& grid, std::span<const Vector2Int> directions);
  GameGraph(const GameGraph&) = delete;

  const GameGrid& grid() const { return m_grid; }
  const std::vector<GameGridNode*>& GetNeighbours(const GameGridNode& node) const {
    return m_neighbours[m_grid.indexOf(node.position)].nodes;
  }
  // The one in a direction of the graph, or null.
  GameGridNode* GetNeighbour(const GameGridNode& node, Vector2Int direction) const;
  bool IsNeighbour(const GameGridNode& source, const GameGridNode& target) const;

  struct Connection {
    GameGridNode* source;
    Vector2Int direction;
    GameGridNode* target;
  };
  // From now on these lead elsewhere. Such a neighbour comes after all others; directions that the graph does
  // not have stay without one.
  void SetOverwriteConnections(const std::vector<Connection>& connections);

 private:
  struct Neighbours {
    std::vector<GameGridNode*> nodes;
    std::vector<Vector2Int> directions;
    void add(GameGridNode& node, Vector2Int direction);
    void remove(Vector2Int direction);
  };

  const GameGrid& m_grid;
  const std::span<const Vector2Int> m_directions;
  std::vector<Neighbours> m_neighbours;
};

}  // namespace mirrowen
