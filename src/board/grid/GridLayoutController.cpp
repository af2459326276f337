/*
 * Converts positions between cells, container, world and screen. GridToContainer and
 * ContainerToGrid hold the arithmetic and undo each other; the other conversions chain them with
 * the rectangle's transform. World and screen share the same x and y here, and z is dropped.
 */
#include "board/grid/GridLayoutController.h"

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"

namespace mirrowen {

COMPONENT_TYPE(GridLayoutController, Component, (m_size, m_corner, m_tileSize, m_tileCenterOffset))

RectTransform& GridLayoutController::rect() const { return needRect(object()); }

// With the corner at 0, tiles of 134 and an offset of 67, cell (2, 1) lies at (335, 201).
Vector3 GridLayoutController::GridToContainer(Vector2 grid) const {
  return {m_corner.x + m_tileCenterOffset.x + grid.x * m_tileSize.x,
          m_corner.y + m_tileCenterOffset.y + grid.y * m_tileSize.y,
          0};
}

// The result keeps its fraction: in that layout x 368.5 gives 2.25. No tile side may be zero.
Vector2 GridLayoutController::ContainerToGrid(Vector3 container) const {
  return {(container.x - m_corner.x - m_tileCenterOffset.x) / m_tileSize.x,
          (container.y - m_corner.y - m_tileCenterOffset.y) / m_tileSize.y};
}

Vector3 GridLayoutController::ContainerToWorld(Vector3 container) const {
  // The rectangle is settled before its world place is read.
  rect().settle();
  return object().worldPlace().apply(container);
}

Vector2 GridLayoutController::GridToScreen(Vector2 grid) const {
  const Vector3 world = GridToWorld(grid);
  return {world.x, world.y};
}

Vector3 GridLayoutController::ScreenToContainer(Vector2 screen) const {
  const Vector2 local = rect().toLocal(screen);
  return {local.x, local.y, 0};
}

Vector2 GridLayoutController::ObjectToGrid(const SceneObject& other) const {
  return WorldToGrid(other.worldPosition());
}

Rect GridLayoutController::GetScreenCoordinates() const {
  // Whole numbers are cell middles, so seven columns reach from -0.5 to 6.5.
  const Vector2 first = GridToScreen({-0.5f, -0.5f});
  const Vector2 last = GridToScreen({float(m_size.x) - 0.5f, float(m_size.y) - 0.5f});
  return {first.x, first.y, last.x - first.x, last.y - first.y};
}

}  // namespace mirrowen
