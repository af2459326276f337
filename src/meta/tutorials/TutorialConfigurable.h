#pragma once

#include <string>

#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// What a tutorial shows of its own, such as a speech bubble. The tutorial fills in its parts by their names.
class TutorialConfigurable final : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  void SetConfigureString(const std::string& part, const std::string& text);
  // Null hides the picture.
  void SetConfigureSprite(const std::string& part, const Ref<Picture>& picture);
  void SetConfigureAnimationParam(const std::string& part, const std::string& parameter, bool value);

 private:
  template <class T>
  T* find(const std::string& part) const;
};

}  // namespace mirrowen
