/*
 * Checks how saved records are wrapped with a version, read back and brought up to date. A record
 * is wrapped, written to bytes or text, and unwrapped as a requested type; registered processors
 * newer than the stored version then run on it, and their answers decide the result. The
 * processors are shared by the whole program, so the fixture clears them before and after each
 * test. Two diary classes stand for one record before and after a change of its fields.
 */
#include <gtest/gtest.h>

#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "content/framework/VeskDataVersion.h"
#include "content/framework/VeskJson.h"
#include "save/OstrelDefaultVersionWrapper.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/PurchaseSaveRecords.h"

namespace mirrowen {

// The same record in two versions of the game.
class Diary final : public VeskItem {
 public:
  std::string m_author;
  int32_t m_page = 0;
  std::vector<Guid> m_places;
  MIRROWEN_RECORD(Diary, VeskItem)
};
MIRROWEN_FIELDS(Diary, FIELD(0, m_author), FIELD(1, m_page), FIELD(2, m_places))

class NextDiary final : public VeskItem {
 public:
  std::string m_author;
  int32_t m_page = 0;
  std::vector<Guid> m_places;
  int32_t m_ribbon = 3;
  MIRROWEN_RECORD(NextDiary, VeskItem)
};
// The numbers must match those of the older class, since data is stored by number. A deprecated
// field keeps its number and is still read, but can't be reached by name.
MIRROWEN_FIELDS(
    NextDiary, FIELD(0, m_author), FIELD(1, m_page).deprecated(), FIELD(2, m_places), FIELD(3, m_ribbon))

namespace {

// Writes its version into the log, so that the order of the runs can be compared as text. It
// reports failure for version 0.99.0 alone.
class Upgrade final : public DataWrapperUpgradeProcessor {
 public:
  Upgrade(const RecordType& type, std::string version, std::string& log)
      : DataWrapperUpgradeProcessor(type, std::move(version)), m_log(log) {}

  bool UpdateData(VeskVersionWrapper&) override {
    m_log += version + ";";
    return version != "0.99.0";
  }

 private:
  // Borrowed from the test, so the log has to exist whenever UpdateData is called.
  std::string& m_log;
};

class VeskDataVersionTest : public testing::Test {
 protected:
  // Whoever ran before may have left its own.
  VeskDataVersionTest() { VeskDataVersion::ClearProcessors(); }
  // Processors left behind would refer to a log that ended with its test.
  ~VeskDataVersionTest() override { VeskDataVersion::ClearProcessors(); }

  // Makes a save that claims to come from the given version and reads it back. The 7 lets a test
  // see that the data itself came through.
  Ref<VeskVersionWrapper> reload(const char* version) {
    Ref<PlayerModelDto> player = make<PlayerModelDto>();
    player->m_attemptsAtCurrentLevel = 7;
    const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(player);
    wrapper->m_version = version;
    std::vector<uint8_t> file = wrapper->ToBuffer();
    file.resize(10000);  // save files are filled up with zeros
    return VeskDataVersion::Unwrap(file, PlayerModelDto::Record);
  }
};

// Each upgrade reads what the older ones have filled in.
TEST_F(VeskDataVersionTest, UpgradesRunFromTheOldestToTheNewest) {
  std::string log;
  // Registered out of order on purpose. For a file of 0.30.0 the versions 0.2 and 0.30.0 are not
  // newer and stay out, 0.31.0 and 0.45.4 run in that order, and the one without a version runs
  // first. It logs just ";", so a run of the purchases' processor would show as one more.
  for (const char* version : {"0.45.4", "0.30.0", "0.2", "0.31.0", ""}) {
    VeskDataVersion::RegisterUpgradeProcessor(make<Upgrade>(PlayerModelDto::Record, version, log));
  }
  VeskDataVersion::RegisterUpgradeProcessor(make<Upgrade>(PurchasesModelDto::Record, "", log));
  const Ref<VeskVersionWrapper> wrapper = reload("0.30.0");
  EXPECT_EQ(log, ";0.31.0;0.45.4;");
  EXPECT_EQ(wrapper->processResult, DataProcessResult::DataUpdated);
  EXPECT_EQ(static_cast<PlayerModelDto&>(*wrapper->m_data).m_attemptsAtCurrentLevel, 7);

  // One for a single reading takes its place among them.
  log.clear();
  // The 0.40 takes part in this call only. The second call logs the registered three again without
  // it.
  VeskDataVersion::Process(*wrapper, {make<Upgrade>(PlayerModelDto::Record, "0.40", log)});
  VeskDataVersion::Process(*wrapper);
  EXPECT_EQ(log, ";0.31.0;0.40;0.45.4;;0.31.0;0.45.4;");
}

TEST_F(VeskDataVersionTest, TheNextVersionMayAddAndRetireFields) {
  const auto diary = make<Diary>();
  diary->m_author = "Ida";
  diary->m_page = 12;
  diary->m_places = {Guid::unique()};
  // Written as one class and read as the other. The ribbon has no entry in the old data and so
  // keeps its default of 3.
  const Ref<VeskVersionWrapper> wrapper =
      VeskDataVersion::Unwrap(VeskDataVersion::Wrap(diary)->ToBuffer(), NextDiary::Record);
  auto& next = static_cast<NextDiary&>(*wrapper->m_data);
  EXPECT_EQ(next.m_author, "Ida");
  EXPECT_EQ(next.m_page, 12) << "an upgrade may still need it";
  EXPECT_EQ(next.m_places, diary->m_places);
  EXPECT_EQ(next.m_ribbon, 3);
  EXPECT_FALSE(next.TryGet<int32_t>("m_page")) << "nobody would ever see what is written there";
}

TEST_F(VeskDataVersionTest, DataIsValidUnlessAProcessorSaysNo) {
  EXPECT_EQ(reload("0.46.0")->processResult, DataProcessResult::DataCorrect);
  std::string log;
  // Newer than the file's 0.46.0, so it runs, and its refusal makes the wrapper invalid.
  VeskDataVersion::RegisterUpgradeProcessor(make<Upgrade>(PlayerModelDto::Record, "0.99.0", log));
  EXPECT_FALSE(reload("0.46.0")->IsValid());
}

TEST_F(VeskDataVersionTest, AFileWithoutTheTableOfItsDataIsNoEmptySave) {
  VeskDataVersion::SetDefaultWrapperType(OstrelDefaultVersionWrapper::Record);
  EXPECT_TRUE(reload("0.46.0")->m_data);
  // Little-endian words: the root offset 8 leads to the table, whose own 4 leads back to the
  // layout at 4. That layout is 4 bytes long and so lists no fields. The buffer is well formed but
  // has no data, which must give null and not a fresh record.
  const uint8_t emptyTable[]{8, 0, 0, 0, 4, 0, 4, 0, 4, 0, 0, 0};
  EXPECT_FALSE(VeskDataVersion::Unwrap(emptyTable, PlayerModelDto::Record)->m_data);
}

TEST_F(VeskDataVersionTest, ReadsTextsWithAndWithoutAWrapper) {
  auto purchases = make<PurchasesModelDto>();
  const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(purchases);
  wrapper->m_version = "0.31.0";
  EXPECT_EQ(VeskDataVersion::UnwrapJson(VeskJson::Write(*wrapper), PurchasesModelDto::Record)->m_version,
            "0.31.0");
  // A text without a wrapper gets one with version "0.0".
  const auto bare = VeskDataVersion::UnwrapJson(VeskJson::Write(*purchases), PurchasesModelDto::Record);
  EXPECT_EQ(bare->m_version, "0.0");
  EXPECT_TRUE(bare->IsValid());
  // The data names no class here, so it is read as the type that was asked for.
  const auto untagged = VeskDataVersion::UnwrapJson(
      R"({"$type": "VeskVersionWrapper", "m_data": {"m_attemptsAtCurrentLevel": 7}})",
      PlayerModelDto::Record);
  EXPECT_EQ(static_cast<PlayerModelDto&>(*untagged->m_data).m_attemptsAtCurrentLevel, 7);
  // Nothing else than what was asked for.
  EXPECT_THROW(VeskDataVersion::UnwrapJson(VeskJson::Write(*wrapper), PlayerModelDto::Record), ContentError);
  EXPECT_THROW(VeskDataVersion::UnwrapJson(VeskJson::Write(*purchases), PlayerModelDto::Record),
               ContentError);
}

}  // namespace
}  // namespace mirrowen
