/*
 * Sends one record through flatc in both directions. The record is filled, written with ToBuffer
 * and turned into JSON by flatc using our schema; that JSON is then turned back into binary by
 * flatc and read with FromBuffer. The steps share one temporary folder and depend on their order,
 * since each reads the file that the one before it left there.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "cms/RecordSchema.h"
#include "support/Beach.h"

namespace mirrowen {

// What we write is read by the format's own tool, with the schema that `cms schema` prints, and the other way
// round.
TEST(RecordSchema, FlatcReadsAndWritesOurRecords) {
  Beach beach;
  beach.m_Id = "south";
  beach.m_open = false;
  beach.m_steps = 12;
  beach.m_mood = Mood::Stormy;
  // Too large for a signed 32-bit integer, as the next value is too far below zero for one.
  beach.m_grains = 4'000'000'000;
  beach.m_waves = -9'000'000'000;
  beach.m_width = 2.5f;
  beach.m_song = "Sea";
  beach.m_owner = CmsId("anna", Guid());
  beach.m_built = DateTime(TimeSpan::TicksPerDay, DateTimeKind::Utc);
  beach.m_tide = TimeSpan::fromSeconds(1.5);
  beach.m_key.bytes[15] = 9;
  // Has to follow the change to byte 15, or the reference would be given the key without it.
  beach.m_next.setGuid(beach.m_key);
  beach.m_sand = {0.5f, 0, 0, 1};
  beach.m_area = {-1, 0, 3, 4};
  beach.m_best = make<Shell>();
  beach.m_best->m_colour = "red";
  beach.m_hasShade.m_value = true;
  beach.m_price = 3.5f;
  beach.m_season = TimeSpan::fromSeconds(90);
  beach.m_flags = {1, 0, 1};
  beach.m_moods = {Mood::Stormy, Mood::Calm};
  beach.m_heights = {1, -0.5f};
  beach.m_names = {"a", "c"};
  beach.m_shells = {make<Shell>(), make<Shell>()};
  beach.m_rocks = {{1, 2}, {3, 4}};
  beach.m_paths = {beach.m_next};
  beach.m_visitors = {CmsId("bob", Guid())};
  beach.m_floods = {DateTime(5)};
  beach.m_breaks = {TimeSpan::fromSeconds(-0.5)};

  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("flatc" + Guid::unique().toString());
  std::filesystem::create_directory(folder);
  const auto write = [&](const char* name, const auto& content) {
    // The temporary stream closes at the end of the statement, so the file is complete before
    // flatc opens it.
    std::ofstream(folder / name, std::ios::binary)
        .write(reinterpret_cast<const char*>(content.data()), content.size());
  };
  const auto flatc = [&](const char* arguments) {
    // FLATC has to be a string literal, as it is joined to its neighbours at compile time.
    // Changing the folder first lets the arguments use bare file names and puts the output and the
    // log there too.
    return std::system(("cd " + folder.string() + " && " FLATC " " + arguments + " > log 2>&1").c_str());
  };
  RecordCatalogue records;
  records.add(Beach::Record);
  write("beach.fbs", flatcSchema(records) + "root_type Beach;");
  write("beach.bin", beach.ToBuffer());

  // The names after the lone -- are binary data, not schemas. Stopping here on failure keeps the
  // parser from running without its input.
  ASSERT_EQ(flatc("--json --strict-json --raw-binary beach.fbs -- beach.bin"), 0);
  std::ifstream file(folder / "beach.json");
  auto json = nlohmann::json::parse(file);
  EXPECT_EQ(json["base"]["m_Id"], "south");
  // A missing key would read as null and fail, so this also shows that false is really written.
  EXPECT_EQ(json["m_open"], false);
  EXPECT_EQ(json["m_waves"], -9'000'000'000);
  // The two middle values are 0 and do not appear in the JSON.
  EXPECT_EQ(json["m_sand"], nlohmann::json::parse(R"({"r": 0.5, "a": 1.0})"));
  EXPECT_EQ(json["m_season"], 90.0);
  EXPECT_EQ(json["m_names"], nlohmann::json::parse(R"(["a", "c"])"));
  EXPECT_EQ(json["m_shells"].size(), 2u);

  // flatc puts the last record of a list right behind it, where ours have the mark of a missing one.
  json.erase("m_shells");
  // Emptied here as well, so that both sides of the final comparison lack the shells.
  beach.m_shells.clear();
  write("beach.json", json.dump());
  // This replaces our own beach.bin, so the bytes read below are those of flatc.
  ASSERT_EQ(flatc("--binary beach.fbs beach.json"), 0);
  std::ifstream binary(folder / "beach.bin", std::ios::binary);
  const std::string bytes{std::istreambuf_iterator<char>(binary), {}};
  Beach copy;
  copy.FromBuffer(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
  EXPECT_EQ(describeRecord(copy), describeRecord(beach));
  // A failed ASSERT returns before this, which leaves the folder and its log in place.
  std::filesystem::remove_all(folder);
}

}  // namespace mirrowen
