// What it costs to ask whether a list of conditions holds.

#include <benchmark/benchmark.h>

#include "content/data/conditions/PlayerConditions.h"
#include "foundation/Injection.h"
#include "save/IPlayerModel.h"
#include "state/conditions/DataConditionalResolver.h"

using namespace mirrowen;

namespace {

class Player : public Object, public IPlayerModel {
 public:
  int32_t CurrentPlayerLevel() const override { return 1; }
  std::string CurrentStoryAddress() const override { return {}; }
  bool IsNewPlayer() const override { return true; }
  std::string InstallVersion() const override { return {}; }
  DateTime InstallTime() const override { return {}; }
  bool HasSeenEndOfContent() const override { return false; }
  const TestStateDto* GetTestState(const std::string&) const override { return nullptr; }
  const TestStateDto* GetPastTestState(const std::string&) const override { return nullptr; }
  int32_t DailyQuestStreakStartDay() const override { return 0; }
  int32_t DailyQuestsCompletedToday() const override { return 0; }
};

// Must stay under 1 µs.
void tenConditions(benchmark::State& state) {
  Injection::Map<IPlayerModel>(InjectionContext::Shell, make<Player>());
  std::vector<Ref<DataCondition>> conditions;
  for (int i = 0; i < 10; ++i) conditions.push_back(make<NewPlayerCondition>());
  DataConditionalResolver& resolver = DataConditionalResolver::Instance();
  for (auto _ : state) {
    if (!resolver.Resolve(conditions, ResolveLogic::All)) state.SkipWithError("a condition does not hold");
  }
  Injection::DestroyProvider(InjectionContext::Shell);
}
BENCHMARK(tenConditions);

}  // namespace
