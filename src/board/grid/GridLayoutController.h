#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Sits on the rectangle that holds the cells, and knows where each of them is. Positions are given in cells,
// with the middle of a cell at whole numbers; in the container, which is the rectangle's own space; in the
// world; or on the screen.
class GridLayoutController final : public Component {
 public:
  static const ComponentType Type;

  Vector2Int m_size{7, 9};       // columns and rows
  Vector2 m_corner;              // of the first cell, in the container
  Vector2 m_tileSize{134, 134};  // in the container
  Vector2 m_tileCenterOffset;    // from the corner of a cell to its middle

  Vector2Int size() const { return m_size; }
  Vector2 tileSize() const { return m_tileSize; }

  Vector3 GridToContainer(Vector2 grid) const;
  Vector3 GridToWorld(Vector2 grid) const { return ContainerToWorld(GridToContainer(grid)); }
  Vector2 GridToScreen(Vector2 grid) const;
  Vector2 ContainerToGrid(Vector3 container) const;
  Vector3 ContainerToWorld(Vector3 container) const;
  Vector3 ScreenToContainer(Vector2 screen) const;
  Vector2 ScreenToGrid(Vector2 screen) const { return ContainerToGrid(ScreenToContainer(screen)); }
  Vector2 WorldToGrid(Vector3 world) const { return ScreenToGrid({world.x, world.y}); }
  Vector2 ObjectToGrid(const SceneObject& object) const;
  // All cells together.
  Rect GetScreenCoordinates() const;

 private:
  RectTransform& rect() const;
};

}  // namespace mirrowen
