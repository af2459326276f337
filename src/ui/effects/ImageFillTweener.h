#pragma once

#include "ui/effects/AbstractTweener.h"

namespace mirrowen {

// Fills the image on its object, such as a bar or a ring, from one amount to another.
class ImageFillTweener final : public AbstractTweener {
 public:
  static const ComponentType Type;

  float m_startFill = 0, m_endFill = 0;

 protected:
  Ref<Tween> ConstructTween() override;
};

}  // namespace mirrowen
