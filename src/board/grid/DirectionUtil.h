#pragma once

#include <span>

#include "engine/Math.h"

namespace mirrowen {

// The ways from a cell to its neighbours. Up is +y, right is +x.
enum class Directions : int32_t {
  None = 0,
  Up = 1,
  Left = 2,
  Right = 4,
  Down = 8,
  UpLeft = 16,
  UpRight = 32,
  DownLeft = 64,
  DownRight = 128,
};

class DirectionUtil {
 public:
  static constexpr Directions CardinalDirections[] = {
      Directions::Up, Directions::Right, Directions::Left, Directions::Down};
  static constexpr Directions DiagonalDirections[] = {
      Directions::UpLeft, Directions::UpRight, Directions::DownLeft, Directions::DownRight};

  static engine::Vector2Int GetVectorForDirection(Directions direction);
  // The reverse: None for all that is no neighbour.
  static Directions GetDirection(engine::Vector2Int offset);
  static Directions GetReverseDirection(Directions from);
  // The two straight directions that a diagonal is made of; none, with an error in the log, for all others.
  static std::span<const Directions> GetCornerNeighboursForDirection(Directions direction);
  // From one tile to another in the same row or column. None, with an error, when they are not in line.
  static Directions CalculateCardinalDirection(engine::Vector2Int from, engine::Vector2Int to);
  // The nearest of the eight directions: 0 is to the right, then counter-clockwise.
  static int32_t Round(engine::Vector2 direction);
};

}  // namespace mirrowen
