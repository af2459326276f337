#pragma once

#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Explains a way: something runs along it, from one point past others to the last.
class PathDescriptionBehaviour final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_exampleItem, m_exampleStartPoint, m_exampleEndPoint;
  std::vector<Weak<SceneObject>> m_path;

  // Once; not again before it has arrived.
  void ShowPathExample();

 protected:
  void onDisabled() override;

 private:
  Ref<Tween> m_tween;
};

}  // namespace mirrowen
