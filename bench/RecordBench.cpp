/*
 * Measures how long records take to be read from bytes. A small record is read by the record
 * classes and by generated code, from the same bytes, so that the two times can be compared. A
 * table of many rows is then read into a fresh database, whose references are resolved through a
 * registry. The buffers are written before the timed loops.
 */
#include <benchmark/benchmark.h>

#include "content/framework/Fields.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskDatabase.h"
#include "harbour_generated.h"

namespace mirrowen {

class Harbour : public VeskItem {
 public:
  int32_t m_berths = 0;
  float m_depth = 0;
  bool m_isOpen = true;
  int64_t m_tonnage = 0;
  uint32_t m_flags = 0;
  int32_t m_kind = 0;
  std::string m_name;
  std::string m_motto;
  MIRROWEN_RECORD(Harbour, VeskItem)
};

// The generated reader gets bytes written with these numbers, so the number and type of each field
// must agree with its schema.
MIRROWEN_FIELDS(Harbour,
                FIELD(0, m_berths),
                FIELD(1, m_depth),
                FIELD(2, m_isOpen),
                FIELD(3, m_tonnage),
                FIELD(4, m_flags),
                FIELD(5, m_kind),
                FIELD(6, m_name),
                FIELD(7, m_motto))

static std::vector<uint8_t> harbourBuffer() {
  // No value equals its member's default, so none can be mistaken for a field that was left out.
  // The tonnage needs more than 32 bits.
  Harbour harbour;
  harbour.m_berths = 12;
  harbour.m_depth = 7.5f;
  harbour.m_isOpen = false;
  harbour.m_tonnage = 90'000'000'000;
  harbour.m_flags = 3;
  harbour.m_kind = 2;
  harbour.m_name = "South Quay";
  harbour.m_motto = "Every boat finds its place, sooner or later";
  return harbour.ToBuffer();
}

// Ours checks every access, the other none. Both read into one object again and again.
static void ReadRecord(benchmark::State& state) {
  const std::vector<uint8_t> buffer = harbourBuffer();
  Harbour harbour;
  for (auto _ : state) {
    harbour.FromBuffer(buffer);
    benchmark::DoNotOptimize(harbour);
    if (harbour.m_motto.empty()) state.SkipWithError("nothing was read");
  }
}
BENCHMARK(ReadRecord);

static void ReadWithGeneratedCode(benchmark::State& state) {
  const std::vector<uint8_t> buffer = harbourBuffer();
  generated::HarbourT harbour;
  for (auto _ : state) {
    generated::GetHarbour(buffer.data())->UnPackTo(&harbour);
    benchmark::DoNotOptimize(harbour);
    if (harbour.motto.empty()) state.SkipWithError("nothing was read");
  }
}
BENCHMARK(ReadWithGeneratedCode);

class Boat : public VeskTableItem {
 public:
  std::string m_name;
  int32_t m_length = 0;
  VeskItemReference<Boat> m_tow;
  MIRROWEN_RECORD(Boat, VeskTableItem)
};

class BoatDatabase : public VeskDatabase {
 public:
  BoatDatabase() : VeskDatabase("boats") {}
  const Ref<VeskTable<Boat>> m_boats = addTable<Boat>("boats");
  MIRROWEN_RECORD(BoatDatabase, VeskDatabase)
};

MIRROWEN_FIELDS(Boat, FIELD(1, m_name), FIELD(2, m_length), FIELD(3, m_tow))
MIRROWEN_FIELDS(BoatDatabase, FIELD(1, m_boats))

static void LoadAndRegisterRows(benchmark::State& state) {
  BoatDatabase source;
  for (int64_t i = 0; i < state.range(); ++i) {
    Ref<Boat> boat = make<Boat>();
    boat->m_Id = "boat" + std::to_string(i);
    boat->m_Guid = Guid::unique();
    boat->m_name = "The boat with the number " + std::to_string(i);
    boat->m_length = int32_t(i);
    // Row i points to row i / 2, which is there already because it comes earlier: 1 to 0, 99 to
    // 49. Row 0 points nowhere.
    if (i > 0) boat->m_tow.setGuid(source.m_boats->rows()[size_t(i) / 2]->guid());
    source.m_boats->Add(boat);
  }
  const std::vector<uint8_t> buffer = source.ToBuffer();
  for (auto _ : state) {
    VeskCmsRegistry registry;
    Ref<BoatDatabase> database = make<BoatDatabase>();
    // The database is registered while it is still empty, then filled, and the registry is
    // propagated last, when the rows exist.
    registry.AddDatabase(*database);
    database->FromBuffer(buffer);
    registry.PropagateRegistry();
    // Follows the reference from row 99 to row 49, as set above, to show that it was resolved.
    // This needs at least 100 rows.
    if (database->m_boats->GetById("boat99")->m_tow.value() != database->m_boats->GetById("boat49")) {
      state.SkipWithError("a reference leads astray");
    }
    state.PauseTiming();  // ending is not part of loading
    registry.Dispose();
    database.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(LoadAndRegisterRows)->Arg(100'000)->Unit(benchmark::kMillisecond);

}  // namespace mirrowen
