/*
 * Gathers the component types of the interface effects into one table, so that code which builds
 * objects from templates can go through them without knowing the classes. The table holds concrete
 * components only; shared bases such as AbstractTweener are not in it.
 */
#include "ui/effects/ComponentTypes.h"

#include "ui/effects/Confetti.h"
#include "ui/effects/CurrencyDisplay.h"
#include "ui/effects/EffectClips.h"
#include "ui/effects/ElementClips.h"
#include "ui/effects/FlyTargets.h"
#include "ui/effects/ImageFillTweener.h"
#include "ui/effects/LayoutUtilities.h"
#include "ui/effects/LowQualityDisabler.h"
#include "ui/effects/PathDescriptionBehaviour.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/effects/SkipPauseClip.h"
#include "ui/effects/TransformTweener.h"
#include "ui/effects/TransformTweenerExtensions.h"
#include "ui/effects/TransformTweenerSequencer.h"
#include "ui/effects/UIFlyTargetComponent.h"

namespace mirrowen {

std::span<const ComponentType* const> effectTypes() {
  // Static, because the returned span only points at the array and must outlive the call. The
  // entries are addresses of static objects, which are constants, so the table does not depend on
  // the order in which the Type objects are constructed. A new component needs its header above
  // and an entry here; the entries are sorted by name.
  static constexpr const ComponentType* types[] = {
      &BlockInputClip::Type,
      &Confetti::Type,
      &CurrencyDisplayFullComponent::Type,
      &CurrencyDisplayValueComponent::Type,
      &GenericFlyTargetComponent::Type,
      &HideElementClip::Type,
      &ImageFillTweener::Type,
      &LayoutMoveAndReadjust::Type,
      &LowQualityDisabler::Type,
      &PathDescriptionBehaviour::Type,
      &ScrollRectDisabler::Type,
      &ScrollRectScrollClip::Type,
      &ScrollRectScrollToLeft::Type,
      &ShakeClip::Type,
      &ShowElementClip::Type,
      &SkipPauseTimelineClip::Type,
      &TextFieldContentLink::Type,
      &TransformTweener::Type,
      &TransformTweenerAnimateExtension::Type,
      &TransformTweenerAttachExtension::Type,
      &TransformTweenerEnableExtension::Type,
      &TransformTweenerSequencer::Type,
      &TweenerClip::Type,
      &UIFlyTargetComponent::Type,
      &UILayoutScaler::Type,
  };
  return types;
}

}  // namespace mirrowen
