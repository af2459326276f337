#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The town lies in a world of steps, x to the east, y up, z to the north, and is drawn on a canvas, seen from
// above and a little from the right. What is farther looks no smaller.
struct MapProjection {
  // In units of the map, which count upwards.
  static Vector2 ToCanvas(Vector3 place) {
    return {55.6f * place.x + 22.5f * place.z, -13.8f * place.x + 34.3f * place.z + 47.3f * place.y};
  }
  // The place that is seen there, at a height.
  static Vector3 ToPlace(Vector2 canvas, float height = 0) {
    const float y = canvas.y - 47.3f * height, z = (y + 0.2482f * canvas.x) / 39.884f;
    return {(canvas.x - 22.5f * z) / 55.6f, height, z};
  }
  // What is farther has more, and is drawn first.
  static float Depth(Vector3 place) { return 0.927f * place.z - 0.375f * place.x; }
  // How long a step is, on average over all ways along the ground.
  static constexpr float Step = 49;
};

}  // namespace mirrowen
