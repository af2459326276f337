/*
 * Fires powerups in two steps that meet in the TriggerComponent. Two systems only put that
 * component on an item, one when something happens to it and one when its counter is full; both
 * pass over items that are locked or already have it. The third system takes it from there: it
 * spends a charge where one is needed, applies the effect, and draws in touching items of the same
 * definition if the item counts hits.
 */
#include "board/rules/PowerupSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/BoardStatic.h"
#include "board/rules/BoardEffectSolver.h"
#include "content/data/gameplay/BoardEffects.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// Whether it wants to fire on that, and not again.
template <auto wish>
bool once(PowerupComponent& powerup) {
  const bool wants = (powerup.*wish)();
  powerup.*wish = false;
  return wants;
}

// One row of the table: the state that an item must be in, the wish that is spent on it, and the
// flag that the trigger then carries to PowerupExecuteSystem.
struct PowerupEvent {
  GameMatcher happensTo;
  bool (*fires)(PowerupComponent& powerup);
  TriggerFlags flag = TriggerFlags::None;
};

// The matchers serve twice, as the causes that wake PowerupTriggerSystem and again inside it to
// find which row applies. Dead items are left out of the spawn and selection rows but not of the
// collection row, since a collected item may be dead already.
const std::vector<PowerupEvent>& events() {
  static const std::vector<PowerupEvent> events = [] {
    const auto free = GameMatcher().AllOf<PowerupComponent>().NoneOf<LockedComponent, TriggerComponent>();
    const auto alive = GameMatcher(free).NoneOf<DeadComponent>();
    const auto spawned = [](PowerupComponent& powerup) {
      if (!once<&PowerupComponent::triggerOnSpawn>(powerup)) return false;
      // A powerup that wants both fires on its arrival and not a second time on its death.
      powerup.triggerOnDeath = false;
      return true;
    };
    return std::vector<PowerupEvent>{
        {GameMatcher(alive).AllOf<GridPositionComponent>(), spawned},
        {GameMatcher(free).AllOf<CollectedComponent>(), once<&PowerupComponent::triggerOnCollection>},
        {GameMatcher(alive).AllOf<SelectedComponent>(),
         once<&PowerupComponent::triggerOnSelection>,
         TriggerFlags::Selection},
        {GameMatcher(free).AllOf<DeadComponent>(), once<&PowerupComponent::triggerOnDeath>},
    };
  }();
  return events;
}

// A powerup with a charge needs one for each time.
bool useCharge(GameEntity& item) {
  if (!item.has<GeneratorComponent>()) return true;
  const auto* charge = item.find<GeneratorInventoryComponent>();
  // Of 3 charges 2 are left and stored; of 1 none is left, so the component goes but the item
  // still fires. Without an inventory the count is -1 and the item doesn't fire.
  const int32_t left = charge ? charge->items - 1 : -1;
  if (left > 0) {
    item.set<GeneratorInventoryComponent>(left);
  } else {
    item.remove<GeneratorInventoryComponent>();
  }
  return left >= 0;
}

}  // namespace

Ref<System> PowerupTriggerSystem(Contexts& contexts) {
  RuleCauses<GameEntity> causes;
  for (const PowerupEvent& event : events()) causes.push_back({event.happensTo});
  return rule(contexts.game(), causes, [](GameEntity& item) {
    for (const PowerupEvent& event : events()) {
      if (event.happensTo.matches(item) && event.fires(item.get<PowerupComponent>())) {
        // The trigger shuts the item out of the rows that follow, so one pass sets off at most one
        // of them.
        item.set<TriggerComponent>(event.flag);
      }
    }
  });
}

Ref<System> PowerupTriggerCounterSystem(Contexts& contexts) {
  const auto fits = GameMatcher()
                        .AllOf<CounterComponent, PowerupComponent>()
                        .NoneOf<DeadComponent, LockedComponent, TriggerComponent>();
  return everyFrame(contexts.game(), fits, [](const std::vector<GameEntity*>& items) {
    if (!Injection::Need<BoardStaticHelper>().isReadyToFire()) return;
    std::vector<GameEntity*> full = items;
    std::erase_if(full,
                  [](auto* item) { return item->template get<CounterComponent>().remainingCount() > 0; });
    if (full.empty()) return;
    // Only the first is triggered; the others keep their full counters and are found again in a
    // later frame. Automated makes PowerupExecuteSystem ask once more whether the board is ready,
    // as it may have changed since.
    full.front()->set<TriggerComponent>(TriggerFlags::Counter | TriggerFlags::Automated);
  });
}

static void fire(Contexts& contexts, GameEntity& item) {
  if (auto* counter = item.find<CounterComponent>()) {
    // Reset before the effect is applied, so that nothing the effect adds to the counter is wiped
    // afterwards.
    counter->setCurrentCount(0);
    item.announce<CounterComponent>();
    item.remove<AwaitBoardStaticComponent>();
  }
  auto& powerup = item.get<PowerupComponent>();
  if (powerup.diesOnTrigger()) {  // first, to leave its place to what it scatters
    // Without this, the death set on the next line would match the death row of the table and
    // could fire the item again.
    powerup.triggerOnDeath = false;
    item.set<DeadComponent>();
  }
  if (powerup.effect()) ApplyBoardEffect(contexts, item, *powerup.effect(), powerup.area());
}

static void fireTogether(Contexts& contexts, GameEntity& item) {
  static const GameBlockerNodeFilter powerups(
      GameMatcher().AllOf<PowerupComponent, CounterComponent>().NoneOf<DeadComponent, LockedComponent>());
  GameGridNode* node = NodeOf(item);
  std::vector<GameEntity*> touching;
  if (node && item.has<CounterComponent>()) {
    // The search must come before fire, which can mark the item dead, and the filter skips dead
    // items.
    touching = Injection::Need<IGridHandler>().gridGraph()->search().FindEntitiesConnected(
        *node, powerups, NodeFilterSearch::First, [&](GameEntity& other) {
          return other.definition() == item.definition();
        });
  }
  fire(contexts, item);
  // The list includes the item itself, so fewer than two means that it stands alone. With three
  // touching, the item has fired and two more follow, whatever their own counters say.
  if (touching.size() < 2) return;
  contexts.aggregate().CreateAggregate(&item, touching).set<PowerupAggregateComponent>();
  // The aggregate needs the item among its members, but from here on it must be gone, or it would
  // fire twice.
  std::erase(touching, &item);
  auto& action = contexts.playerMove()
                     .entityFactory()
                     .CreateNewActionOrExtendTarget<CombineAction>(item)
                     .get<CombineAction>();
  action.entity = &item;
  action.entities.AddRange(touching);
  for (GameEntity* other : touching) fire(contexts, *other);
}

Ref<System> PowerupExecuteSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<PowerupComponent, TriggerComponent>().NoneOf<LockedComponent>();
  const auto holds = [](GameEntity& item) {
    return item.has<PowerupComponent>() && item.has<TriggerComponent>();
  };
  return rule(contexts.game(), fits, holds, [&contexts](GameEntity& item) {
    const auto& board = Injection::Need<BoardStaticHelper>();
    const bool isAutomated = has(item.get<TriggerComponent>().flag, TriggerFlags::Automated);
    if (isAutomated && !board.isReadyToFire()) return;  // it is triggered again
    // The charge is spent after the wait for the board, so a postponed trigger costs nothing.
    // Items drawn in by touch spend no charge of their own.
    if (useCharge(item)) fireTogether(contexts, item);
  });
}

}  // namespace mirrowen
