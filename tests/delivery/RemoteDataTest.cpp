#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/ContentRemoteData.h"
#include "content/data/settings/SettingsDatabase.h"
#include "delivery/DeliveryTest.h"
#include "delivery/RemoteData.h"
#include "engine/Hash.h"

namespace mirrowen {
namespace {

class RemoteDataTest : public DeliveryTest {
 protected:
  bool update() {
    const auto item = make<UpdateRemoteCmsDataQueueItem>();
    item->Start();
    runUntil([&] { return !item->isRunning(); });
    return item->result() == ExecutionQueueResult::Success;
  }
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
  publish(latest, "new", R"({"x-amz-meta-version": "99.0"})");
  publish("https://data.invalid/Default/manifest.json",
          R"({"0.1.9": "a/Data.bytes", "0.2.0": "b/Data.bytes", "99.0": "c/Data.bytes"})");
  publish("https://data.invalid/Default/b/Data.bytes", "old");
  EXPECT_TRUE(update());
  EXPECT_EQ(copy(), "old");

  publish(latest, "newer", R"({"x-amz-meta-version": "0.1"})");
  EXPECT_TRUE(update());
  EXPECT_EQ(copy(), "newer");

  // Cut off on its way.
  publish(latest, "newe", R"({"x-amz-meta-hash": "0123"})");
  EXPECT_FALSE(update());
  network->connection.state = BackendConnection::State::Offline;
  EXPECT_FALSE(update());
  EXPECT_EQ(copy(), "newer");
}

TEST_F(RemoteDataTest, ItsRowsTakeThePlaceOfThoseWithTheSameIdentity) {
  auto& table = *CMS::settings()->m_abTestDefinitions;
  table.Add(test("known", "known"));
  table.Add(test("other", "other"));
  const auto data = make<ContentRemoteData>();
  data->m_settings_abTests = {test("known", "known"), test("new", "new"), test("other", "known")};
  data->m_settings_abTests[0]->m_assignmentEnabled = true;
  replaceFile(remoteDataFile(), textOf(data->ToBuffer()));
  mergeRemoteData(*CMSService::SharedInstance());
  EXPECT_EQ(table.Count(), 3u);
  EXPECT_TRUE(table.GetById("known")->m_assignmentEnabled);
  EXPECT_EQ(table.GetById("other")->guid(), guidOfPath("other"));

  replaceFile(remoteDataFile(), "no record at all");
  mergeRemoteData(*CMSService::SharedInstance());
  EXPECT_EQ(table.Count(), 3u);
}

}  // namespace
}  // namespace mirrowen
