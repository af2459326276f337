// Without options, all rooms of the game and then its parts; `--benchmark_filter=board` measures some parts
// alone.

#include <benchmark/benchmark.h>

#include "Rooms.h"

int main(int count, char** arguments) {
  if (count == 1) measureRooms();
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
}
