#pragma once

#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class BaseLayerElement;

// Shows some objects in Japanese, others in Korean, and others again in all other languages: pictures with
// words in them. With a layer element it chooses anew each time that the element appears.
class LocalisedContentSelectorBehaviour final : public Component {
 public:
  static const ComponentType Type;

  Weak<BaseLayerElement> m_target;
  std::vector<Weak<SceneObject>> DefaultContent, JapaneseContent, KoreanContent;

  void Resolve();

 protected:
  void onCreated() override;
};

}  // namespace mirrowen
