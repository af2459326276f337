/*
 * Answers questions about directions from one small table that pairs each direction with its
 * offset, its reverse and, for a diagonal, its two straight parts. Lookups by direction report an
 * unknown value in the log and fall back to a neutral result. The cardinal direction between two
 * tiles and the rounding of a free vector are computed without the table.
 */
#include "board/grid/DirectionUtil.h"

#include <cmath>
#include <string>

#include "engine/EnumNames.h"
#include "foundation/Engine.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

struct Entry {
  Directions direction;
  Vector2Int offset;
  Directions reverse;
  Directions parts[2];  // of a diagonal
};

// Directions have values like flags, but combinations are not listed: Up | Left is 3 and is not
// found, whereas UpLeft is 16.
constexpr Entry entries[] = {
    {Directions::None, {0, 0}, Directions::None, {}},
    {Directions::Up, {0, 1}, Directions::Down, {}},
    {Directions::Left, {-1, 0}, Directions::Right, {}},
    {Directions::Right, {1, 0}, Directions::Left, {}},
    {Directions::Down, {0, -1}, Directions::Up, {}},
    {Directions::UpLeft, {-1, 1}, Directions::DownRight, {Directions::Up, Directions::Left}},
    {Directions::UpRight, {1, 1}, Directions::DownLeft, {Directions::Up, Directions::Right}},
    {Directions::DownLeft, {-1, -1}, Directions::UpRight, {Directions::Down, Directions::Left}},
    {Directions::DownRight, {1, -1}, Directions::UpLeft, {Directions::Down, Directions::Right}},
};

std::string nameOf(Directions direction) {
  // 128 lies just behind the values that have names.
  if (direction == Directions::DownRight) return "DownRight";
  const std::string_view name = enumName<Directions>(int32_t(direction));
  // A value without a name is shown as its number, so the log entry still tells what was passed.
  return name.empty() ? std::to_string(int32_t(direction)) : std::string(name);
}

const Entry* find(Directions direction) {
  for (const Entry& entry : entries) {
    if (entry.direction == direction) return &entry;
  }
  Log::Error("Cannot find vector value for direction " + nameOf(direction));
  return nullptr;
}

}  // namespace

Vector2Int DirectionUtil::GetVectorForDirection(Directions direction) {
  const Entry* entry = find(direction);
  return entry ? entry->offset : Vector2Int();
}

Directions DirectionUtil::GetDirection(Vector2Int offset) {
  // The zero offset matches the first entry and gives None; so does (2, 0), which matches nothing,
  // and neither is logged.
  for (const Entry& entry : entries) {
    if (entry.offset == offset) return entry.direction;
  }
  return Directions::None;
}

Directions DirectionUtil::GetReverseDirection(Directions from) {
  const Entry* entry = find(from);
  return entry ? entry->reverse : Directions::None;
}

std::span<const Directions> DirectionUtil::GetCornerNeighboursForDirection(Directions direction) {
  for (const Entry& entry : entries) {
    // Straight directions have None as their first part and fall through to the error. The span
    // points into the constant table, so it stays valid for the caller.
    if (entry.direction == direction && entry.parts[0] != Directions::None) return entry.parts;
  }
  Log::Error("Direction " + nameOf(direction) + " is not listed as a corner.");
  return {};
}

Directions DirectionUtil::CalculateCardinalDirection(Vector2Int from, Vector2Int to) {
  // The row is compared first, so two equal points give Left.
  if (from.y == to.y) return from.x < to.x ? Directions::Right : Directions::Left;
  if (from.x == to.x) return from.y < to.y ? Directions::Up : Directions::Down;
  Log::Error("Attempted to calculate cardinal directions between points that weren't in line");
  return Directions::None;
}

int32_t DirectionUtil::Round(Vector2 direction) {
  constexpr float fullTurn = 6.2831855f;
  // The angle of -π to π becomes -4 to 4 eighths; adding 8 keeps it positive, as % would keep a
  // negative sign. Straight down is -2 + 8 = 6, and left is 4 + 8 = 12, which wraps to 4. A zero
  // vector gives 0.
  return roundToInt(std::atan2(direction.y, direction.x) * 8 / fullTurn + 8) % 8;
}

}  // namespace mirrowen
