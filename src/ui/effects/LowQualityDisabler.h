#pragma once

#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Stands on what only looks nice, and switches it off on weak devices.
class LowQualityDisabler final : public Component {
 public:
  static const ComponentType Type;

  bool m_disableSelf = true;
  std::vector<Weak<SceneObject>> m_objectsToDisable;

 protected:
  void onEnabled() override;
};

}  // namespace mirrowen
