/*
 * Tweens an image's fill amount, setting m_startFill at once whenever a tween is built.
 */
#include "ui/effects/ImageFillTweener.h"

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/Image.h"

namespace mirrowen {

COMPONENT_TYPE(ImageFillTweener, AbstractTweener, (m_startFill, m_endFill))

Ref<Tween> ImageFillTweener::ConstructTween() {
  // An Image on the same object is required; there is no fallback.
  Image& image = *object().find<Image>();
  image.m_fillAmount = m_startFill;
  return tweenMember(world(), image, image.m_fillAmount, m_endFill, m_duration);
}

}  // namespace mirrowen
