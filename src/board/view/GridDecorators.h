#pragma once

// What is drawn on the cells of the board and not on its items: colours under what an order wants, the frame
// around the selected item, a finger that points.

#include <array>
#include <vector>

#include "engine/ComponentType.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;

enum class ItemStatus : int32_t { None, PartialOrder, ReadyOrder, Locked };

// A tile under each cell that takes the colour of what lies on it.
class GridHighlightDecorator final : public Component {
 public:
  static const ComponentType Type;

  // Copied for each cell when the board is first opened.
  Weak<Panel> m_tile;

  void Activate();
  void Deactivate();
  void SetHighlight(Vector2Int cell, ItemStatus status) const;
  // Null outside the grid. Banners about a cell stand there.
  SceneObject* GetGridTileAtGridPosition(Vector2Int cell) const;

 private:
  void makeTiles();
  void LoadColours();

  Vector2Int m_size;
  std::vector<Weak<Panel>> m_highlightTiles;  // row by row
  std::array<Color, 4> m_colours;
};

// Stands at one item at a time, until that is gone.
class EntityMarker : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_mark;

  void Show(GameEntity& target);
  void Clear();

 protected:
  // Above or below the other things on the cell.
  virtual void place(const GameEntity& /*target*/) {}

 private:
  Weak<GameEntity> m_trackedEntity;
};

class SelectionGridDecorator final : public EntityMarker {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_containerBelowItems, m_containerAboveItems;

  SceneObject* SelectionIndicator() const { return m_mark.get(); }

 protected:
  // Over what covers the selected item.
  void place(const GameEntity& target) override;
};

class TapHintGridDecorator final : public EntityMarker {
 public:
  static const ComponentType Type;

  void ShowHint(GameEntity& target) { Show(target); }
};

class GridDecorators final : public Component {
 public:
  static const ComponentType Type;

  Weak<SelectionGridDecorator> m_selectionDecorator;
  Weak<GridHighlightDecorator> m_gridHighlightDecorator;
  Weak<TapHintGridDecorator> m_tapHintDecorator;

  void Activate();
  void Deactivate();
};

}  // namespace mirrowen
