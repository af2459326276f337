#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MapCamera;

// How near something is to what the camera shows.
enum CameraSensorFlag : uint8_t { NoFlag = 0, VisibleFlag = 1, LoadFlag = 2, UnloadFlag = 4 };

// Three frames around what the camera looks at. What touches the first is seen; what touches the second
// should be loaded, because it will be seen soon; what has left the third may go.
class CameraViewVolume final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  explicit CameraViewVolume(const MapCamera& camera);

  // How many times larger each is than the screen.
  float m_typeFactor[3] = {1, 1.3f, 1.7f};

  // Looks where the camera is now; until the next call all questions are about that.
  void Generate();
  // For an area of the map, in its units.
  uint8_t Overlap(const Rect& area) const;

 private:
  const Weak<const MapCamera> m_camera;
  Rect m_view;
};

}  // namespace mirrowen
