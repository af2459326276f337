// What it costs to ask whether a list of conditions holds.

#include <benchmark/benchmark.h>

#include "content/data/conditions/DateConditions.h"
#include "content/data/conditions/DeviceConditions.h"
#include "content/data/conditions/PlayerConditions.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/FakePlayer.h"
#include "support/FakeServices.h"

using namespace mirrowen;

namespace {

// Must stay under 1 µs.
void tenConditions(benchmark::State& state) {
  // The fakes have to be mapped before anything is resolved, so that a condition that asks for the
  // player or the services finds them.
  Injection::Map<IPlayerModel>(InjectionContext::Shell, make<FakePlayer>());
  const Ref<FakeServices> services = make<FakeServices>();
  services->serverTime = DateTime(2026, 1, 1);
  Injection::Map<IServiceManager>(InjectionContext::Shell, services);
  std::vector<Ref<DataCondition>> conditions;
  // Two rounds of five kinds make the ten conditions.
  for (int i = 0; i < 2; ++i) {
    conditions.push_back(make<NewPlayerCondition>());
    conditions.push_back(make<PlayerLevelCondition>());
    conditions.push_back(make<CurrentDateCondition>());
    conditions.push_back(make<AndroidCondition>());
    const Ref<AppVersionCondition> version = make<AppVersionCondition>();
    version->m_compare = ConditionComparison::Higher;
    version->m_version = "0.12.3";
    conditions.push_back(version);
  }
  DataConditionalResolver& resolver = DataConditionalResolver::Instance();
  for (auto _ : state) {
    // With All, one condition that fails makes the whole answer false. The run then ends with an
    // error, as a list given up early would look cheaper than ten conditions are.
    if (!resolver.Resolve(conditions, ResolveLogic::All)) state.SkipWithError("a condition does not hold");
  }
  // Takes the fakes away again, because other benchmarks may run in the same process.
  Injection::DestroyProvider(InjectionContext::Shell);
}
BENCHMARK(tenConditions);

}  // namespace
