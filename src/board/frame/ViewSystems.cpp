/*
 * Lists the systems that show the board, in the order of their turns. Views are bound and created
 * first, then come decorators and animations, then the playing of sequences, then movement and
 * position, and finally layers, depth and the death of views. Idle triggers and hints close the
 * list. Later systems build on what earlier ones did in the same frame, so a new line needs its
 * place chosen with care.
 */
#include "board/frame/SystemGroups.h"
#include "board/hints/HintSystem.h"
#include "board/moves/BoardIdleTriggers.h"
#include "board/view/AbstractViewEffectObject.h"
#include "board/view/BoosterHighlightSystems.h"
#include "board/view/DecoratorSystems.h"
#include "board/view/GeneratorHopTrigger.h"
#include "board/view/InterpreterSystems.h"
#include "board/view/SequenceSystems.h"
#include "board/view/ViewLifecycleSystems.h"
#include "board/view/ViewMotionSystems.h"
#include "board/view/ViewPlaceSystems.h"

namespace mirrowen {

// The trigger is registered before the system joins the group, so it is in place by the system's
// first turn.
static void addIdleTriggers(SystemGroup& systems, Contexts& contexts) {
  const auto idle = make<BoardIdleTriggerSystem>(contexts);
  idle->RegisterTrigger(make<GeneratorHopTrigger>(contexts));
  systems.Add(idle);
}

void addView(SystemGroup& systems, Contexts& contexts) {
  systems.Add(ViewLockedBindingSystem(contexts));
  systems.Add<ViewEntityCreationSystem>(contexts);
  systems.Add(ViewCreationSystem(contexts));
  systems.Add(ViewFollowSystem(contexts));
  systems.Add(ViewBoosterHighlightSystem(contexts));
  systems.Add(ViewBoosterHighlightUpdateSystem(contexts));
  systems.Add<ViewBoosterHighlightDisableSystem>(contexts);
  systems.Add(ViewOwnedObjectHighlightSystem(contexts));
  // Appends to the same group at this very point, so its systems run before
  // SequenceViewCreationSystem and everything below.
  addActionSequences(systems, contexts);
  systems.Add(SequenceViewCreationSystem(contexts));
  systems.Add<DecoratorsSystem>();
  systems.Add<SelectDecoratorSystem>(contexts);
  systems.Add<HeldItemAnimationSystem>(contexts);
  systems.Add(ChargeTimerUpdateSystem(contexts));
  systems.Add(ChargeTimerAnimationSystem(contexts));
  systems.Add(TutorialChargeTimerAnimationSystem(contexts));
  systems.Add(GeneratorInventoryAnimationSystem(contexts));
  systems.Add(ConsumeBlockerAnimationSystem(contexts));
  systems.Add(MergeCandidateAnimationSystem(contexts));
  systems.Add(MergePathAnimationSystem(contexts));
  systems.Add<ChestUnopenedAlertAnimationSystem>(contexts);
  systems.Add(RecipeAnimationSystem(contexts));
  systems.Add(SpriteChooserAnimationSystem(contexts));
  systems.Add(ItemStateAnimationSystem(contexts));
  systems.Add(InventoryButtonAnimationSystem(contexts));
  systems.Add<ViewEnablingSystem>(contexts);
  // Play, check for completion, then unlock: in this order a sequence found complete can be
  // unlocked within the same frame.
  systems.Add(ViewSequencePlaySystem(contexts));
  systems.Add(ViewSequenceCompleteCheckSystem(contexts));
  systems.Add(ViewSequenceUnlockingSystem(contexts));
  systems.Add(EffectViewSystem(contexts));
  // Tweens come before the position systems, which can thus pick up this frame's movement.
  systems.Add(MovementTweenSystem(contexts));
  systems.Add(ViewPositionBindingSystem(contexts));
  systems.Add(ViewContainerPositionBindingSystem(contexts));
  systems.Add(ViewPositionSystem(contexts));
  systems.Add(ViewSpringSystem(contexts));
  systems.Add(ViewHideSystem(contexts));
  systems.Add(ViewHandlingLayerBindingSystem(contexts));
  systems.Add(ViewFollowHandlingLayerBindingSystem(contexts));
  systems.Add(ViewHandlingLayerSystem(contexts));
  systems.Add(ViewDeathBindingSystem(contexts));
  systems.Add<ViewDepthSystem>(contexts);
  // Behind the binding, position and depth systems, so that they have finished with a view before
  // its death is handled.
  systems.Add(ViewDeathSystem(contexts));
  addIdleTriggers(systems, contexts);
  systems.Add<HintSystem>(contexts);
}

}  // namespace mirrowen
