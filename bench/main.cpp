// Without options, all that players wait for: some minutes, and more on a busy machine or a single core.
// `--benchmark_filter=board` measures parts of the game alone, `--benchmark_filter=.` all of them.

#include <benchmark/benchmark.h>

#include <string_view>

#include "Rooms.h"
#include "shell/Conditions.h"

int main(int count, char** arguments) {
  if (count == 5 && std::string_view(arguments[1]) == "start") {
    measureStart(arguments[2], arguments[3], arguments[4]);
    return 0;
  }
  if (count == 1) {
    measureRooms();
    return 0;
  }
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  mirrowen::addConditionsOfAllRooms();
  benchmark::RunSpecifiedBenchmarks();
}
