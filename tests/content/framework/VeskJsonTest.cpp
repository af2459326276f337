/*
 * Checks the JSON form of records: writing, reading back, and listing them in error reports.
 * Records filled with values go through text and must come out with the same description. Further
 * tests feed in hand-written text with type names, wrapped lists and missing fields, and make sure
 * that unfitting classes, bad values and too deep nesting end in a ContentError.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "content/data/CmsInstance.h"
#include "content/data/liveops/GoalListDefinitions.h"
#include "content/framework/ContentError.h"
#include "content/framework/RecordCatalogue.h"
#include "content/framework/VeskJson.h"
#include "foundation/ErrorUtil.h"
#include "support/Beach.h"

namespace mirrowen {

TEST(VeskJson, EveryContentRecordComesBackAsItWasWritten) {
  RecordCatalogue records;
  records.add(Beach::Record);
  const CmsInstance content;
  for (const Ref<VeskDatabase>& database : content.GetDatabaseList()) records.add(database->recordType());
  for (const auto& [name, type] : records.types()) {
    // A type without a create function can't be instantiated, so there is nothing to compare.
    if (!type->create) continue;
    const Ref<VeskItem> record = filledRecord(*type), copy = type->create();
    VeskJson::Read(*copy, VeskJson::Write(*record));
    EXPECT_EQ(describeRecord(*copy), describeRecord(*record)) << name;
  }
}

// Fields are written even when they hold their default, and an empty text becomes null.
TEST(VeskJson, LooksAsTheBackendKnowsIt) {
  Shell shell;
  shell.m_size = 3;
  EXPECT_EQ(VeskJson::Write(shell), R"({
  "$type": "Shell",
  "m_size": 3,
  "m_colour": null
})");
}

TEST(VeskJson, ListsRecordsInErrorReports) {
  struct Walk : IReportedObject {
    void ReportMembers(MemberReport& report) const override { VeskJson::Report(report, "beach", &beach); }
    Beach beach;
  } walk;
  walk.beach.m_names = {"sand"};
  walk.beach.m_finds = {make<Shell>(), nullptr};
  walk.beach.m_finds[0]->m_size = 3;
  // The number limits the depth: the beach is level 1, its finds level 2 and their size level 3.
  // That is why a limit of 2 further down loses m_size. A missing element still gets its line,
  // with nothing behind the equals sign.
  const std::string report = ErrorUtil::CatchObject(walk, 3);
  for (const char* line : {" - field: beach = Beach\n",
                           "   - field: m_names = [\"sand\"]\n",
                           "   - field: m_finds[0] = Shell\n",
                           "     - field: m_size = 3\n",
                           "   - field: m_finds[1] = \n"}) {
    EXPECT_NE(report.find(line), report.npos) << line << "in" << report;
  }
  EXPECT_EQ(ErrorUtil::CatchObject(walk, 2).find("m_size"), report.npos);
}

TEST(VeskJson, TakesWhatTheBackendSends) {
  Beach beach;
  beach.m_steps = 5;
  // Of a type name only the part between the last dot and the comma counts, so "Some.Module.Pearl,
  // Some.Module" makes a Pearl. A list may be wrapped in "$values", an element without a type gets
  // the class of the field, and unknown members are skipped.
  VeskJson::Read(beach, R"({
    "$type": "Some.Module.Beach, Some.Module",
    "m_open": false,
    "m_unknown": [1],
    "m_built": "2026-05-01T09:30:00+02:00",
    "m_tide": "1.12:00:00.5",
    "m_next": { "m_Guid": "00000000-0000-0000-0000-000000000001" },
    "m_finds": { "$type": "Shell[], Some.Module", "$values": [
      { "$type": "Some.Module.Pearl, Some.Module", "m_shine": 2 }, null, { "m_size": 4 } ] },
    "m_names": ["a", null]
  })");
  EXPECT_FALSE(beach.m_open);
  EXPECT_EQ(beach.m_steps, 5);  // what the text leaves out stays
  // The offset is taken off: 09:30 at +02:00 is 07:30 UTC.
  EXPECT_EQ(beach.m_built, DateTime(2026, 5, 1, 7, 30));
  // One day and 12 hours are 36 hours.
  EXPECT_EQ(beach.m_tide, TimeSpan::fromSeconds(36 * 3600 + 0.5));
  EXPECT_TRUE(beach.m_next.hasReference());
  ASSERT_EQ(beach.m_finds.size(), 3u);
  EXPECT_EQ(dynamic_cast<Pearl&>(*beach.m_finds[0]).m_shine, 2);
  EXPECT_EQ(beach.m_finds[2]->m_size, 4);
  EXPECT_EQ(beach.m_names.size(), 2u);
  EXPECT_EQ(VeskJson::Create(ShellInheritance, R"({"$type": "Pearl"})")->recordType().name, "Pearl");
}

TEST(VeskJson, ReadsWhatIsNoNumberAsNone) {
  Beach beach;
  // JSON has no way to write NaN as a number, so the value can't survive and comes back as 0.
  beach.m_width = NAN;
  VeskJson::Read(beach, VeskJson::Write(beach));
  EXPECT_EQ(beach.m_width, 0);
}

TEST(VeskJson, MakesNoClassThatTheFieldCanNotHold) {
  Beach beach;
  // 3000000000 is a whole number but above 2147483647, the largest that int32_t holds. The last
  // two are a list where a record belongs and a text that breaks off.
  for (const char* json : {R"({"m_finds": [{"$type": "Pebble"}]})",
                           R"({"m_finds": [{"$type": "Beach"}]})",
                           R"({"m_best": {"$type": "Pearl"}})",
                           R"({"m_steps": "three"})",
                           R"({"m_steps": 3000000000})",
                           R"({"m_built": "yesterday"})",
                           R"([])",
                           R"({"m_steps": )"}) {
    EXPECT_THROW(VeskJson::Read(beach, json), ContentError) << json;
  }
  // A goal, but none of this list's.
  CollectionGoalListLiveOpFeatureDefinition goals;
  EXPECT_THROW(VeskJson::Read(goals, R"({"m_goals": [{"$type": "RewardTierGoalDefinition"}]})"),
               ContentError);
  std::string deep;
  for (int i = 0; i < 1000; ++i) deep += R"({"m_inner": )";
  Nest nest;
  // All 1000 levels are closed properly, so only the depth can be the reason for the refusal.
  EXPECT_THROW(VeskJson::Read(nest, deep + "null" + std::string(1000, '}')), ContentError);
}

}  // namespace mirrowen
