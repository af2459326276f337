#pragma once

#include "board/grid/IGridHandler.h"

namespace mirrowen {

// A door to a board on which nothing happens.
class SilentBoard : public Object, public IGridHandler {
 public:
  IBoardManager* boardManager() const override { return nullptr; }
  bool hasBuiltGrid() const override { return true; }
  bool isReady() const override { return true; }
  bool isShown() const override { return true; }
  bool isVisible() const override { return true; }
  const BoardParts* parts() const override { return &m_parts; }

 protected:
  BoardParts m_parts;
};

}  // namespace mirrowen
