/*
 * Gathers the Type objects of the UI components in one fixed table and hands out a view of it. A
 * new component needs its header included above and its address in the table.
 */
#include "ui/ComponentTypes.h"

#include "ui/framework/LayerElementBehaviours.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/MoravelUICameraEffectController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/PopupBase.h"
#include "ui/framework/UIPurchaseContext.h"
#include "ui/highlight/HighlightCanvasOverlay.h"
#include "ui/highlight/MoravelUIHighlightController.h"
#include "ui/injection/UIIdentifiedContainer.h"
#include "ui/input/InputGuards.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/popups/DefaultErrorPopup.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/AnimatorBehaviours.h"
#include "ui/sound/FeedbackClips.h"
#include "ui/sound/PlaySound.h"
#include "ui/widgets/AssetImage.h"
#include "ui/widgets/BreadcrumbUIController.h"
#include "ui/widgets/CmsConditionalComponent.h"
#include "ui/widgets/HoverScrollDetector.h"
#include "ui/widgets/LoadingAppSupportTextLabel.h"
#include "ui/widgets/LocalisedContentSelectorBehaviour.h"
#include "ui/widgets/OpenSkinnedPopupBaseButton.h"
#include "ui/widgets/SocialLinkButtonBehaviour.h"
#include "ui/widgets/TutorialMarkers.h"

namespace mirrowen {

// The caller gets pointers to the classes' own static Type objects, not copies, so an entry can be
// compared by address with a class's Type. A base class in the table doesn't bring in those
// derived from it: each needs an entry of its own.
std::span<const ComponentType* const> uiTypes() {
  // Static because the returned span only points at this array; a plain local one would be gone
  // when the function returns. As constexpr it holds nothing but addresses, which are fixed before
  // the program runs, so the table doesn't depend on the order in which the Type objects are
  // initialised. Naming a Type here also makes the program need its definition: a component whose
  // source isn't built shows up as an error when linking.
  static constexpr const ComponentType* types[] = {
      &AnimatorParameterSetBehaviour::Type,
      &SoundClip::Type,
      &HapticClip::Type,
      &AnimatedLayerElement::Type,
      &AssetImage::Type,
      &BreadcrumbUIController::Type,
      &CmsConditionalComponent::Type,
      &HoverScrollDetector::Type,
      &InterfaceInjectionContext::Type,
      &LeaderboardContainer::Type,
      &LeaderboardCurrentPlayerEntry::Type,
      &LoadingAppSupportTextLabel::Type,
      &LocalisedContentSelectorBehaviour::Type,
      &OpenSkinnedPopupBaseButton::Type,
      &PlaySound::Type,
      &PrimaryButtonIdentifier::Type,
      &SocialLinkButtonBehaviour::Type,
      &UIIdentifiedContainer::Type,
      &BaseGreyOutController::Type,
      &BaseHighlight::Type,
      &BaseHighlightLayout::Type,
      &BaseLayerElement::Type,
      &DefaultErrorPopup::Type,
      &DefaultSoundsPopupBase::Type,
      &GreyOut::Type,
      &HighlightCanvasSettings::Type,
      &HighlightTarget::Type,
      &LayerElementTapClose::Type,
      &LayerElementTimedClose::Type,
      &LayerElementTimedShow::Type,
      &LoadingScreen::Type,
      &MoravelBackButtonController::Type,
      &MoravelLoadingScreenController::Type,
      &MoravelUICameraEffectController::Type,
      &MoravelUIController::Type,
      &MoravelUIGreyOutController::Type,
      &MoravelUIHighlightController::Type,
      &MoravelUIInputInterceptorController::Type,
      &MoravelUIPopupController::Type,
      &OstrelUIController::Type,
      &PopupBase::Type,
      &MoravelSafeAreaSolver::Type,
      &SafeAreaExpandBehaviour::Type,
      &ScreenInputNotifier::Type,
      &SingleButtonInterceptorIgnore::Type,
      &SkeletonEnableDisableAnimatorBehaviour::Type,
      &SoundTriggerAnimatorBehaviour::Type,
      &UIContext::Type,
      &UIDisableInput::Type,
      &UIPurchaseContext::Type,
      &UISingleButtonInterceptor::Type,
  };
  // The span takes its length from the array, so no count has to be kept in step with the entries.
  // They reach the caller in the order written above, and one written twice would arrive twice.
  return types;
}

}  // namespace mirrowen
