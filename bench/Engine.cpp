// What the engine costs when nothing happens, and what the game does most.

#include <benchmark/benchmark.h>

#include "engine/Event.h"
#include "engine/World.h"

using namespace engine;

namespace {

// Must stay under 50 µs.
void idleFrame(benchmark::State& state) {
  World world;
  world.root().createChild("scene");
  for (auto _ : state) world.runFrame(TimeSpan::fromSeconds(1 / 60.0));
}
BENCHMARK(idleFrame);

void frameOfAThousandComponents(benchmark::State& state) {
  World world;
  for (int i = 0; i < 1000; ++i) world.root().createChild("item").add<Component>();
  for (auto _ : state) world.runFrame(TimeSpan::fromSeconds(1 / 60.0));
}
BENCHMARK(frameOfAThousandComponents);

void eventWithTenListeners(benchmark::State& state) {
  Event<int> event;
  Object owner;
  int64_t sum = 0;
  for (int i = 0; i < 10; ++i) event.add(owner, [&](int value) { sum += value; });
  for (auto _ : state) event.raise(1);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(eventWithTenListeners);

}  // namespace
