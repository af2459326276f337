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
    return m_neighbours[m_grid.indexOf(node.position)];
  }

 private:
  const GameGrid& m_grid;
  std::vector<std::vector<GameGridNode*>> m_neighbours;
};

}  // namespace mirrowen
