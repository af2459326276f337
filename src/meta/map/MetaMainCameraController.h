#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MapCamera;
class MapPicture;

// The canvas behind all screens, on which the town is drawn. It outlives the meta game, and shows nothing
// until that has put the town together.
class MetaMainCameraController final : public Component {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Shell;

  Weak<MapCamera> m_camera;
  Weak<MapPicture> m_picture;

  // Opens it once, from the template that content names or else the game's own.
  static MetaMainCameraController& Open();
  // Lets the meta game that starts now find the camera and the picture.
  void JoinMeta();
  // While a board is open nobody sees the town: it is neither drawn nor touched.
  void SetMapActive(bool active);
};

}  // namespace mirrowen
