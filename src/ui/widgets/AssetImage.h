#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Guid.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Lets code choose the picture of the image beside it. Until it is loaded the image stays as it was. What is
// no picture but a template stands in its place; one that has a size of its own is scaled to it.
class AssetImage final : public Component {
 public:
  static const ComponentType Type;

  void Show(const Guid& picture);
  void Clear();
  // A template was put in the place of the picture.
  Event<const SceneObject&> onDrawn;
  bool isSet() const { return bool(m_load); }
  bool isLoading() const;

 private:
  void showLoaded();
  void fit();

  Ref<AssetLoad> m_load;
  Weak<SceneObject> m_drawn;
};

}  // namespace mirrowen
