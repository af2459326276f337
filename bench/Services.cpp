/*
 * Times one update of the service manager while no calls, or a hundred, wait for the backend's
 * answer.
 */
#include "support/Services.h"

#include <benchmark/benchmark.h>

#include "services/backend/ProviderBackend.h"

namespace mirrowen {

// What a frame pays for requests whose answers are still to come.
static void RequestsInFlight(benchmark::State& state) {
  const TemporaryFolder folder;
  Services services(folder.path);
  auto& backend = services.add<ProviderBackend>(folder.path / "backend.db", Json::object());
  services.manager->Initialize({});
  services.runFrames();
  // Set before the calls are made, so that no answer falls due while the loop is being timed.
  backend.client().connection.delay = TimeSpan::fromHours(1);
  for (int64_t i = 0; i < state.range(0); ++i) (void)backend.client().Call("GetTime");
  services.runFrames();
  for (auto _ : state) services.manager->Update();
}
BENCHMARK(RequestsInFlight)->Arg(0)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace mirrowen
