/*
 * Checks how packages of assets are fetched, kept and shown, first with the delivery service alone
 * and then in a whole game. With the service alone, a download or a promoted manifest changes what
 * the asset folder shows once InitializeAssetCatalog has run. The game tests start a player
 * without the hill's package and follow the download window, the story and the town that is built
 * anew. Manifests of version 99 play the part of content published after the game.
 */
#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/data/packages/PackageDatabase.h"
#include "delivery/AssetBundleContentDeliveryService.h"
#include "delivery/ContentDownloadPopUp.h"
#include "delivery/ContentNetwork.h"
#include "delivery/DeliveryTest.h"
#include "delivery/PackageDownloadManager.h"
#include "engine/Console.h"
#include "engine/canvas/Button.h"
#include "meta/bubbles/MapProgressionBubbleController.h"
#include "meta/story/ProgressionManager.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

// Needs all of it, at one level.
struct NeedsAll : IContentDeliveryRequiredFileResolver {
  // Files are needed at this level alone, so a test changes it to move the need from one level to
  // the other.
  RequirementType level = RequirementType::Immediate;
  int32_t RequiredPackageIndex() const override { return 0; }
  bool Resolve(const OstrelAssetBundleManifestEntry&, RequirementType asked) const override {
    return asked == level;
  }
};

class AssetDeliveryTest : public DeliveryTest {
 protected:
  AssetDeliveryTest() { service->SetRequirementResolver(&needed); }
  // The asset folder is shared by the whole program and would otherwise still point into this
  // test's device.
  ~AssetDeliveryTest() override { setAssetFolder(programPath("assets")); }

  // Publishes the asset under the version and file name that the game's manifest gives it. An
  // asset that isn't listed there publishes nothing.
  void publishAsset(const std::string& asset) {
    for (const auto& entry : manifest->entries) {
      if (entry.asset == asset)
        publish(AssetBundleContentDeliveryService::AddressOf(manifest->contentVersion, entry.filename),
                *readFile(programPath("assets") / asset));
    }
  }
  bool isShown(const char* asset) const { return std::filesystem::exists(assetPath(asset)); }
  // Makes another service on the same folder, which finds what a new start would find.
  std::string versionAtTheNextStart() const {
    return make<AssetBundleContentDeliveryService>(packages, AssetBundleQualityBand::HighQuality)
        ->contentVersion();
  }

  const std::filesystem::path packages = folder.path / "device" / "AssetBundle";
  const Ref<OstrelAssetBundleManifest> manifest =
      OstrelAssetBundleManifest::read(*readFile(programPath("Cms") / "packages.json"));
  const Ref<AssetBundleContentDeliveryService> service =
      make<AssetBundleContentDeliveryService>(packages, AssetBundleQualityBand::HighQuality);
  NeedsAll needed;
};

TEST_F(AssetDeliveryTest, GoesOnWhereItWasCutOff) {
  service->InitializeAssetCatalog();
  // The quay comes with the game, while the hill has to be fetched first.
  EXPECT_FALSE(isShown("map/hill.json"));
  EXPECT_TRUE(isShown("map/quay.json"));
  EXPECT_EQ(service->highestDownloadedPackageIndex(), 0);
  EXPECT_FALSE(service->HasRequiredContentForPackageId("Hill"));

  publishAsset("map/hill.json");
  Ref<ContentDownloadQueue> download = service->DownloadContent(RequirementType::Immediate);
  // The template is still missing on the net, so the download fails, though not for want of space.
  EXPECT_FALSE(finish(download->WhenEnded()));
  EXPECT_GT(download->progress(), 0.9f);
  EXPECT_FALSE(download->hasNoDiskSpace());

  publishAsset("templates/map/Hill.json");
  network->connection.delay = TimeSpan::fromSeconds(2);
  download = service->DownloadContent(RequirementType::Immediate);
  // The file that arrived the first time is kept, so the template is the only one left to fetch.
  EXPECT_EQ(download->GetItems().size(), 1u);
  worker->finish();
  clock->advance(TimeSpan::fromSeconds(1));
  world->runFrame({});
  // One of the two seconds has passed, and half of the progress is shown.
  EXPECT_FLOAT_EQ(download->progress(), 0.5f);
  clock->advance(TimeSpan::fromSeconds(1));
  EXPECT_TRUE(finish(download->WhenEnded()));
  EXPECT_TRUE(service->HasRequiredContentForPackageId("Hill"));
  service->InitializeAssetCatalog();
  EXPECT_TRUE(isShown("map/hill.json"));
  // Nothing is left to fetch, so the index has no bound any more, where it was 0 before.
  EXPECT_EQ(service->highestDownloadedPackageIndex(), INT32_MAX);
}

TEST_F(AssetDeliveryTest, TheTownShowsNothingThatHasWornOut) {
  publishAsset("map/hill.json");
  publishAsset("templates/map/Hill.json");
  ASSERT_TRUE(finish(service->DownloadContent(RequirementType::Immediate)->WhenEnded()));
  // The files keep their length and lose their bytes, so their size doesn't give the damage away.
  for (const auto& file : std::filesystem::directory_iterator(packages))
    replaceFile(file.path(), std::string(file.file_size(), '?'));
  service->InitializeAssetCatalog();
  // The first catalog still counts the worn files. By the second the damage is known, and the town
  // goes back to package 0.
  EXPECT_EQ(service->activePackageIndex(), INT32_MAX);
  service->InitializeAssetCatalog();
  EXPECT_EQ(service->activePackageIndex(), 0);
  EXPECT_FALSE(isShown("map/hill.json"));
  EXPECT_EQ(service->highestDownloadedPackageIndex(), 0);
}

TEST_F(AssetDeliveryTest, WhatIsNeededNowEndsWhatCanWait) {
  needed.level = RequirementType::Background;
  const Ref<ContentDownloadQueue> later = service->DownloadContent(RequirementType::Background);
  const Async<bool> waiting = later->WhenEnded();
  // Asking again at the same level joins the download that is under way.
  EXPECT_EQ(service->DownloadContent(RequirementType::Background), later);
  needed.level = RequirementType::Immediate;
  EXPECT_NE(service->DownloadContent(RequirementType::Immediate), later);
  // The immediate download replaces the one in the background, whose waiting callers are told
  // false instead of being left waiting.
  EXPECT_FALSE(finish(waiting));
  EXPECT_EQ(later->result(), ExecutionQueueResult::Aborted);
}

TEST_F(AssetDeliveryTest, AFullDeviceSaysHowMuchIsMissing) {
  publishAsset("map/hill.json");
  publishAsset("templates/map/Hill.json");
  // A file where the folder should be makes it impossible to store anything, which is reported as
  // a lack of space.
  replaceFile(packages, "in the way");
  const Ref<ContentDownloadQueue> download = service->DownloadContent(RequirementType::Immediate);
  EXPECT_FALSE(finish(download->WhenEnded()));
  EXPECT_TRUE(download->hasNoDiskSpace());
  // Nothing could be stored, so the missing size is that of the whole download.
  EXPECT_EQ(download->missingSize(), download->size());
}

TEST_F(AssetDeliveryTest, KeepsAssetsThatTheNextGameComesWithout) {
  const std::string quay = *readFile(programPath("assets") / "map/quay.json");
  // Names the same bytes under another file name and publishes no such file, so the quay that
  // comes with the game has to serve as its source.
  publish(AssetBundleContentDeliveryService::AddressOf("", "manifest.json"),
          R"({"contentVersion": "99.0.0", "entries": [{"asset": "map/quay.json", "filename": "quay.1.bytes",
              "storageType": 1, "computedHash": ")" +
              checksumOf(quay) + "\", \"fileSize\": " + std::to_string(quay.size()) + "}]}");
  EXPECT_TRUE(finish(service->FetchManifest()));
  service->PromotePendingManifest();
  service->InitializeAssetCatalog();
  EXPECT_EQ(service->contentVersion(), "99.0.0");
  // The asset folder holds a link into the packages, which shows the file that is really used.
  const std::filesystem::path shown = std::filesystem::read_symlink(assetPath("map/quay.json"));
  EXPECT_EQ(shown.filename(), "quay.1.bytes");
  EXPECT_EQ(readFile(shown), quay);
  EXPECT_EQ(versionAtTheNextStart(), "99.0.0") << "older files are gone";

  // A version without entries no longer needs the quay, but its file may go only when the catalog
  // is read again.
  publish(AssetBundleContentDeliveryService::AddressOf("", "manifest.json"),
          R"({"contentVersion": "99.1.0", "entries": []})");
  EXPECT_TRUE(finish(service->FetchManifest()));
  service->PromotePendingManifest();
  EXPECT_TRUE(isShown("map/quay.json")) << "the town still shows it";
  // Taken before the catalog is read again, because this same path must lead to the quay after the
  // file behind it is deleted.
  const std::filesystem::path whereTheGameReads = assetPath("map/quay.json");
  service->InitializeAssetCatalog();
  EXPECT_FALSE(std::filesystem::exists(shown));
  EXPECT_TRUE(readFile(whereTheGameReads) == quay);
}

TEST_F(AssetDeliveryTest, NothingOlderThanTheGameIsUsed) {
  replaceFile(packages / "active_manifest.json", R"({"contentVersion": "0.1", "entries": []})");
  EXPECT_EQ(versionAtTheNextStart(), manifest->contentVersion);
}

// A download may go on while the town is built anew, when nobody says what is needed.
TEST_F(AssetDeliveryTest, ANewerVersionTakesNothingAway) {
  publishAsset("map/hill.json");
  publishAsset("templates/map/Hill.json");
  const Ref<ContentDownloadQueue> download = service->DownloadContent(RequirementType::Immediate);
  ASSERT_TRUE(finish(download->WhenEnded()));
  service->InitializeAssetCatalog();
  // The new version names a file for the hill that isn't published, so the one fetched before is
  // all there is.
  publish(AssetBundleContentDeliveryService::AddressOf("", "manifest.json"),
          R"({"contentVersion": "99.0.0", "entries": [{"asset": "map/hill.json", "filename": "hill.2.bytes",
              "storageType": 2, "fileSize": 1}]})");
  EXPECT_TRUE(finish(service->FetchManifest()));
  service->SetRequirementResolver(nullptr);
  service->PromotePendingManifest();
  service->InitializeAssetCatalog();
  EXPECT_TRUE(isShown("map/hill.json"));
}

// An older version that is published in its place often has the same files.
TEST_F(AssetDeliveryTest, WhatOnlyAnOlderVersionStillHasIsThere) {
  const std::string hill = *readFile(programPath("assets") / "map/hill.json");
  const auto publishHill = [&](const char* version) {
    publish(AssetBundleContentDeliveryService::AddressOf("", "manifest.json"),
            std::string(R"({"contentVersion": ")") + version +
                R"(", "entries": [{"asset": "map/hill.json", "filename": "hill.2.bytes", "storageType": 2,
                "computedHash": ")" +
                checksumOf(hill) + "\", \"fileSize\": " + std::to_string(hill.size()) + "}]}");
  };
  // Becomes the active version although its file was not published under 99.1.0.
  publishHill("99.1.0");
  ASSERT_TRUE(finish(service->FetchManifest()));
  service->PromotePendingManifest();
  publishHill("99.0.0");
  // Published under the older version alone. Name and checksum are the same in both, so it also
  // meets the need of the active one.
  publish(AssetBundleContentDeliveryService::AddressOf("99.0.0", "hill.2.bytes"), hill);
  EXPECT_TRUE(finish(service->DownloadNow()));
  EXPECT_FALSE(service->DoesRequireContentDownload(RequirementType::Immediate));
}

TEST_F(AssetDeliveryTest, AManifestNamesNothingOutsideItsFolder) {
  const auto isRead = [](const std::string& asset, const std::string& file) {
    return OstrelAssetBundleManifest::read(R"({"contentVersion": "1", "entries": [{"asset": ")" + asset +
                                           R"(", "filename": ")" + file + "\"}]}") != nullptr;
  };
  EXPECT_TRUE(isRead("map/hill.json", "hill.1.bytes"));
  for (const char* asset : {"../hill.json", "/hill.json", "map/../../hill.json", ""})
    EXPECT_FALSE(isRead(asset, "hill.1.bytes")) << asset;
  // An asset may lie in a subfolder, but its file name may not have one and has to end in .bytes.
  for (const char* file : {"../hill.bytes", "map/hill.bytes", "hill.json", ""})
    EXPECT_FALSE(isRead("map/hill.json", file)) << file;
}

// The story goes up the hill, whose package could not be fetched until then.
class PlayerWithoutPackage : public InstalledGame {
 protected:
  PlayerWithoutPackage() {
    // Has to be set before start, which builds the game with these settings.
    settings = "delivery.packages=true\ntutorials.enabled=false";
    start();
    waitForGreeting();
    popup<WelcomePopup>()->Close();
    frames(60);
  }
  // Copies the files whose name contains this part from the program's net to the device's. Case
  // counts, so "hill." and "Hill." pick different files. None may be published twice, because
  // copy_file throws if the target exists.
  void publishFiles(const std::string& part) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(programPath("net"))) {
      const std::filesystem::path path = device.net / file.path().lexically_relative(programPath("net"));
      if (!file.is_regular_file() || path.filename().string().find(part) == std::string::npos) continue;
      std::filesystem::create_directories(path.parent_path());
      std::filesystem::copy_file(file.path(), path);
    }
  }
  // Publishes the assets in the game's package manifest as version 99.0.0. A line break added to
  // each file changes its checksum, and with it the file name, so nothing that is already on the
  // device passes for the new content.
  void publishNewer() {
    Json manifest = Json::parse(*readFile(programPath("Cms") / "packages.json")), entries = Json::list();
    const auto publish = [this](const std::string& badge, const std::string& file, const std::string& bytes) {
      const std::string url = AssetBundleContentDeliveryService::AddressOf(badge, file);
      replaceFile(device.net / url.substr(std::string("https://").size()), bytes);
    };
    for (Json entry : manifest["entries"].elements()) {
      const std::string bytes = *readFile(programPath("assets") / entry["asset"].text()) + "\n";
      entry.set("filename", checksumOf(bytes) + ".bytes");
      entry.set("computedHash", checksumOf(bytes));
      entry.set("fileSize", int64_t(bytes.size()));
      publish("99.0.0", entry["filename"].text(), bytes);
      entries.add(entry);
    }
    manifest.set("entries", entries);
    manifest.set("contentVersion", "99.0.0");
    publish("", "manifest.json", manifest.write());
  }
  template <class Done>
  bool until(Done isDone) {
    // The limit of 2000 frames lets the caller fail with its own check if the condition isn't met.
    for (int i = 0; i < 2000 && !isDone(); ++i) frames(1);
    return isDone();
  }
};

TEST_F(PlayerWithoutPackage, FetchesItAndGoesOnWithTheStory) {
  // Looked up at each use, because the town that is built anew brings its own manager, and there
  // may be none in between.
  const auto progression = [] { return Injection::Get<ProgressionManager>(); };
  EXPECT_TRUE(progression()->RequireStoryAssets());
  // Its last talk costs nothing, and leads to the day behind the hill.
  progression()->ForceProgressionToAddress("11.Outro");
  const auto bubble = [this] { return app.world().root().findBelow<MapProgressionBubbleController>(); };
  ASSERT_TRUE(until([&] { return bubble() && bubble()->m_button->interactable(); }));
  const auto* talk = progression()->currentStoryNode();
  bubble()->m_button->click();
  frames(60);
  // The click must not move the story on, since the next day needs the hill that isn't there yet.
  EXPECT_EQ(progression()->currentStoryNode(), talk);
  ASSERT_TRUE(
      until([&] { return popup<ContentDownloadPopUp>() && popup<ContentDownloadPopUp>()->isShown(); }));

  using State = ContentDownloadPopUp::DisplayState;
  // Presses the prompt and waits for the outcome. The window is either gone or shows something
  // other than a download.
  const auto tryAgain = [&] {
    popup<ContentDownloadPopUp>()->OnClickPrompt();
    return until([&] {
      const auto* asked = popup<ContentDownloadPopUp>();
      return !asked || asked->displayState() != State::Downloading;
    });
  };
  // The first try finds nothing on the net and the second just the "hill." files. Each failure is
  // followed by publishing one more part, so the third try can succeed.
  for (const char* arrives : {"hill.", "Hill."}) {
    ASSERT_TRUE(tryAgain());
    EXPECT_EQ(popup<ContentDownloadPopUp>()->displayState(), State::Failed);
    publishFiles(arrives);
  }
  ASSERT_TRUE(tryAgain());
  // The town is built anew with the hill in it.
  EXPECT_TRUE(until([&] {
    // While the town is being built these may be null, so each is checked before it is used.
    const auto* packages = Injection::Get<PackageDownloadManager>();
    return packages && !popup<ContentDownloadPopUp>() && progression() && progression()->currentStoryNode() &&
           packages->HasAllContentForPackageIndex(1);
  }));
  EXPECT_TRUE(progression()->RequireStoryAssets());
}

TEST_F(PlayerWithoutPackage, GetsWhatWasPublishedInItsPlace) {
  Injection::Get<ProgressionManager>()->ForceProgressionToAddress("12.1");
  // This address lies behind the hill, so asking for its assets reports that they are missing and
  // brings up the window.
  EXPECT_FALSE(Injection::Get<ProgressionManager>()->RequireStoryAssets());
  ASSERT_TRUE(
      until([&] { return popup<ContentDownloadPopUp>() && popup<ContentDownloadPopUp>()->isShown(); }));
  // The net now has the newer version and not the game's own, so the prompt can succeed only by
  // taking up that one.
  publishNewer();
  popup<ContentDownloadPopUp>()->OnClickPrompt();
  EXPECT_TRUE(until([] {
    const auto* progression = Injection::Get<ProgressionManager>();
    return progression && progression->currentStoryNode() &&
           std::filesystem::exists(assetPath("map/hill.json"));
  }));
  EXPECT_EQ(Injection::Need<AssetBundleContentDeliveryService>().contentVersion(), "99.0.0");
}

// As the bell of an event's board, which is hung up while the game starts.
TEST_F(PlayerWithoutPackage, IsAskedOnceForWhatTheStartMisses) {
  // Stands for a feature that needs the hill's package. It owns the definition, so the pointer it
  // hands out is good for as long as it lives.
  struct Bell final : IFeaturePackageDependentItem {
    std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override {
      return {package.get()};
    }
    const Ref<FeaturePackageDefinition> package = make<FeaturePackageDefinition>();
  } bell;
  bell.package->m_Id = "hill";
  publishFiles("hill.");
  publishFiles("Hill.");
  const auto start = make<Object>();
  // Waits for the console line about the change to this state, and asks for the package at that
  // moment, in the middle of the start.
  Console::written().add(*start, [&bell](const ConsoleEntry& entry) {
    if (entry.text.ends_with("to mirrowen::MetaStateInitializeLiveOpDependencies"))
      EXPECT_FALSE(Injection::Need<PackageDownloadManager>().RequireItem(bell));
  });
  app.said.raise("reload");
  // The game isn't up yet, so the window comes on the loading screen.
  ASSERT_TRUE(until([] { return popupOnLoadingScreen<ContentDownloadPopUp>(); }));
  frames(60);
  popupOnLoadingScreen<ContentDownloadPopUp>()->OnClickPrompt();
  waitForGreeting();
  // What was fetched during the start must not be asked for a second time in the game.
  EXPECT_FALSE(popup<ContentDownloadPopUp>());
  EXPECT_TRUE(Injection::Get<PackageDownloadManager>()->RequireItem(bell));
}

TEST_F(PlayerWithoutPackage, SeesANewerOneThatCameInTime) {
  publishNewer();
  const auto comeBack = [this] {
    // The command counts in minutes. After 61 of them the game greets the player anew.
    app.said.raise("away 61");
    frames(5);
    waitForGreeting();
  };
  comeBack();
  // The reference is used across the second return, so it relies on a service that stays while the
  // game is built anew.
  const auto& assets = Injection::Need<AssetBundleContentDeliveryService>();
  // The first return finds the newer version. The test waits until its files have come in the
  // background, while the game still runs with the old one.
  ASSERT_TRUE(until([&] {
    return assets.pendingManifest() && !assets.DoesRequireContentDownload(RequirementType::Background);
  }));
  Injection::Get<ProgressionManager>()->ForceProgressionToAddress("12.1");
  comeBack();
  // The second return puts the waiting version to use, so the story behind the hill has its
  // assets.
  EXPECT_EQ(assets.contentVersion(), "99.0.0");
  EXPECT_TRUE(std::filesystem::exists(assetPath("map/hill.json")));
  EXPECT_TRUE(Injection::Get<ProgressionManager>()->RequireStoryAssets());
}

}  // namespace
}  // namespace mirrowen
