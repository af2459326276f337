// Taking a pooled object and giving it back, which boards and lists do all the time.

#include <benchmark/benchmark.h>

#include "engine/World.h"
#include "foundation/ManagedPool.h"

using namespace mirrowen;

namespace {

// Must stay under 1 µs.
void takeAndReturnACopy(benchmark::State& state) {
  World world;
  const Ref<Template> source = make<Template>("{}", "");
  const Ref<SceneObjectPool> pool = make<SceneObjectPool>(source, world.root());
  for (auto _ : state) pool->Get().ReturnToPool();
}
BENCHMARK(takeAndReturnACopy);

// With its place in a screen, where its components begin to run.
void showACopy(benchmark::State& state) {
  World world;
  const TemplateOf<PooledInstance> source(
      make<Template>(R"({ "Image": {}, "children": [ { "Label": {} } ] })", ""));
  const Ref<GenericManagedPool> pool = make<GenericManagedPool>(world);
  for (auto _ : state) pool->Get(source, world.root())->ReturnToPool();
}
BENCHMARK(showACopy);

}  // namespace
