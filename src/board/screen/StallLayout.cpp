/*
 * Places the parts of the screen by its height, again whenever its size changes. The cell size is
 * settled first, and what the cells leave over is then shared between the space above the grid and
 * the panel.
 */
#include "board/screen/StallLayout.h"

#include <algorithm>
#include <cmath>

namespace mirrowen {

COMPONENT_TYPE(StallLayout, Component, (m_shelf, m_counter, m_customers, m_grid, m_panel))

void StallLayout::onEnabled() {
  needRect(object()).sizeChanged.add(*this, [this] { arrange(); });
  arrange();
}

void StallLayout::onDisabled() { stopListening(); }

void StallLayout::arrange() {
  constexpr float lowest = 1920, cell = 134, largestCell = 146, rows = 9;
  // Beyond the edges, for what a notch or a round corner leaves to be seen.
  constexpr float margin = 400;

  const float height = needRect(object()).size().y, spare = height - lowest;
  // At 2340, spare is 420 and 134 + 46 is capped at 146, so the grid is 1314 high and rest is 420
  // - 108 = 312. Below 1920 spare is negative and the cells shrink; rounding down keeps rest from
  // falling below 0.
  const float size = std::min(largestCell, cell + std::floor(spare / rows)) / cell;
  const float gridHeight = cell * rows * size, rest = spare - (gridHeight - cell * rows);
  const float gridTop = 502 + rest * 0.42f, woodTop = gridTop - 68;

  // All of them hang from the top.
  if (m_shelf) m_shelf->setOffsets({-margin, -woodTop}, {margin, margin});
  if (m_counter) m_counter->setOffsets({-margin, -height - margin}, {margin, -woodTop});
  if (m_customers) m_customers->m_anchoredPosition.y = -gridTop;
  if (m_grid) {
    // The size delta is unscaled, so half of it is multiplied by size to keep the grid centred.
    m_grid->m_anchoredPosition = {-m_grid->m_sizeDelta.x * size * 0.5f, -gridTop - gridHeight};
    m_grid->object().place.scale = {size, size, 1};
  }
  if (m_panel) {
    const float top = gridTop + gridHeight + 40 + rest * 0.12f;
    m_panel->m_anchoredPosition.y = -top;
    m_panel->m_sizeDelta.y = 154 + std::min(rest * 0.2f, 20.f);
  }
}

}  // namespace mirrowen
