#pragma once

#include <vector>

#include "board/entities/Contexts.h"

namespace mirrowen {

class AbstractBoardEffect;
class BoardArea;
class GameGrid;
class GameGridNode;

// The cells that an area covers around one; that one alone without an area.
std::vector<GameGridNode*> CellsOf(const BoardArea* area, const GameGridNode& centre, const GameGrid& grid);

// Lets an item do something to the cells around it. All that comes of it stands below a node of the item's
// move, each kind as an action of its own; hits land when the sequence of the node says so.
void ApplyBoardEffect(Contexts& contexts,
                      GameEntity& source,
                      const AbstractBoardEffect& effect,
                      const BoardArea* area);

}  // namespace mirrowen
