/*
 * Lists concrete component types for tweeners, their extensions, layout, scrolling and fly
 * targets, for code that looks types up at run time.
 */
#include "ui/effects/EffectTypes.h"

#include "ui/effects/EffectClips.h"
#include "ui/effects/FlyTargets.h"
#include "ui/effects/ImageFillTweener.h"
#include "ui/effects/LayoutUtilities.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/effects/TransformTweener.h"
#include "ui/effects/TransformTweenerExtensions.h"
#include "ui/effects/TransformTweenerSequencer.h"

namespace mirrowen {

std::span<const ComponentType* const> effectTypes() {
  // The span refers to this array, hence static. Only addresses are stored, which are fixed before
  // any Type is constructed. A component added here needs its header included above.
  static constexpr const ComponentType* types[] = {
      &GenericFlyTargetComponent::Type,
      &ImageFillTweener::Type,
      &LayoutMoveAndReadjust::Type,
      &ScrollRectDisabler::Type,
      &ScrollRectScrollClip::Type,
      &ScrollRectScrollToLeft::Type,
      &TextFieldContentLink::Type,
      &TransformTweener::Type,
      &TransformTweenerAnimateExtension::Type,
      &TransformTweenerAttachExtension::Type,
      &TransformTweenerEnableExtension::Type,
      &TransformTweenerSequencer::Type,
      &TweenerClip::Type,
      &UILayoutScaler::Type,
  };
  return types;
}

}  // namespace mirrowen
