/*
 * Collects the component types of the board's view in one fixed table and hands it out as a span.
 * The entries are pointers to the static Type of each class, so nothing is copied and the caller
 * sees the same objects as the classes do. Defining a type with COMPONENT_TYPE does not enter it
 * here: AbstractEntitySceneObject has a Type and is not in the table, while its derived
 * GameplaySceneObject and SequenceSceneObject are. A new class therefore needs its header above
 * and a line in the table.
 */
#include "board/view/ComponentTypes.h"

#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/AbstractViewEffectObject.h"
#include "board/view/BoardGraphics.h"
#include "board/view/Farewell.h"
#include "board/view/GridDecorators.h"
#include "board/view/InterpreterAnimationLock.h"
#include "board/view/RewardClips.h"
#include "board/view/SequenceClips.h"
#include "board/view/SequenceSystems.h"
#include "board/view/SimpleSequenceDirector.h"

namespace mirrowen {

std::span<const ComponentType* const> boardViewTypes() {
  // Static, because the returned span only points at the array; a local one would be gone when the
  // function returns. As the addresses are constants, the table needs no set-up at run time and
  // does not depend on the order in which other files initialise their types.
  static constexpr const ComponentType* types[] = {
      &Farewell::Type,
      &TimedCustomerAnimatorClip::Type,
      &CoreCustomerAnimatorClip::Type,
      &GameplayRewardClip::Type,
      &ActionItemsSelector::Type,
      &ActivationClip::Type,
      &AimInterpreter::Type,
      &AlertDisplayInterpreter::Type,
      &AnimatorInterpreter::Type,
      &AnimatorParameterClip::Type,
      &BonusItemExpiryActionSelector::Type,
      &BonusItemGenerateActionSelector::Type,
      &BonusItemUnlockActionSelector::Type,
      &BoosterCloneSelector::Type,
      &BoosterInstantTimeSkipSelector::Type,
      &BoosterSplitSelector::Type,
      &Burst::Type,
      &BurstClip::Type,
      &ChargeRing::Type,
      &ChargeTimerInterpreter::Type,
      &CollectionSelector::Type,
      &CombineActionEntitySelector::Type,
      &ConsumeBlockerInterpreter::Type,
      &ConsumeSelector::Type,
      &DepthClip::Type,
      &DropdownActionSelector::Type,
      &EffectClip::Type,
      &ExtraCoinGenerateActionSelector::Type,
      &FloatingTextUIController::Type,
      &GameplaySceneObject::Type,
      &GameplaySceneObjectContent::Type,
      &GeneratorActionSelector::Type,
      &GeneratorInventoryInterpreter::Type,
      &GeneratorKillActionSelector::Type,
      &GridDecorators::Type,
      &GridHighlightDecorator::Type,
      &HighlightObjectClip::Type,
      &HintInterpreter::Type,
      &HitClip::Type,
      &HitNodesSelector::Type,
      &ImpulseClip::Type,
      &InterpreterAnimationLock::Type,
      &ItemSoundClip::Type,
      &ItemStateInterpreter::Type,
      &MatchActionEntitySelector::Type,
      &MatchChainClip::Type,
      &MergeCandidateInterpreter::Type,
      &MergePathInterpreter::Type,
      &MergeLightClip::Type,
      &NestedClip::Type,
      &NodeDistanceDivideSelector::Type,
      &NodeItemsSelector::Type,
      &PlaceQueueItemOntoBoardActionSelector::Type,
      &RecipeIconInterpreter::Type,
      &ReleaseClip::Type,
      &ReleasePlaceholderClip::Type,
      &RemoveBoardItemActionSelector::Type,
      &RetireBoardItemActionSelector::Type,
      &ScaleClip::Type,
      &SelectionGridDecorator::Type,
      &SequenceSceneObject::Type,
      &SimpleSequenceDirector::Type,
      &SpriteChooserInterpreter::Type,
      &StoryCustomerCollectionSelector::Type,
      &SwapActionEntitySelector::Type,
      &TapHintGridDecorator::Type,
      &TimeSkipEffect::Type,
      &TimerSkipActionSelector::Type,
      &TransformArrangeClip::Type,
      &TransformMoveClip::Type,
      &TransformSpiralClip::Type,
      &TurnClip::Type,
      &ViewSequenceListAsset::Type,
  };
  // The span takes its length from the array, so there is no count to adjust when an entry is
  // added or removed. Nothing here sorts or filters, so an entry written twice would be handed out
  // twice.
  return types;
}

}  // namespace mirrowen
