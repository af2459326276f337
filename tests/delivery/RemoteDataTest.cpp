/*
 * Tests the download of the remote content file and its merge into the content tables. update()
 * runs one download to its end and copy() reads what it left on disk, which mergeRemoteData then
 * lays over the rows the game came with. The last test chains all of it over many starts:
 * download, fresh content, merge, then a correction from title data, so the correction wins over
 * the remote row and the remote row over the game's own.
 */
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/ContentRemoteData.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/PricePointDefinitions.h"
#include "delivery/DeliveryTest.h"
#include "delivery/QuickFixResolver.h"
#include "delivery/RemoteData.h"
#include "engine/Hash.h"
#include "engine/Random.h"
#include "services/backend/Backend_TitleDataWrapper.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

class RemoteDataTest : public DeliveryTest {
 protected:
  // Starts the queue item and keeps the test's loop running until it has stopped. Anything but
  // Success counts as false.
  bool update() {
    const auto item = make<UpdateRemoteCmsDataQueueItem>();
    item->Start();
    runUntil([&] { return !item->isRunning(); });
    return item->result() == ExecutionQueueResult::Success;
  }
  // A file that isn't there reads as an empty string.
  static std::string copy() { return readFile(remoteDataFile()).value_or(""); }
  static Ref<ABTestDefinition> test(const std::string& id, const std::string& guid) {
    const auto row = make<ABTestDefinition>();
    row->m_Id = id;
    row->m_Guid = guidOfPath(guid);
    return row;
  }
  static constexpr const char* latest = "https://data.invalid/Default/Data.bytes";
};

TEST_F(RemoteDataTest, KeepsTheNewestFileThatIsMeantForThisVersion) {
  EXPECT_FALSE(update());
  // The latest file asks for version 99.0, so the manifest decides. Only b/Data.bytes is served,
  // so the copy "old" shows that the entry for 0.2.0 was picked over 0.1.9 and 99.0.
  publish(latest, "new", R"({"x-amz-meta-version": "99.0"})");
  publish("https://data.invalid/Default/manifest.json",
          R"({"0.1.9": "a/Data.bytes", "0.2.0": "b/Data.bytes", "99.0": "c/Data.bytes"})");
  publish("https://data.invalid/Default/b/Data.bytes", "old");
  EXPECT_TRUE(update());
  EXPECT_EQ(copy(), "old");

  // The latest file now suits this game and is taken, though the manifest still lists others.
  publish(latest, "newer", R"({"x-amz-meta-version": "0.1"})");
  EXPECT_TRUE(update());
  EXPECT_EQ(copy(), "newer");

  // Cut off on its way.
  publish(latest, "newe", R"({"x-amz-meta-hash": "0123"})");
  // The hash doesn't fit the content, so the update fails and the copy from before stays. Being
  // offline leaves it alone in the same way.
  EXPECT_FALSE(update());
  network->connection.state = BackendConnection::State::Offline;
  EXPECT_FALSE(update());
  EXPECT_EQ(copy(), "newer");
}

TEST_F(RemoteDataTest, AFaultyListOfVersionsCountsForNothing) {
  publish(latest, "new", R"({"x-amz-meta-version": "99.0"})");
  // The key "0.1" makes the list unusable, even though the file it names is served. The update
  // falls back to the folder named after the game's own version.
  publish("https://data.invalid/Default/manifest.json", R"({"0.1": "a/Data.bytes"})");
  publish("https://data.invalid/Default/a/Data.bytes", "faulty");
  publish("https://data.invalid/Default/" MIRROWEN_VERSION "/Data.bytes", "own");
  EXPECT_TRUE(update());
  EXPECT_EQ(copy(), "own");
}

TEST_F(RemoteDataTest, ItsRowsTakeThePlaceOfThoseWithTheSameIdentity) {
  auto& table = *CMS::settings()->m_abTestDefinitions;
  table.Add(test("known", "known"));
  table.Add(test("other", "other"));
  const auto data = make<ContentRemoteData>();
  // One without an id or a guid, which no table takes, costs the player no start.
  const auto nameless = make<ABTestDefinition>();
  // Of these four rows the nameless one is skipped, "known" replaces its namesake and "new" is
  // added. The last has the id of one row and the guid of another, fits neither and is left out.
  // The table thus goes from 2 rows to 3.
  data->m_settings_abTests = {nameless, test("known", "known"), test("new", "new"), test("other", "known")};
  // Only the remote row has this flag set, which tells it from the one it replaces.
  data->m_settings_abTests[1]->m_assignmentEnabled = true;
  replaceFile(remoteDataFile(), textOf(data->ToBuffer()));
  mergeRemoteData(*CMSService::SharedInstance());
  EXPECT_EQ(table.Count(), 3u);
  EXPECT_TRUE(table.GetById("known")->m_assignmentEnabled);
  EXPECT_EQ(table.GetById("other")->guid(), guidOfPath("other"));

  // A file that can't be read as a record leaves the table as it was, without an exception.
  replaceFile(remoteDataFile(), "no record at all");
  mergeRemoteData(*CMSService::SharedInstance());
  EXPECT_EQ(table.Count(), 3u);
}

// A price changes over the net, for this game or only for newer ones. Some files are cut off on their way, or
// wear out, the connection comes and goes, and the backend corrects what can't wait.
//
//   SEED=7 ./test --gtest_filter='RemoteDataTest.*'
TEST_F(RemoteDataTest, EachStartHasTheLastSoundPrice) {
  Random chance{uint64_t(wish("SEED", 1))};
  const auto flip = [&](int32_t of) { return chance.between(0, of) == 0; };
  const auto costing = [](int32_t cents) {
    const auto price = make<StorePricePointDefinition>();
    price->m_Id = "price";
    price->m_Guid = guidOfPath("price");
    price->m_valueInUsdCents = cents;
    return price;
  };
  const auto titleData = make<Backend_TitleDataWrapper>();
  Injection::Map<ITitleDataProvider>(titleData);
  constexpr int32_t ofGame = 100;
  // The expected state: published is the price the latest file would bring, or 0 if that file is
  // of no use to this game, and known is the price a start should show without a correction.
  int32_t published = 0, known = ofGame;
  for (int start = 0; start < 40 && !HasFailure(); ++start) {
    if (flip(2)) {
      const auto data = make<ContentRemoteData>();
      // Remote prices begin at 101, so they can't be mistaken for the game's own 100.
      const int32_t cents = chance.between(101, 1000);
      data->m_monetisation_pricePoints = {costing(cents)};
      const bool isForNewer = flip(4), isCutOff = flip(4);
      publish(latest,
              textOf(data->ToBuffer()),
              std::string(R"({"x-amz-meta-version": ")") + (isForNewer ? "99.0" : "0.1") +
                  (isCutOff ? R"(", "x-amz-meta-hash": "0123"})" : "\"}"));
      // No manifest is published in this test, so a file for newer games brings nothing, just like
      // one whose hash is wrong.
      published = isForNewer || isCutOff ? 0 : cents;
    }
    if (flip(8)) {
      // This comes before the update, so a start that is online with a good file repairs the copy
      // at once. Otherwise the game's own price holds until a later update succeeds.
      replaceFile(remoteDataFile(), "worn out");
      known = ofGame;
    }
    const bool isOnline = !flip(4);
    network->connection.state =
        isOnline ? BackendConnection::State::Online : BackendConnection::State::Offline;
    if (isOnline && published > 0) known = published;
    EXPECT_EQ(update(), isOnline && published > 0);

    // Each start gets fresh content with the game's own row in it. The merge has to follow that,
    // as it replaces the row with the same id and guid, and the correction has to follow the
    // merge, or the remote row would cover it.
    CMSService::Dispose();
    CMSService::Initialize();
    CMS::monetisation()->m_pricePoints->Add(costing(ofGame));
    mergeRemoteData(*CMSService::SharedInstance());
    const int32_t corrected = flip(4) ? chance.between(1, 100) : 0;
    const std::string correction =
        R"({"m_csvData": "Container:monetisation.pricePoints\nObject ID,m_valueInUsdCents\nprice,)" +
        std::to_string(corrected) + "\"}";
    // Without a correction a broken text is delivered instead. It takes the place of the
    // correction from the start before and must change nothing.
    titleData->LoadRemoteTitleData({{"quickFix:1", corrected ? correction : "{ cut off"}}, {});
    QuickFixResolver(*CMSService::SharedInstance()).LoadAndResolve();
    const auto& price =
        dynamic_cast<const StorePricePointDefinition&>(*CMS::monetisation()->m_pricePoints->GetById("price"));
    EXPECT_EQ(price.m_valueInUsdCents, corrected ? corrected : known) << "at start " << start;
  }
}

}  // namespace
}  // namespace mirrowen
