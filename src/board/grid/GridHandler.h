#pragma once

#include "board/grid/IGridHandler.h"

namespace mirrowen {

// The door to one board. It lasts as long as the board's screen, and is in use while the board is open.
class GridHandler final : public Object, public IGridHandler {
 public:
  // The buy-back slot is its own.
  explicit GridHandler(BoardParts parts);

  const BoardParts* parts() const override { return &m_parts; }
  IBoardManager* boardManager() const override;
  bool hasBuiltGrid() const override { return m_gridBuilt; }
  bool isReady() const override;
  bool isShown() const override;
  bool isVisible() const override;

  // For who puts the items on the board, when they are there.
  void SetGridBuilt(bool built);
  // For the board itself, which tells when it is opened, has arrived and leaves.
  void Enable();
  void tellWhenReady();
  void Disable();

 private:
  const Ref<GridBuyback> m_buyback;
  BoardParts m_parts;
  bool m_gridBuilt = false;
  bool m_isTold = false;  // that it is ready, since it was last opened
};

}  // namespace mirrowen
