/*
 * Turns a trigger on a generator into items on the board. GeneratorTriggerSystem makes a move with
 * a GeneratorTriggerAction, and the checks for stock, energy, items to consume and room each
 * accept or refuse it. They also pass on results through the move: the ConsumeAction lists what is
 * used up, and targetNodes says where the new items go. The room check reads the ConsumeAction, so
 * the consume check has to come before it, and both before GeneratorActivateSystem. Energy and
 * consumed items are taken only in activate, once something has been produced.
 */
#include "board/rules/GeneratorActivation.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/IBoardManager.h"
#include "board/moves/AbstractActionCheckSystem.h"
#include "board/moves/PlaceholderSolver.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/ItemBanner.h"
#include "board/rules/RequiredItems.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/TimersManager.h"
#include "engine/audio/Audio.h"
#include "engine/entities/EntityRule.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/popups/IBoardQuestions.h"
#include "ui/sound/HapticsController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {
namespace {

CurrencyId energyOfBoard() { return Injection::Need<IBoardManager>().energyType(); }

// While energy is unlimited this is 0, whatever the generator costs. Without a TimersManager the
// full cost applies.
int32_t energyTakenBy(const GeneratorComponent& generator) {
  const auto* timers = Injection::Get<TimersManager>();
  return timers && timers->IsUnlimited(energyOfBoard()) ? 0 : generator.energyCost();
}

bool isAutomated(const GameEntity& item) {
  const auto* trigger = item.find<TriggerComponent>();
  return trigger && has(trigger->flag, TriggerFlags::Automated);
}

// Having a source of items is enough here, even if it is empty: GeneratorInventoryCheck looks at
// the stock.
GameMatcher holdsItems() {
  return GameMatcher()
      .AnyOf<GeneratorSpawnList, GeneratorGlobalSpawnList, QueueComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

// A chest that nothing has come out of yet can still be merged: opening it wants a thought, the first time.
// Not while a lesson tells the player to.
bool wantsWarning(const GameEntity& item) {
  if (isLessonOn()) return false;
  return item.has<ChestSpawnWarningComponent>() && item.has<MergeLevelComponent>() &&
         item.has<TimerLockComponent>() && item.has<GeneratorInventoryComponent>() &&
         !item.has<GeneratorTallyComponent>();
}

}  // namespace

// Triggers passive generators that have stock, without a tap. One that already has a trigger is
// skipped, and one that found no room waits until BoardEmptySpaceSystem takes its
// RequireBoardSpaceComponent away.
Ref<System> GeneratorPassiveTriggerSystem(Contexts& contexts) {
  const auto fits =
      GameMatcher()
          .AllOf<GeneratorComponent, GeneratorInventoryComponent, GeneratorPassive>()
          .NoneOf<TriggerComponent, DeadComponent, LockedComponent, RequireBoardSpaceComponent>();
  const auto apply = [](GameEntity& item) { item.set<TriggerComponent>(TriggerFlags::Automated); };
  return everyFrame(contexts.game(), fits, apply);
}

Ref<System> GeneratorTriggerSystem(Contexts& contexts) {
  const auto fits = holdsItems().AllOf<TriggerComponent, GeneratorComponent>();
  return rule(contexts.game(), fits, [&contexts](const std::vector<GameEntity*>& generators) {
    // Without popups there is no question, and the chest is triggered like any other generator. If
    // the second of three generators asks, the first already has its move, while the second and
    // third get none.
    auto* popups = Injection::Get<IBoardQuestions>();
    for (GameEntity* generator : generators) {
      // One question at a time: what else was triggered waits for the next tap.
      if (wantsWarning(*generator) && popups && popups->ShowChestWarning(*generator)) return;
      PlayerMoveEntity& move =
          contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<GeneratorTriggerAction>(
              *generator);
      move.get<GeneratorTriggerAction>().entity = generator;
    }
  });
}

Ref<System> GeneratorInventoryCheck(Contexts& contexts) {
  const auto validate = [](GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity&) {
    const auto* inventory = generator.find<GeneratorInventoryComponent>();
    if (inventory && inventory->items > 0) return true;
    // An empty inventory is taken off, so that the generator no longer counts as stocked, for
    // GeneratorPassiveTriggerSystem for instance.
    generator.remove<GeneratorInventoryComponent>();
    const bool isCharging = generator.has<ChargeTimerComponent>();
    // The timer lock tells a chest that is being opened from a generator that is refilling, so it
    // is tested first. With no timer running the move is refused without a banner.
    if (isCharging && generator.has<TimerLockComponent>()) {
      ShowBanner(generator, &ScreenBannerController::ShowOpeningChest);
    } else if (isCharging || generator.has<BufferChargeTimerComponent>()) {
      ShowBanner(generator, &ScreenBannerController::ShowRecharging);
    }
    return false;
  };
  return AbstractActionCheckSystem<GeneratorTriggerAction>(contexts, validate);
}

// Only asks whether there is enough; activate does the spending. Having exactly the cost will do:
// with a cost of 2, an energy of 2 passes and 1 doesn't.
Ref<System> GeneratorEnergyCheck(Contexts& contexts) {
  const auto validate = [](GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity&) {
    const int32_t cost = energyTakenBy(generator.get<GeneratorComponent>());
    if (generator.has<GeneratorPassive>() || cost < 1) return true;
    const CurrencyId currency = energyOfBoard();
    CurrencyStat* energy = Injection::Need<CurrencyManager>().GetCurrency(currency);
    if (!energy) {
      Log::Error("Stat for energy type " + CurrencyName::InCode(currency) + " is null!");
      return false;
    }
    if (energy->GetValue() >= float(cost)) return true;
    if (isLessonOn()) {
      // Raised to just the cost, so that the spending in activate can go ahead.
      energy->SetValue(float(cost), true);  // no lesson ends for want of energy
      return true;
    }
    Audio::current().play("energy-out");
    if (auto* popups = Injection::Get<IBoardQuestions>()) popups->ShowOutOfEnergy(currency);
    return false;
  };
  return AbstractActionCheckSystem<GeneratorTriggerAction>(contexts, validate);
}

// A generator that needs nothing passes at once. Otherwise one required item is looked for at a
// time, the one that levelLayoutItem points to, and the move remembers what was found.
Ref<System> GeneratorConsumeCheck(Contexts& contexts) {
  const auto validate = [&contexts](GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity& move) {
    const auto* consume = generator.find<ConsumeComponent>();
    auto* target = generator.find<ConsumeTargetComponent>();
    if (!consume || !target || consume->requiredItems().empty()) return true;
    const auto& required = consume->requiredItems();
    // The content may have changed since the board was saved.
    if (target->levelLayoutItem < 0 || size_t(target->levelLayoutItem) >= required.size()) {
      // With three required items the valid places are 0 to 2, so a saved 3 or -1 starts again
      // from the first.
      target->levelLayoutItem = 0;
    }
    const auto& wanted = required[size_t(target->levelLayoutItem)];
    const RequiredItems items =
        RequiredItems::Find(contexts, move, {wanted ? wanted->GetGameEntityDefinition() : nullptr});
    if (items.missing) {
      ShowItemRequiredBanner(generator, *items.missing);
      // Without its trigger the generator no longer matches GeneratorTriggerSystem, and has to be
      // triggered anew once the item is there.
      generator.remove<TriggerComponent>();
      return false;
    }

    // The items are only noted here. They stay alive until activate has produced something, so a
    // move that is refused later costs the player nothing.
    move.set<ConsumeAction>();
    auto& action = move.get<ConsumeAction>();
    action.entity = &generator;
    action.entities.AddRange(items.found);
    // Added only when missing, so that what is already listed in it stays.
    if (!move.has<CompositeCheckAction>()) move.add<CompositeCheckAction>();
    move.get<CompositeCheckAction>().compositeActions.push_back(PlayerMoveEntity::indexOf<ConsumeAction>());
    return true;
  };
  return AbstractActionCheckSystem<GeneratorTriggerAction>(contexts, validate);
}

// Finds a free cell for one new item, or null. Cells in taken are passed over, because they still
// look free on the grid although an earlier item of the same move will get them.
static GameGridNode* findTargetNode(GameEntity& generator, const std::vector<GameGridNode*>& taken) {
  GameGridNode* source = NodeOf(generator);
  if (!source) return nullptr;
  const GraphSearch& search = Injection::Need<IGridHandler>().gridGraph()->search();
  const auto isFree = [&](GameGridNode& node) { return !contains(taken, &node) && IsFree(node); };
  // A tapped generator may use any free cell that the search can reach from its own. Only one that
  // is passive and was triggered automatically is kept to its surroundings.
  if (!generator.has<GeneratorPassive>() || !isAutomated(generator)) {
    return search.FindNodesPath(*source, isFree).goal;
  }

  // What works by itself spreads around itself, and waits when that is full.
  std::vector<GameGridNode*> around = search.FindNodesInRadius(*source, 1, 1);
  std::erase_if(around, [&](GameGridNode* node) { return !isFree(*node); });
  if (around.empty()) {
    // This stops GeneratorPassiveTriggerSystem from trying again in every frame.
    generator.set<RequireBoardSpaceComponent>();
    return nullptr;
  }
  auto& random = Injection::Need<RandomNumberGenerators>();
  // A number is drawn only when there is a choice, so a single free cell leaves the gameplay
  // random sequence untouched.
  const bool hasChoice = around.size() > 1;
  return around[hasChoice ? size_t(random.gameplay.GetInt(int32_t(around.size()))) : 0];
}

// Gathers one cell for each item to spawn, starting with the cells of the consumed items. With a
// spawnCount of 3 and one consumed item, the first cell is that item's and the other two are
// searched for.
Ref<System> GeneratorBoardSpaceCheck(Contexts& contexts) {
  const auto validate = [](GameEntity& generator, GeneratorTriggerAction& action, PlayerMoveEntity& move) {
    if (!CurrentGrid()) return false;
    const auto& component = generator.get<GeneratorComponent>();
    const auto* consume = move.find<ConsumeAction>();
    const auto consumed = consume ? consume->entities.entities() : std::vector<GameEntity*>();
    std::vector<GameGridNode*> nodes;
    for (int32_t i = 0; i < component.spawnCount(); ++i) {
      // What is used up makes room.
      GameGridNode* node = size_t(i) < consumed.size() ? NodeOf(*consumed[size_t(i)]) : nullptr;
      if (!node) node = findTargetNode(generator, nodes);
      if (node) {
        nodes.push_back(node);
      } else if (component.excessItemsToQueue()) {
        // The list may then be shorter than spawnCount, and activate calls the solver without a
        // cell for the rest.
        break;
      } else {
        // All or nothing without a queue: if three cells are wanted and two are found, the move is
        // refused. A generator that works by itself stays quiet about it.
        if (!isAutomated(generator)) ShowBanner(generator, &ScreenBannerController::ShowBoardFull);
        return false;
      }
    }
    action.targetNodes = nodes;
    // With the generator's own cell: one that is used up takes a while to leave.
    PlaceholderSolver::CreatePlaceholder(move);
    return true;
  };
  return AbstractActionCheckSystem<GeneratorTriggerAction>(contexts, validate);
}

Ref<System> BoardEmptySpaceSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<RequireBoardSpaceComponent>();
  // One empty cell anywhere is enough to let the generator try again. If its surroundings are
  // still full, findTargetNode sets the mark once more.
  return everyFrame(contexts.game(), fits, [](GameEntity& item) {
    const GameGridGraph* graph = Injection::Need<IGridHandler>().gridGraph();
    if (!graph || graph->emptyNodes().count() == 0) return;
    item.remove<RequireBoardSpaceComponent>();
  });
}

// Produces the items and then settles the price. It relies on targetNodes from
// GeneratorBoardSpaceCheck and on the ConsumeAction, if there is one.
static void activate(PlayerMoveEntity& move, GameEntity& generator) {
  auto& solver = Injection::Need<IGeneratorSolver>();
  const auto& component = generator.get<GeneratorComponent>();
  const std::vector<GameGridNode*> nodes = move.get<GeneratorTriggerAction>().targetNodes;
  int32_t produced = 0;
  // A negative count would turn into a huge one as size_t, hence the lower limit of 0. With a
  // count of 3 and two cells, the third call gets null for its cell.
  for (size_t i = 0; i < size_t(std::max(0, component.spawnCount())); ++i) {
    if (const PlayerMoveEntity* made = solver.Generate(generator, i < nodes.size() ? nodes[i] : nullptr)) {
      const auto* items = made->find<GenerateAction>();
      const auto* queued = made->find<GeneratorToItemQueueAction>();
      // Each call adds at most 1, whether its items went onto the board or into the queue. A move
      // without any items adds nothing.
      produced += (items && items->entities.count() > 0) || (queued && !queued->queueItems.empty());
      // What went beside the board leaves the items of the one before it in the move.
      if (items && i < nodes.size()) SpawnSolver::Spread(items->entities.entities(), nodes);
    } else {
      const GameEntityDefinition* definition = generator.definition();
      Log::Error("Generator " + (definition ? definition->id() : "") + " failed to spawn an item.");
    }
  }
  // Nothing is taken for nothing.
  if (produced == 0) return;

  // The consumed items die only now, after the new ones exist, so a generator that failed takes
  // nothing.
  if (const auto* consume = move.find<ConsumeAction>()) {
    for (GameEntity* item : consume->entities.entities()) item->set<DeadComponent>();
  }
  if (!isAutomated(generator)) {
    if (auto* haptics = Injection::Get<HapticsController>()) haptics->TriggerHaptic(HapticFeature::Generate);
    if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayGenerateSound();
  }
  const CurrencyId currency = energyOfBoard();
  // Paid once for the whole activation: at a cost of 1, three items still take 1. With unlimited
  // energy the amount is 0.
  Injection::Need<CurrencyManager>().SpendCurrency(currency, float(energyTakenBy(component)), false, "");
  solver.GetNextConsumableItem(generator);
  // Quests go on with what it would have cost.
  tellMeta(GameEvents::EnergyUsed{{}, component.energyCost(), currency});
  tellMeta(GameEvents::GeneratorUsed{{}, &generator});
}

// The generator is looked at again here, because it may have died, been locked or lost its source
// of items since the move was made. Moves that are locked or completed are left alone, so a
// finished one doesn't produce twice.
Ref<System> GeneratorActivateSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<GeneratorTriggerAction>();
  const auto holds = [](PlayerMoveEntity& move) {
    const auto* action = move.find<GeneratorTriggerAction>();
    const GameEntity* generator = action ? action->entity.get() : nullptr;
    return generator && !move.has<LockedComponent>() && !move.has<CompletedComponent>() &&
           holdsItems().matches(*generator);
  };
  return rule(contexts.playerMove(), fits, holds, [](PlayerMoveEntity& move) {
    activate(move, *move.get<GeneratorTriggerAction>().entity);
  });
}

}  // namespace mirrowen
