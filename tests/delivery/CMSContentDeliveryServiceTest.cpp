/*
 * Follows content databases from the net to their use in the game. The service fetches a manifest,
 * downloads the files that it names, and puts them to use at the next start or when the pending
 * manifest is promoted, in this order. A new service on the same device folder stands for a new
 * start of the game. The last fixture adds a player in two A/B tests and checks whose patch of a
 * shared row counts.
 */
#include "analytics/ABTestManager.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/SocialDatabase.h"
#include "delivery/CMSContentDeliveryService.h"
#include "delivery/DeliveryTest.h"
#include "engine/Compression.h"
#include "engine/Hash.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "support/NewerContent.h"

namespace mirrowen {
namespace {

class CMSContentDeliveryServiceTest : public DeliveryTest {
 protected:
  // Makes a service as a start of the game does. A later call finds the files that earlier ones
  // left in the folder.
  Ref<CMSContentDeliveryService> start() const {
    const auto service = make<CMSContentDeliveryService>(folder.path / "device" / "CMS");
    service->InitializeActiveManifest();
    return service;
  }
  void publishVersion(const std::string& version, const std::string& social) {
    // Publishes the manifest alone. The file it describes has to be published separately, so a
    // test can leave it out or put a wrong one there.
    publish(address("manifest.json"), manifestOfNewer(version, social));
  }
  // Dots in the version become underscores, so 1.2.3 is looked up under 1_2_3-latest.
  static std::string address(const std::string& file) {
    std::string version = VersionOfGame;
    std::ranges::replace(version, '.', '_');
    return "https://project.content.invalid/client_api/v1/buckets/cms/release_by_badge/" + version +
           "-latest/entry_by_path/content/?path=" + file;
  }
  // Taken from the manifest that comes with the program, so the tests don't depend on a certain
  // version.
  static inline const std::string VersionOfGame =
      Json::parse(*readFile(programPath("Cms") / "manifest"))["contentVersion"].text();
};

TEST_F(CMSContentDeliveryServiceTest, ANewVersionCountsOnceAllOfItIsThere) {
  Ref<CMSContentDeliveryService> service = start();
  // Nothing is published yet, so there is nothing to fetch.
  EXPECT_FALSE(finish(service->FetchManifest()));
  publishVersion("99.0", "new links");
  ASSERT_TRUE(finish(service->FetchManifest()));
  // The manifest has the checksum of "new links", so this file is refused and no update becomes
  // ready.
  publish(address("social.bytes"), "old links");
  EXPECT_FALSE(finish(service->DownloadContent()));
  EXPECT_FALSE(service->isReadyUpdate());
  publish(address("social.bytes"), "new links");
  EXPECT_TRUE(finish(service->DownloadContent()));
  EXPECT_TRUE(finish(service->FetchManifest()));
  EXPECT_TRUE(service->isReadyUpdate()) << "asking again takes nothing away";
  // An update that is ready still waits for the next start.
  EXPECT_EQ(service->activeManifest().contentVersion, VersionOfGame);

  // From the next start on, until it gets lost.
  service = start();
  EXPECT_EQ(service->activeManifest().contentVersion, "99.0");
  // The newer version changes just the social database; the map still comes from the program's
  // folder.
  EXPECT_EQ(service->GetDatabaseFile("map", "", "")->path, programPath("Cms") / "map");
  const std::filesystem::path delivered = service->GetDatabaseFile("social", "", "")->path;
  EXPECT_EQ(*readFile(delivered), "new links");
  // The published version is already active, so there is nothing new, and the delivered file has
  // to survive the question.
  EXPECT_FALSE(finish(service->FetchManifest()));
  EXPECT_TRUE(std::filesystem::exists(delivered));
  service->DropDatabaseFile("social", "");
  EXPECT_FALSE(std::filesystem::exists(delivered));
  // With the delivered file gone, the one in the program's folder takes its place, and the next
  // start returns to the game's own version.
  EXPECT_EQ(service->GetDatabaseFile("social", "", "")->path, programPath("Cms") / "social");
  EXPECT_EQ(start()->activeManifest().contentVersion, VersionOfGame);
}

TEST_F(CMSContentDeliveryServiceTest, WhatIsFoundDuringADownloadIsFetchedToo) {
  const Ref<CMSContentDeliveryService> service = start();
  const auto find = [&](const std::string& version) {
    publishVersion(version, version + " links");
    ASSERT_TRUE(finish(service->FetchManifest()));
    publish(address("social.bytes"), version + " links");
  };
  find("98.0");
  // The delay holds for the file of 98.0 and is taken away before the next manifest is fetched, so
  // that 99.0 is found while the first download is still under way.
  network->connection.delay = TimeSpan::fromSeconds(5);
  (void)service->DownloadContent();
  network->connection.delay = {};
  find("99.0");
  ASSERT_TRUE(service->isUpdateDownloading());
  clock->advance(TimeSpan::fromSeconds(5));
  EXPECT_TRUE(finish(service->DownloadContent()));
  EXPECT_TRUE(service->isReadyUpdate());
}

TEST_F(CMSContentDeliveryServiceTest, AFullDeviceGoesOnWithWhatItHas) {
  publishVersion("99.0", "new links");
  publish(address("social.bytes"), "new links");
  Ref<CMSContentDeliveryService> service = start();
  ASSERT_TRUE(finish(service->FetchManifest()));
  ASSERT_TRUE(finish(service->DownloadContent()));
  // A folder with the name under which the manifest is first written makes the write fail, as a
  // full disk would.
  const std::filesystem::path inTheWay = folder.path / "device" / "CMS" / "active_manifest.json.new";
  std::filesystem::create_directory(inTheWay);
  service = start();
  EXPECT_EQ(service->activeManifest().contentVersion, VersionOfGame);
  std::filesystem::remove(inTheWay);
  // The failed start didn't lose the update, so it can be promoted once the folder is out of the
  // way.
  ASSERT_TRUE(service->isReadyUpdate());
  service->PromotePendingManifest();
  EXPECT_EQ(service->activeManifest().contentVersion, "99.0");
}

// Whoever gets a newer game may still have what an older one fetched.
TEST_F(CMSContentDeliveryServiceTest, NothingOlderThanTheGameIsUsed) {
  publishVersion("0.1", "old links");
  EXPECT_FALSE(finish(start()->FetchManifest()));
  const std::filesystem::path device = folder.path / "device" / "CMS";
  // The file is there with the right checksum in its name, which leaves the version as the reason
  // to refuse it.
  replaceFile(device / ("social." + checksumOf("old links") + ".bytes"), "old links");
  for (const char* manifest : {"active_manifest.json", "pending_manifest.json"}) {
    replaceFile(device / manifest, manifestOfNewer("0.1", "old links"));
    EXPECT_EQ(start()->activeManifest().contentVersion, VersionOfGame) << manifest;
  }
}

// The disk had no room for the manifest, and the memory wears.
TEST_F(CMSContentDeliveryServiceTest, AForgottenFileIsNotTrusted) {
  publishVersion("99.0", "new links");
  publish(address("social.bytes"), "new links");
  Ref<CMSContentDeliveryService> service = start();
  ASSERT_TRUE(finish(service->FetchManifest()));
  ASSERT_TRUE(finish(service->DownloadContent()));
  std::filesystem::remove(folder.path / "device" / "CMS" / "pending_manifest.json");
  // The damaged file has the right name and the right length, so only its bytes can show that it
  // has to be fetched again.
  replaceFile(folder.path / "device" / "CMS" / ("social." + checksumOf("new links") + ".bytes"), "new l?nks");
  service = start();
  ASSERT_TRUE(finish(service->FetchManifest()));
  ASSERT_TRUE(finish(service->DownloadContent()));
  service->PromotePendingManifest();
  EXPECT_EQ(*readFile(service->GetDatabaseFile("social", "", "")->path), "new links");
}

TEST_F(CMSContentDeliveryServiceTest, AManifestNamesNothingOutsideItsFolder) {
  const auto manifest = [](const std::string& database, const std::string& context) {
    return CMSManifest::read(R"({"contentVersion": "1", "items": [{"databaseId": ")" + database +
                             R"(", "checksum": "1", "context": ")" + context + "\"}]}");
  };
  // Plain names are accepted, so the refusals below are due to the names alone.
  EXPECT_TRUE(manifest("social", "ab"));
  for (const char* name : {"../social", "/social", "a/b", "..", ""}) EXPECT_FALSE(manifest(name, "ab"));
  EXPECT_FALSE(manifest("social", ".."));
  // Text that isn't JSON gives no manifest rather than an exception.
  EXPECT_FALSE(CMSManifest::read("{"));
}

// For a player in two tests that change the same row.
class ContentOfTwoTests : public CMSContentDeliveryServiceTest {
 protected:
  // Sets up one gift link that two tests change. The red variant of nets raises its limit from 3
  // to 5, that of shells from 3 to 7, and the player has red in both.
  void SetUp() override {
    link->m_Id = "welcome";
    link->m_Guid = guidOfPath("welcome");
    // The patches below are written as a pair of old and new value, so the row has to start with
    // their 3.
    link->m_activationLimit = 3;
    CMS::social()->m_giftLinks->Add(link);
    const auto player = make<PlayerModel>();
    Injection::Map<PlayerModel>(player);

    Json manifest = Json::parse(*readFile(programPath("Cms") / "manifest"));
    manifest.set("contentVersion", "99.0");
    Json items = manifest["items"];
    // Lists a file in the manifest and publishes its bytes below ab/, with the variant in the name
    // if there is one: ab/nets.bytes, but ab/social.nets_red.bytes.
    const auto add = [&](const std::string& database, const std::string& variant, std::string_view bytes) {
      Json item = Json::object();
      item.set("databaseId", database);
      item.set("context", "ab");
      item.set("variant", variant);
      item.set("checksum", checksumOf(bytes));
      item.set("byteSize", int64_t(bytes.size()));
      items.add(item);
      publish(address("ab/" + database + (variant.empty() ? "" : "." + variant) + ".bytes"), bytes);
    };
    for (const auto& [test, limit] : {std::pair("nets", 5), std::pair("shells", 7)}) {
      const auto row = make<ABTestDefinition>();
      row->m_Id = test;
      row->m_Guid = guidOfPath(test);
      // The rows are added in the order nets, shells, and this order decides which patch comes
      // last.
      CMS::settings()->m_abTestDefinitions->Add(row);
      const auto variant = [&](const std::string& name, int newLimit) {
        return R"({"m_variantId": ")" + name + R"(", "m_items": [{"m_itemGuid": ")" +
               link->m_Guid.toString() + R"(", "m_jsonPatch": "{\"m_activationLimit\": [3, )" +
               std::to_string(newLimit) + R"(]}"}]})";
      };
      add(test,
          "",
          textOf(gzip(R"({"m_variants": [)" + variant("red", limit) + "," + variant("blue", 9) + "]}")));
    }
    // One file for each test and one for both together. Their bytes are just their names, as the
    // test looks at which file is chosen and not at what is in it.
    for (const char* variants : {"nets_red", "shells_red", "C_nets_red_shells_red"})
      add("social", variants, variants);
    manifest.set("items", items);
    publish(address("manifest.json"), manifest.write());
    Ref<CMSContentDeliveryService> service = start();
    ASSERT_TRUE(finish(service->FetchManifest()));
    ASSERT_TRUE(finish(service->DownloadContent()));
    // The second start makes the downloaded version the active one.
    service = start();
    Injection::Map<CMSContentDeliveryService>(service);

    // The player entered shells first, against the order of the table. Both states have the same
    // time, so that can't decide either.
    for (const char* test : {"shells", "nets"}) {
      const auto state = make<TestStateDto>();
      state->m_testId = test;
      state->m_variantId = "red";
      state->m_timestamp = DateTime(2026, 1, 1);
      player->abTest.AddTestState(state);
    }
  }

  const Ref<GiftLinkDefinition> link = make<GiftLinkDefinition>();
};

TEST_F(ContentOfTwoTests, IsThatOfTheLastInTheContentsTableWhicheverCameFirst) {
  EXPECT_TRUE(applyABTests(*CMSService::SharedInstance()));
  // Shells comes last in the table, so its 7 replaces the 5 of nets.
  EXPECT_EQ(link->m_activationLimit, 7);
}

TEST_F(ContentOfTwoTests, ComesInOneFileForBoth) {
  CMSLoader& loader = CMSService::SharedInstance()->loader();
  AddTestDatabasePatches(loader);
  ASSERT_TRUE(loader.GetPatchLookup("social"));
  // The file for both tests is preferred to the two that each cover one.
  EXPECT_EQ(loader.GetPatchLookup("social")->variant, "C_nets_red_shells_red");
}

}  // namespace
}  // namespace mirrowen
