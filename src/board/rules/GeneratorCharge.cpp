/*
 * Gives generators their charge back over time, with one timer for the charge and another for the
 * buffer. Start rules listen for changes of components and set a timer to the present board time;
 * systems that run every frame compare that start with now and leave the filling to
 * IGeneratorSolver. As the elapsed time is worked out anew from the start, hours with the game
 * closed count in full. Two more systems tidy up: one takes buffers away from generators, the
 * other removes charges of zero, since a missing inventory component is what means used up.
 */
#include "board/rules/GeneratorCharge.h"

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "engine/TimeText.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

// Tutorials stop the clocks, in a way: time goes on, but nothing gets ready.
bool areTimersHeld() { return Injection::Need<IBoardRestrictions>().IsChargeTimerRestricted(); }

// Reports the configured period in whole seconds, not the time that has really passed, which may
// be much longer after a break.
void tellRecharged(const GameEntity& generator, TimeSpan time) {
  tellMeta(GameEvents::GeneratorCooldown{{}, generator.definitionId(), "cmpt", int32_t(time.totalSeconds())});
}

// How long a timer has run. One that begins in the future, since the device's clock was put back, begins now.
template <class Timer>
TimeSpan elapsedOf(Timer& timer, DateTime now, TimeSpan tolerated, const GameEntity& generator) {
  timer.timeSinceStart = now - timer.startTime;
  // With a tolerance of one second, a start 1 second ahead is left alone and just gives a negative
  // time, while one 5 seconds ahead is reset.
  if (timer.timeSinceStart < TimeSpan() - tolerated) {
    const std::string kind = std::is_same_v<Timer, BufferChargeTimerComponent> ? "Buffer " : "";
    Log::MessageRelease(kind + "Charge Timer Start Time for Entity " + generator.definitionId() +
                        " is in the future from \"now\", delta time is " +
                        std::to_string(timer.timeSinceStart.totalSeconds()) +
                        " seconds, setting start time to " + toIsoText(now));
    // The negative time is still what this call returns, so the caller goes on waiting; counting
    // from zero begins with the next frame.
    timer.startTime = now;
  }
  return timer.timeSinceStart;
}

}  // namespace

// ---- The charge

Ref<System> GeneratorRechargeStartSystem(Contexts& contexts) {
  // The first group takes no notice of the charge, so the second is needed to hear of an inventory
  // that comes or goes.
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<GeneratorComponent>().NoneOf<ChargeTimerComponent>(), GroupEvent::AddedOrRemoved},
      {GameMatcher().AllOf<GeneratorComponent, GeneratorInventoryComponent>().NoneOf<ChargeTimerComponent>(),
       GroupEvent::AddedOrRemoved}};
  // Removal is a cause too, so an item may turn up because it lost its generator component or has
  // just got a timer. The rule's body relies on the first being there.
  const auto holds = [](GameEntity& item) {
    return item.has<GeneratorComponent>() && !item.has<ChargeTimerComponent>();
  };
  return rule(contexts.game(), causes, holds, [](GameEntity& generator) {
    const auto& component = generator.get<GeneratorComponent>();
    const auto* inventory = generator.find<GeneratorInventoryComponent>();
    const auto* buffer = generator.find<GeneratorBufferInventoryComponent>();
    // The player starts a chest.
    const bool isChest = generator.has<TimerLockComponent>() && component.rechargeTime() > TimeSpan();
    // A missing inventory counts as not full. With a capacity of 10, 9 items let the timer start
    // and 10 do not.
    const bool isFull = inventory && inventory->items >= component.inventoryCapacity();
    // Only a buffer component that says 0 holds the timer back, as a refill would have nothing to
    // draw on.
    const bool hasNothingToRefill = buffer && buffer->bufferItems == 0;
    if (!isChest && !isFull && !hasNothingToRefill)
      generator.set<ChargeTimerComponent>(boardNow(), TimeSpan());
  });
}

static void recharge(GameEntity& generator, DateTime now, PlayerMoveFactory& moves) {
  const auto& component = generator.get<GeneratorComponent>();
  const auto* inventory = generator.find<GeneratorInventoryComponent>();
  // Noted before the fill, which can add the component.
  const bool wasUsedUp = !inventory;
  if (inventory && inventory->items >= component.inventoryCapacity()) {
    generator.remove<ChargeTimerComponent>();
    return;
  }
  const TimeSpan elapsed =
      elapsedOf(generator.get<ChargeTimerComponent>(), now, TimeSpan(TimeSpan::TicksPerSecond), generator);
  if (elapsed < component.rechargeTime()) return;
  // A short buffer may yield less than the capacity, or nothing at all. The solver takes the timer
  // away as well, so one timer leads to one fill.
  Injection::Need<IGeneratorSolver>().FillInventory(generator, false);
  // Going from 3 items to 10 is not told, only going from none to some.
  if (!wasUsedUp || !generator.has<GeneratorInventoryComponent>()) return;
  tellRecharged(generator, component.rechargeTime());
  if (!generator.has<TimerLockComponent>()) return;
  moves.CreateNewActionOrExtendTarget<ChestTimerCompleteAction>(generator)
      .get<ChestTimerCompleteAction>()
      .entity = &generator;
  tellMeta(GameEvents::ChestOpened{{}, &generator});
}

Ref<System> GeneratorRechargeIterateSystem(Contexts& contexts) {
  auto& moves = contexts.playerMove().entityFactory();
  const auto fits = GameMatcher().AllOf<GeneratorComponent, ChargeTimerComponent>();
  return everyFrame(contexts.game(), fits, [&moves](const std::vector<GameEntity*>& generators) {
    // Start times stay as they are, so the time of the hold counts too: what came due meanwhile is
    // filled in the first frame after it.
    if (areTimersHeld()) return;
    const DateTime now = boardNow();
    for (GameEntity* generator : generators) recharge(*generator, now, moves);
  });
}

// ---- The buffer

Ref<System> GeneratorBufferRechargeStartSystem(Contexts& contexts) {
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<GeneratorComponent, GeneratorBuffer>().NoneOf<BufferChargeTimerComponent>()},
      {GameMatcher()
           .AllOf<GeneratorComponent, GeneratorBuffer>()
           .AllOf<GeneratorInventoryComponent>()
           .NoneOf<BufferChargeTimerComponent>(),
       GroupEvent::AddedOrRemoved}};
  const auto holds = [](GameEntity& item) {
    return item.has<GeneratorComponent>() && item.has<GeneratorBuffer>() &&
           !item.has<BufferChargeTimerComponent>();
  };
  return rule(contexts.game(), causes, holds, [](GameEntity& generator) {
    const auto& buffer = generator.get<GeneratorBuffer>();
    const auto* inventory = generator.find<GeneratorInventoryComponent>();
    const auto* reserve = generator.find<GeneratorBufferInventoryComponent>();
    // Missing components count as 0; the buffer's recharge type decides whether that is low enough
    // to start.
    if (GeneratorSolver::WantsRefill(
            buffer, inventory ? inventory->items : 0, reserve ? reserve->bufferItems : 0)) {
      generator.set<BufferChargeTimerComponent>(boardNow(), TimeSpan());
    }
  });
}

static void rechargeBuffer(GameEntity& generator, DateTime now) {
  const auto& buffer = generator.get<GeneratorBuffer>();
  const auto* reserve = generator.find<GeneratorBufferInventoryComponent>();
  const bool wasUsedUp = !reserve;
  // FillInventoryAndBuffer can leave this timer running; it ends here in the next frame, when the
  // buffer is found full.
  if (reserve && reserve->bufferItems == buffer.capacity()) {
    generator.remove<BufferChargeTimerComponent>();
    return;
  }
  const TimeSpan elapsed = elapsedOf(generator.get<BufferChargeTimerComponent>(), now, TimeSpan(), generator);
  const TimeSpan period = buffer.rechargeTime();
  if (elapsed < period) return;
  // Two whole periods, while the game was closed for instance, fill both.
  const bool fillsBoth =
      buffer.rechargeType() == BufferRechargeType::EmptyAndGeneratorEmpty || elapsed >= period + period;
  auto& solver = Injection::Need<IGeneratorSolver>();
  // With a period of 10 minutes, an absence of 25 fills charge and buffer, one of 15 only the
  // buffer, from which FillBuffer may top up the charge at once. EmptyAndGeneratorEmpty starts its
  // timer only when both are empty, so one period fills both.
  fillsBoth ? solver.FillInventoryAndBuffer(generator) : solver.FillBuffer(generator);
  if (wasUsedUp && generator.has<GeneratorBufferInventoryComponent>()) tellRecharged(generator, period);
}

Ref<System> GeneratorBufferRechargeIterateSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<GeneratorComponent, GeneratorBuffer, BufferChargeTimerComponent>();
  return everyFrame(contexts.game(), fits, [](const std::vector<GameEntity*>& generators) {
    if (areTimersHeld()) return;
    const DateTime now = boardNow();
    for (GameEntity* generator : generators) rechargeBuffer(*generator, now);
  });
}

Ref<System> BufferRemovalMigrationSystem(Contexts& contexts) {
  const auto fits = GameMatcher()
                        .AllOf<GeneratorComponent>()
                        .AnyOf<BufferChargeTimerComponent, GeneratorBufferInventoryComponent>();
  return everyFrame(contexts.game(), fits, [](GameEntity& generator) {
    auto& solver = Injection::Need<IGeneratorSolver>();
    // Without these two the generator no longer fits the group and is handled once, provided that
    // the fill sets no buffer again. GeneratorSolver2 sets none; GeneratorSolver does where there
    // is a GeneratorBuffer.
    generator.remove<BufferChargeTimerComponent>();
    generator.remove<GeneratorBufferInventoryComponent>();
    solver.FillInventory(generator, false);
  });
}

EmptyInventoryCleanupSystem::EmptyInventoryCleanupSystem(Contexts& contexts)
    : m_groupInventoryItems(contexts.game().GetGroup(GameMatcher().AllOf<GeneratorInventoryComponent>())) {}

void EmptyInventoryCleanupSystem::Cleanup() {
  // Frames without a charged generator are not counted. Of the others 60 pass, and the 61st does
  // the work and starts the count again.
  if (m_groupInventoryItems.count() == 0 || ++m_frameCount <= 60) return;
  m_frameCount = 0;
  for (GameEntity* generator : m_groupInventoryItems.GetEntities()) {
    if (generator->get<GeneratorInventoryComponent>().items > 0) continue;
    // The recharge rules listen for this removal, so a generator stuck at 0 can get its timer.
    generator->remove<GeneratorInventoryComponent>();
    Log::Error("Found empty GeneratorInventory component on an entity " + generator->definitionId());
  }
}

}  // namespace mirrowen
