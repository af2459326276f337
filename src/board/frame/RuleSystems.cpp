/*
 * Builds the part of the frame in which the board's rules run, by appending systems to one
 * SystemGroup. addLoopLogic is the way in: it adds some systems itself and calls the static
 * helpers for the rest, all on the same group. Because systems take their turns in the order in
 * which they are added, the order of the helper calls and of the lines within each helper is
 * itself a rule of the game. Moving a line changes what a system finds on the board when its turn
 * comes.
 */
#include "board/entities/Contexts.h"
#include "board/frame/SystemGroups.h"
#include "board/hints/HintSystem.h"
#include "board/rules/BoosterActivation.h"
#include "board/rules/BoosterTargeting.h"
#include "board/rules/BubbleSystems.h"
#include "board/rules/ChestSystems.h"
#include "board/rules/CollectionSolver.h"
#include "board/rules/ConsumeSystems.h"
#include "board/rules/DropSystems.h"
#include "board/rules/GameplayEvents.h"
#include "board/rules/GeneratorActivation.h"
#include "board/rules/GeneratorCharge.h"
#include "board/rules/GeneratorRefill.h"
#include "board/rules/HitSystems.h"
#include "board/rules/ItemRewards.h"
#include "board/rules/LevelSystems.h"
#include "board/rules/LiveOpItemSystems.h"
#include "board/rules/MergeEffects.h"
#include "board/rules/PowerupSystems.h"
#include "board/rules/QueuedItems.h"
#include "board/rules/SaleSystems.h"
#include "board/rules/SpeedupSolver.h"
#include "board/rules/StoryCustomerCollection.h"
#include "board/rules/TriggerSystems.h"
#include "engine/entities/EntitySystem.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

// Of the drag and drop systems, the one that returns an item stands last, so those that remove a
// blocker, consume, merge or swap have had their turn on the same drop before it.
static void addDrops(SystemGroup& systems, Contexts& contexts) {
  systems.Add(InventoryDropSystem(contexts))
      .Add(RetireBoardItemsSystem(contexts))
      .Add(DragDropRemoveBlockerSystem(contexts))
      .Add(DragDropConsumeGenerateSystem(contexts))
      .Add(DragDropMergeSystem(contexts))
      .Add(DragDropSwapSystem(contexts))
      .Add(DragDropReturnSystem(contexts));
}

// Runs right after the drops, so a merge made by a drop is seen here in the same frame.
static void addMergeEffects(SystemGroup& systems, Contexts& contexts) {
  systems.Add(NewMatchBlastSystem(contexts))
      .Add(MergeSoundSystem(contexts))
      .Add(MergerHitSystem(contexts))
      .Add(HitFinalResolveSystem(contexts))
      .Add<HitByCleanupSystem>(contexts)
      .Add(HitSystem(contexts))
      .Add(OutOfHealthDeathSystem(contexts))
      .Add(UnblockedSetSystem(contexts))
      .Add(MatchChainSystem(contexts))
      .Add(LiveOpEntityMergeSystem(contexts));
}

static void addBoosters(SystemGroup& systems, Contexts& contexts) {
  systems.Add(BoosterTriggerCheckSystem(contexts))
      .Add<BoosterBoardRestrictionSystem>(contexts)
      .Add(BoosterTargetSelectionSystem(contexts))
      .Add(BoosterActivationSystem(contexts))
      .Add(BoosterActivationLimitSystem(contexts))
      .Add(ActivationLimitMergeSystem(contexts));
}

// The check for required items sits between trigger and activation; behind the activation it would
// come too late to hold it back in that frame.
static void addConsumers(SystemGroup& systems, Contexts& contexts) {
  systems.Add(ConsumeTriggerSystem(contexts))
      .Add(ConsumeRequiredItemsCheck(contexts))
      .Add(ConsumeActivateSystem(contexts));
}

// Generators once had buffers; content still decides whether they do.
static void addGenerators(SystemGroup& systems, Contexts& contexts) {
  // Read once, while the list is built: a feature that is switched later does not change a group
  // that already exists. With Core2_Parent active this is false, so the migration goes in and the
  // two buffer recharge systems stay out; otherwise it is the other way round.
  const bool haveBuffers = !FeatureModel::IsFeatureActive(GameFeature::Core2_Parent);
  // Ahead of all other generator systems, so that they meet generators which the migration has
  // already had its turn on.
  if (!haveBuffers) systems.Add(BufferRemovalMigrationSystem(contexts));
  // The order is trigger, then the checks for inventory, energy, consumption and board space, then
  // activation. A new condition belongs between the triggers and GeneratorActivateSystem to have
  // its say before the activation.
  systems.Add(GeneratorInitializeSystem(contexts))
      .Add(GeneratorPassiveTriggerSystem(contexts))
      .Add(GeneratorTriggerSystem(contexts))
      .Add(GeneratorInventoryCheck(contexts))
      .Add(GeneratorEnergyCheck(contexts))
      .Add(GeneratorConsumeCheck(contexts))
      .Add(GeneratorBoardSpaceCheck(contexts))
      .Add(GeneratorActivateSystem(contexts))
      .Add(GeneratorTemporaryKillSystem(contexts))
      .Add(GeneratorRechargeStartSystem(contexts))
      .Add(GeneratorRechargeIterateSystem(contexts));
  if (haveBuffers) {
    systems.Add(GeneratorBufferRechargeStartSystem(contexts))
        .Add(GeneratorBufferRechargeIterateSystem(contexts));
  }
  // These are added with and without buffers, and stay behind activation and recharge in both
  // cases.
  systems.Add(MergePopulateGeneratorSystem(contexts))
      .Add(MergePopulateTemporaryGeneratorSystem(contexts))
      .Add(QueuedItemPopulateGenerateSystem(contexts))
      .Add(GeneratePopulateGeneratorSystem(contexts))
      .Add(UnblockedPopulateGeneratorSystem(contexts));
}

static void addPowerups(SystemGroup& systems, Contexts& contexts) {
  systems.Add(PowerupTriggerSystem(contexts))
      .Add(PowerupTriggerCounterSystem(contexts))
      .Add(PowerupExecuteSystem(contexts));
}

// BonusItemStorePurchaseSystem is the exception in this list, as it is built without the contexts.
static void addBubblesAndChests(SystemGroup& systems, Contexts& contexts) {
  systems.Add(BonusItemGenerationSystem(contexts))
      .Add(BonusItemStartTimerSystem(contexts))
      .Add<BonusItemTimerExpirySystem>(contexts)
      .Add(BonusItemRemoveBlockerSystem(contexts))
      .Add<BonusItemStorePurchaseSystem>()
      .Add(ChestStartOpenSystem(contexts))
      .Add(ChestTriggerOpenActivationSystem(contexts))
      .Add(ExtraCoinGenerationSystem(contexts))
      .Add(ChoiceChestActivateSystem(contexts));
}

void addLoopLogic(SystemGroup& systems, Contexts& contexts) {
  systems.Add<LevelStartSystem>(contexts);
  // It is paid for, and another finger may put the generator away in the same frame.
  systems.Add(GeneratorSpeedupSystem(contexts));
  addDrops(systems, contexts);
  addMergeEffects(systems, contexts);
  // Queued items get their turn after drops and merge effects, when the cells that those filled or
  // emptied in this frame are known.
  systems.Add(QueuedItemsPlacementSystem(contexts));
  // Taps are handled before boosters, consumers, generators and powerups, so that a trigger set
  // here can be taken up by them in the same frame instead of the next.
  systems.Add(TriggerOnTapSystem(contexts))
      .Add(TriggerBoosterOnTapSystem(contexts))
      .Add(TriggerCleanupSystem(contexts));
  addBoosters(systems, contexts);
  addConsumers(systems, contexts);
  addGenerators(systems, contexts);
  addPowerups(systems, contexts);
  systems.Add(BoardItemRewardSystem(contexts));
  addBubblesAndChests(systems, contexts);
  systems.Add(SellBoardItemSystem(contexts))
      .Add(BuybackBoardItemSystem(contexts))
      .Add(CollectionAttemptSystem(contexts))
      .Add(StoryCustomerCollectionSystem(contexts))
      .Add(CollectionRetainCleanupSystem(contexts))
      .Add(UnblockedCleanupSystem(contexts));
  systems.Add(BoardStuckSystem(contexts))
      .Add(OrderTimeOutSystem(contexts))
      .Add(GeneratorCooldownTrackingSystem(contexts));
  // Kept at the very end, so that the systems above still had their turn before anything is
  // removed here.
  systems.Add(DestroyOnActivationSystem(contexts)).Add(WreckageClearanceSystem(contexts));
}

}  // namespace mirrowen
