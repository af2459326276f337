// What the game's timers cost in the one frame of a second that looks at them.

#include <benchmark/benchmark.h>

#include "content/data/settings/TimerDefinitions.h"
#include "economy/CurrencyManager.h"
#include "economy/SimpleTimer.h"
#include "economy/TimersManager.h"
#include "engine/Clock.h"
#include "engine/World.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

using namespace mirrowen;

namespace {

// Must stay under 20 µs.
void thousandTimers(benchmark::State& state) {
  const Ref<World> world = make<World>();
  // What is mapped here is global and outlasts this function unless destroyed. It comes before the
  // manager is made, so that the manager can find it.
  const Ref<SettableClock> clock = make<SettableClock>();
  Injection::Map<World>(world);
  Injection::Map<Clock>(clock);
  Injection::Map<FeatureModel>(make<FeatureModel>());
  Injection::Map<PlayerModel>(make<PlayerModel>());
  Injection::Map<EventDispatcher>(make<EventDispatcher>());
  Injection::Map<ConditionUpdater>(make<ConditionUpdater>());
  Injection::Map<CurrencyManager>(make<CurrencyManager>());
  const Ref<TimersManager> timers = make<TimersManager>();
  timers->Initialize();
  for (int i = 0; i < 1000; ++i) {
    const Ref<EnergyRechargeTimerDefinition> definition = make<EnergyRechargeTimerDefinition>();
    definition->m_time = TimeSpan::fromHours(2);
    timers->StartTimer(*definition);
  }
  // One frame before the timing, so that the work of the first is not counted.
  world->runFrame({});
  // Steps of a whole second make each timed frame one that looks at the timers; at shorter steps
  // most would not.
  for (auto _ : state) world->runFrame(TimeSpan::fromSeconds(1));
  // The manager goes first, while what it was given still exists. The library may call this
  // function several times, so each call must clear the mappings for the next.
  timers->UnsubscribeFromEvents();
  timers->Destroy();
  Injection::DestroyProvider(InjectionContext::Meta);
  Injection::DestroyProvider(InjectionContext::Shell);
}
BENCHMARK(thousandTimers);

}  // namespace
