/*
 * Times two sides of data handling: reading the shipped databases, and turning a large save into
 * bytes. Each benchmark prepares its objects before the loop, so that only the loading or the
 * writing is counted.
 */
#include <benchmark/benchmark.h>

#include "content/CMSService.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/board/GameplaySaveRecords.h"

namespace mirrowen {

// All databases as they are shipped, read into the place of those that were there.
static void LoadContent(benchmark::State& state) {
  CMSService& content = CMSService::Initialize();
  for (auto _ : state) {
    // A load that fails ends the run with an error instead of passing as a fast one.
    if (!content.Load()) state.SkipWithError("the content can't be loaded");
  }
  CMSService::Dispose();
}
BENCHMARK(LoadContent)->Unit(benchmark::kMillisecond);

static void WriteSaveOf500Items(benchmark::State& state) {
  GameplayModelDto save;
  save.m_defaultBoard = make<GameplayBoardDto>();
  save.m_defaultBoard->m_board = make<GameplayBoardModelDto>();
  // Item 9, for example, is of the path garden at level 1 and lies at {2, 1}. Odd items are
  // garden, so that path gets odd levels only.
  for (int i = 0; i < 500; ++i) {
    auto kind = make<GameEntityMergePathIdentifierDto>();
    kind->m_pathId = i % 2 ? "garden" : "catch";
    kind->m_pathLevel = i % 8;
    auto place = make<GridPositionComponentDto>();
    place->m_position = {i % 7, i / 7};
    auto charge = make<ChargeTimerComponentDto>();
    charge->m_startTime = DateTime(2026, 5, 1);
    auto item = make<GameEntityDto>();
    item->m_identifier = kind;
    item->m_components = {place, charge, make<GeneratorInventoryComponentDto>()};
    save.m_defaultBoard->m_board->m_entities.push_back(item);
  }
  for (auto _ : state) benchmark::DoNotOptimize(save.ToBuffer());
}
BENCHMARK(WriteSaveOf500Items)->Unit(benchmark::kMillisecond);

}  // namespace mirrowen
