/*
 * Plays random days on a simulated device, for two delivery services that share one driver. play()
 * sets up a day, lets step() pick the events, then publishes what still waits and expects the
 * device to settle on the latest release. The derived fixtures supply the form of a release, the
 * start of the service and the checks in look(). The checks judge by `fetched`, `last` and
 * `hasAll`, so an event that permits a second fetch, a step back or a new wait has to reset the
 * matching record. The choices are drawn from `chance`, so SEED selects the run.
 */
#include <sys/resource.h>

#include <algorithm>
#include <csignal>

#include "content/data/conditions/PlayerConditions.h"
#include "content/data/packages/PackageDatabase.h"
#include "delivery/AssetBundleContentDeliveryService.h"
#include "delivery/CMSContentDeliveryService.h"
#include "delivery/DeliveryTest.h"
#include "delivery/PackageDownloadManager.h"
#include "engine/Hash.h"
#include "engine/Random.h"
#include "services/backend/Backend_TitleDataWrapper.h"
#include "shell/MetaLoopStates.h"
#include "support/FakePlayer.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;

// Nothing can be written any more, whoever tries. There may still be folders, links and empty files.
void setDiskFull(bool isFull) {
  // By default this signal ends the process when a write passes the limit. Ignored, it lets the
  // write fail with an error that the code under test can handle.
  std::signal(SIGXFSZ, SIG_IGN);
  // Only the soft limit drops to 0. The hard one stays unlimited, because a process may raise its
  // soft limit again only as far as the hard one.
  const rlimit limit{isFull ? 0 : RLIM_INFINITY, RLIM_INFINITY};
  setrlimit(RLIMIT_FSIZE, &limit);
}

// Somebody plays while newer content is published file by file, withdrawn for a while or for good, and
// published anew for the same version, while the connection comes and goes, the disk is full, its files wear
// out, and the game is killed. They never go back to older content, fetch nothing twice, and have the newest
// in the end.
//
//   SEED=7 DAYS=1000 ./test --gtest_filter='*PublishingTest.*'
class PublishingTest : public DeliveryTest {
 protected:
  // The limit holds for the whole process, so a test that ends with a full disk would leave later
  // tests unable to write.
  ~PublishingTest() override { setDiskFull(false); }

  // Puts a new release into `toPublish` and makes it `newest`. Nothing reaches the network until
  // publishNext() picks it.
  virtual void release() = 0;
  // Writes a manifest under this name into the device folder, with some of its files missing,
  // before the service first starts.
  virtual void leave(const char* name) = 0;
  virtual void start() = 0;
  // Returns at once while the previous opening is still busy, so step() may call it at any moment.
  virtual void openTown() = 0;
  virtual void look() = 0;
  // Reads `last`, which may be null after damage or a wait. play() therefore calls look() just
  // before, which sets it.
  virtual void expectNewest() = 0;

  // True once in `of` times: between() leaves out its upper bound, so flip(4) draws 0 to 3 and
  // only 0 counts.
  bool flip(int32_t of = 2) { return chance.between(0, of) == 0; }
  std::string anyVersion() {
    const std::string versions[] = {"0.0.1", versionOfGame, "98.0", "98.0.1", "99.0"};
    return versions[chance.between(0, 5)];
  }
  // One to three marks follow the name, as in "map!" or "map!!!". With so few variants, two
  // releases often share a file with the same checksum, and others differ only in size and
  // checksum.
  std::string anyBytes(const std::string& name) {
    return name + std::string(size_t(chance.between(1, 4)), '!');
  }
  // The start of the checksum tells apart two manifests that bear the same version.
  static std::string nameOf(const ContentDeliveryManifest& manifest) {
    return manifest.contentVersion + " (" + checksumOf(manifest.bytes).substr(0, 4) + ")";
  }

  // Picks any waiting file, so a manifest can be out before the files it lists, or long after
  // them.
  void publishNext() {
    if (toPublish.empty()) return;
    const auto next = std::next(toPublish.begin(), chance.between(0, int32_t(toPublish.size())));
    diary += "\n  published: " + next->first.substr(next->first.rfind('/') + 1);
    // The limit would also stop the test from writing its own network files, so it is lifted for
    // the moment and then put back as `isFull` has it.
    setDiskFull(false);
    publish(next->first, next->second);
    setDiskFull(isFull);
    published[next->first] = next->second;
    toPublish.erase(next);
    // New bytes may now be had under a known name, so a second write of any file is allowed once
    // more.
    fetched.clear();
  }
  void withdraw() {
    if (published.empty()) return;
    const auto any = std::next(published.begin(), chance.between(0, int32_t(published.size())));
    diary += "\n  withdrawn: " + any->first.substr(any->first.rfind('/') + 1);
    fs::remove(folder.path / "net" / any->first.substr(std::string("https://").size()));
    // insert() leaves an existing entry alone. If a later release already queued other bytes for
    // this address, those stay and the withdrawn ones are dropped.
    toPublish.insert(*any);  // unless newer bytes wait for it
    published.erase(any);
  }
  // Nobody ever gets these again. What is published next may be older.
  void withdrawForGood() {
    // Without its scheme, an address is the path of its file below the net folder.
    for (const auto& [url, bytes] : published)
      fs::remove(folder.path / "net" / url.substr(std::string("https://").size()));
    // Both maps have to be emptied: an entry left in `toPublish` would bring back part of a
    // release that is meant to be gone.
    published.clear();
    toPublish.clear();
    diary += "\n  all withdrawn for good";
    release();
  }
  // A file of those that were fetched gets lost, is cut off, or isn't what it was.
  void damage() {
    std::vector<fs::path> files;
    for (const auto& file : fs::directory_iterator(device)) {
      if (file.path().extension() == ".bytes") files.push_back(file.path());
    }
    if (files.empty()) return;
    // A directory is listed in no particular order. Sorting makes the same draw hit the same file
    // when a seed is run again.
    std::ranges::sort(files);
    const fs::path& any = files[size_t(chance.between(0, int32_t(files.size())))];
    diary += "\n  damaged: " + any.filename().string();
    setDiskFull(false);
    // Half the time the file is removed, a quarter of the time cut to one byte, and otherwise
    // filled with wrong bytes of the same length, which a check of the size alone can't notice.
    if (flip()) {
      fs::remove(any);
    } else if (flip()) {
      fs::resize_file(any, 1);
    } else {
      replaceFile(any, std::string(fs::file_size(any), '?'));
    }
    setDiskFull(isFull);
    fetched.clear();
    // With a file gone, falling back to older content and waiting for a download are both
    // legitimate, so the records that forbid them are cleared before the restart.
    last = nullptr;
    hasAll = false;
    start();
  }
  void kill() { startDevice(); }
  // Compares the manifest in use with the one seen before and then remembers it. Equal versions
  // pass; only a step to an older one fails.
  void isUsed(const ContentDeliveryManifest& active) {
    EXPECT_FALSE(last && isNewer(*last, active)) << "back to " << nameOf(active) << diary;
    last = Ref<const ContentDeliveryManifest>(&active);
  }
  // Runs one second of game time: background work ends first, then the world runs, then the clock
  // moves. Afterwards a changed write time on a known file counts as a second fetch.
  void frame() {
    // What nobody needed for a while may come again.
    std::erase_if(fetched, [this](const auto& known) { return !fs::exists(device / known.first); });
    worker->finish();
    world->runFrame({});
    clock->advance(TimeSpan::fromSeconds(1));
    for (const auto& file : fs::directory_iterator(device)) {
      if (file.path().extension() != ".bytes" || file.file_size() == 1) continue;  // cut off
      const auto written = fs::last_write_time(file);
      // emplace() keeps the first time seen for a name. A file that is new to the map passes, a
      // known one must still have that time.
      const auto [known, isFirst] = fetched.emplace(file.path().filename(), written);
      EXPECT_TRUE(isFirst || known->second == written) << "fetched again: " << known->first << diary;
    }
  }
  virtual bool isBusy() const = 0;

  // Draws 0 to 17. Seven of these, 11 to 17, fall to the default and let time pass, so about two
  // in five steps are frames and the rest change something.
  void step() {
    using State = BackendConnection::State;
    switch (chance.between(0, 18)) {
      case 0:
        return flip(4) ? withdrawForGood() : release();
      case 1:
      case 2:
      case 3:
        return publishNext();
      case 4:
        return withdraw();
      case 5:
        diary += "\n  town opened again";
        return openTown();
      case 6:
        return flip(4) ? damage() : start();
      case 7:
        // From 0 to 11 seconds, which is as many frames, so other events can happen while a
        // request is under way.
        network->connection.delay = TimeSpan::fromSeconds(chance.between(0, 12));
        return;
      case 8:
        network->connection.state = flip() ? State::Offline : State::Failing;
        diary += "\n  no connection";
        return;
      case 9:
        network->connection.state = State::Online;
        diary += "\n  a connection";
        return;
      case 10:
        isFull = flip(3);
        diary += isFull ? "\n  the disk is full" : "\n  the disk has room";
        return setDiskFull(isFull);
      default:
        diary += ".";
        frame();
        return look();
    }
  }
  // Each day begins with an empty device, but what earlier days published stays on the network.
  void play() {
    for (int days = wish("DAYS", 20); days > 0 && !HasFailure(); --days) {
      // The old game has to end before its folder is removed below.
      kill();
      diary = "\nday " + std::to_string(days);
      last = nullptr;
      hasAll = isAtRest = false;
      fetched.clear();
      fs::remove_all(device);
      fs::create_directories(device);
      if (flip()) leave("active_manifest.json");
      if (flip()) leave("pending_manifest.json");
      release();
      start();
      for (int i = 0; i < 60 && !HasFailure(); ++i) step();
      setDiskFull(isFull = false);
      while (!toPublish.empty()) publishNext();
      isAtRest = true;
      // Several starts are needed, since newer content may be fetched in one run and taken into
      // use only in the next.
      for (int i = 0; i < 3 && !HasFailure(); ++i) {
        start();
        // Runs at least 30 frames, well past the longest delay of 11 seconds, and up to 100 if
        // work is still going on. Whatever is busy after that counts as stuck.
        for (int frames = 0; frames < 30 || (isBusy() && frames < 100); ++frames) frame();
        EXPECT_FALSE(isBusy()) << diary;
      }
      look();
      if (!HasFailure()) expectNewest();
    }
  }

  const fs::path device = folder.path / "device" / "Delivered";
  const std::string versionOfGame =
      Json::parse(*readFile(programPath("Cms") / "manifest"))["contentVersion"].text();
  Random chance{uint64_t(wish("SEED", 1))};
  // `newest` is the release made last, which may bear a lower version than one before it. `last`
  // is the manifest last seen in use, or null when any may follow.
  Ref<const ContentDeliveryManifest> newest, last;
  // Both map an address to its bytes. A file moves from the first to the second when published,
  // and back when withdrawn.
  std::map<std::string, std::string> toPublish, published;
  // File name to the write time first seen, for the files in the device folder.
  std::map<std::string, fs::file_time_type> fetched;
  bool hasAll = false;  // that is needed now
  // What the disk should be like between steps; publishNext() and damage() lift the limit briefly
  // and restore it from here.
  bool isFull = false;
  bool isAtRest = false;  // the player needs no more than before
  std::string diary;
};

// Runs the days with CMS databases. Their remote names carry no checksum, so a newer release
// overwrites files that an older manifest still lists, and the service has to notice by checksum.
class ContentPublishingTest : public PublishingTest {
 protected:
  // Starts from the manifest that comes with the game and replaces some items. Those left alone
  // keep their checksum and get no entry in `files`, so they aren't published.
  Ref<CMSManifest> makeRelease(std::map<std::string, std::string>& files) {
    Json manifest = embedded, items = Json::list();
    for (Json item : manifest["items"].elements()) {
      const std::string id = item["databaseId"].text();
      if ((id == "social" || id == "map" || id == "ads") && flip()) {
        const std::string bytes = files[id + ".bytes"] = anyBytes(id);
        item.set("checksum", checksumOf(bytes));
        item.set("byteSize", int64_t(bytes.size()));
      }
      items.add(item);
    }
    // Other texts, and what some players of a test have.
    for (const auto& [context, id, variant] :
         {std::array{"", "localisation", "xx"}, std::array{"test", "social", "b"}}) {
      if (flip()) continue;
      // Gives "localisation.xx.bytes" without a context and "test/social.b.bytes" with one.
      const std::string name = (*context ? context + std::string("/") : "") + id + "." + variant + ".bytes";
      const std::string bytes = files[name] = anyBytes(id);
      Json item = Json::object();
      item.set("databaseId", id);
      item.set("context", context);
      item.set("variant", variant);
      item.set("checksum", checksumOf(bytes));
      item.set("byteSize", int64_t(bytes.size()));
      items.add(item);
    }
    manifest.set("items", items);
    manifest.set("contentVersion", anyVersion());
    return CMSManifest::read(manifest.write());
  }
  void release() override {
    std::map<std::string, std::string> files;
    newest = makeRelease(files);
    files["manifest.json"] = newest->bytes;
    for (const auto& [name, bytes] : files) toPublish[bucketAddress("cms", "", name)] = bytes;
    diary += "\n  to be published: " + nameOf(*newest);
  }
  void leave(const char* name) override {
    std::map<std::string, std::string> files;
    const Ref<CMSManifest> old = makeRelease(files);
    diary += std::string("\n  an older game left ") + name + " " + nameOf(*old);
    replaceFile(device / name, old->bytes);
    for (const CMSManifestItem& item : old->items) {
      // Items unchanged since the game's own manifest have no bytes here and are skipped. Of the
      // others, one in four is left out, as if its download hadn't ended.
      const auto file = files.find(item.GetFilenameRemote());
      if (file != files.end() && !flip(4)) replaceFile(device / item.GetFilenameLocal(), file->second);
    }
  }

  bool isBusy() const override { return !state->isComplete(); }
  // Whoever runs the game may want a version before anybody goes on.
  void openTown() override {
    if (state && isBusy()) return;
    // One time in four a version is demanded, and it may be one that was not released at all.
    const std::string required = flip(4) ? anyVersion() : "";
    if (!required.empty()) diary += "\n  " + required + " is required";
    titleData->LoadRemoteTitleData({{"cmsVersion:required", required}}, {});
    state = make<MetaResolveCmsDownloadState>();
    state->Init();
    state->Enable();
    look();
  }
  void start() override {
    kill();
    // Dropped so that openTown() doesn't take the state of the killed game for a busy one and
    // return early.
    state = nullptr;
    content = make<CMSContentDeliveryService>(device);
    content->InitializeActiveManifest();
    // Mapped before openTown() creates the state, so that the new game doesn't meet the service of
    // the old one.
    Injection::Map<CMSContentDeliveryService>(content);
    Injection::Map<ITitleDataProvider>(titleData);
    diary += "\n  started with " + nameOf(content->activeManifest());
    look();
    openTown();
  }
  // Each item of the active manifest must have a file at this moment, even halfway through a
  // download. Files ending in .bytes are checked by checksum, others by size.
  void look() override {
    isUsed(content->activeManifest());
    for (const CMSManifestItem& item : content->activeManifest().items) {
      const auto file = content->GetDatabaseFile(item.databaseId, item.context, item.variant);
      ASSERT_TRUE(file && fs::exists(file->path)) << item.databaseId << diary;
      if (file->path.extension() == ".bytes") {
        EXPECT_EQ(checksumOf(*readFile(file->path)), item.checksum) << item.databaseId << diary;
      } else {
        EXPECT_EQ(int64_t(fs::file_size(file->path)), item.byteSize) << item.databaseId << diary;
      }
    }
  }
  void expectNewest() override {
    // A player who already has something newer than the latest release rightly keeps it, as can
    // happen after everything was withdrawn for good.
    if (isNewer(*last, *newest)) return;
    EXPECT_EQ(nameOf(content->activeManifest()), nameOf(*newest)) << diary;
  }

  const Json embedded = Json::parse(*readFile(programPath("Cms") / "manifest"));
  const Ref<Backend_TitleDataWrapper> titleData = make<Backend_TitleDataWrapper>();
  Ref<MetaResolveCmsDownloadState> state;
  Ref<CMSContentDeliveryService> content;
};

TEST_F(ContentPublishingTest, BringsTheNewestToEverybody) { play(); }

// The story needs its packages one after the other, and somebody visits a fair now and then.
class PackagePublishingTest : public PublishingTest {
 protected:
  // Calls publish() directly, so these packages don't enter `published` and withdraw() can't pick
  // them.
  PackagePublishingTest() {
    const auto manifest = OstrelAssetBundleManifest::read(*readFile(programPath("Cms") / "packages.json"));
    for (const auto& entry : manifest->entries)
      publish(AssetBundleContentDeliveryService::AddressOf(manifest->contentVersion, entry.filename),
              *readFile(programPath("assets") / entry.asset));
    PackageDatabase& content = *CMS::packages();
    content.m_downloadSettings = make<PackageDownloadSettings>();
    content.m_downloadSettings->m_progressionPackageBuffer = 1;
    for (const char* name : {"hill", "pier", "wood"}) {
      const auto package = make<AssetPackageDefinition>();
      package->m_Id = name;
      package->m_Guid = guidOfPath(name);
      content.m_progressionPackages->Add(package);
    }
    const auto fair = make<FeaturePackageDefinition>();
    fair->m_Id = "Fair";
    fair->m_Guid = guidOfPath("fair");
    fair->m_remote = true;
    // The fair is wanted while the player counts as new, which openTown() switches through the
    // visitor.
    fair->m_forceDownloadConditions = {make<NewPlayerCondition>()};
    content.m_featurePackages->Add(fair);
  }
  ~PackagePublishingTest() override { setAssetFolder(programPath("assets")); }

  // The order of names gives the index: fair gets -1, as it is no part of the story, then hill 1,
  // pier 2 and wood 3. look() relies on the same numbers.
  Ref<OstrelAssetBundleManifest> makeRelease(std::map<std::string, std::string>& files) {
    Json manifest = Json::object(), entries = Json::list();
    int32_t index = 0;
    for (const char* name : {"fair", "hill", "pier", "wood"}) {
      const std::string bytes = anyBytes(name);
      Json entry = Json::object();
      entry.set("asset", std::string("map/") + name + ".json");
      // The inner brackets make a std::string first; two plain character pointers can't be added.
      entry.set("filename", name + ("." + checksumOf(bytes)) + ".bytes");
      entry.set("storageType", int64_t(StorageType::Remote));
      entry.set("computedHash", checksumOf(bytes));
      entry.set("packageIndex", int64_t(index == 0 ? -1 : index));
      entry.set("packageIds", Json::list()).add(std::string(name));
      entry.set("fileSize", int64_t(bytes.size()));
      files[entry["filename"].text()] = bytes;
      ++index;
      entries.add(entry);
    }
    manifest.set("contentVersion", anyVersion());
    manifest.set("entries", entries);
    return OstrelAssetBundleManifest::read(manifest.write());
  }
  void release() override {
    std::map<std::string, std::string> files;
    newest = makeRelease(files);
    for (const auto& [name, bytes] : files)
      toPublish[AssetBundleContentDeliveryService::AddressOf(newest->contentVersion, name)] = bytes;
    // The manifest has one address for all versions, so a new release replaces one still waiting,
    // while packages lie under their own version and checksum and stay queued.
    toPublish[AssetBundleContentDeliveryService::AddressOf("", "manifest.json")] = newest->bytes;
    diary += "\n  to be published: " + nameOf(*newest);
  }
  void leave(const char* name) override {
    std::map<std::string, std::string> files;
    const auto old = makeRelease(files);
    diary += std::string("\n  an older game left ") + name + " " + nameOf(*old);
    replaceFile(device / name, old->bytes);
    for (const auto& [file, bytes] : files) {
      // What was published once stays so.
      toPublish[AssetBundleContentDeliveryService::AddressOf(old->contentVersion, file)] = bytes;
      if (!flip(4)) replaceFile(device / file, bytes);
    }
  }

  // As MetaResolveAssetsDownloadState does it; the player tries again until it is all there.
  Async<> update(Ref<AssetBundleContentDeliveryService> assets, Ref<PackageDownloadManager> packages) {
    constexpr auto now = RequirementType::Immediate, later = RequirementType::Background;
    packages->SetRequiredPackageIndex(progress);
    packages->EvaluateShouldDownloadAnyFeaturePackage();
    // Pending content is taken into use when the player would have to wait anyway, or when nothing
    // is left to load for it. Otherwise the present content stays while the rest loads.
    if (assets->DoesRequireContentDownload(now) || !assets->DoesRequireContentDownload(later)) {
      const bool isFairNew = assets->contentVersion() == versionOfGame;
      assets->PromotePendingManifest();
      // look() demands no packages while the content has the game's own version. Leaving that
      // version can make some needed that were not loaded, so a wait is allowed again.
      if (isFairNew) hasAll = false;
      assets->InitializeAssetCatalog();
      packages->EvaluateShouldDownloadAnyFeaturePackage();
    }
    if (assets->DoesRequireContentDownload(now)) {
      diary += "\n  asked to wait";
      // A player who had all that is needed must not be made to wait just because newer content
      // came out.
      EXPECT_FALSE(hasAll) << diary;
      while (assets->DoesRequireContentDownload(now)) {
        co_await assets->DownloadNow();
        last = nullptr;  // what can't be had gives way to what there is
        packages->RefreshPendingDownloadPackageList();
        packages->EvaluateShouldDownloadAnyFeaturePackage();
      }
      assets->InitializeAssetCatalog();
    }
    diary += "\n  has all";
    hasAll = true;
    // Comes last, so looking for newer content doesn't hold up the player. What is loaded here is
    // promoted by a later update().
    co_await assets->FetchManifest();
    if (assets->DoesRequireContentDownload(later)) co_await assets->DownloadContent(later)->WhenEnded();
  }
  bool isBusy() const override { return !updating->done(); }
  void openTown() override {
    if (updating && isBusy()) return;
    // At rest nothing new is needed, so the final starts can settle.
    if (!isAtRest && flip()) {
      progress = std::min(progress + 1, 3);
      // Both change together: the condition for the download and what look() expects of it.
      visitor->isNew = isAtFair = flip();
      hasAll = false;
      diary += "\n  needs " + std::to_string(progress) + (isAtFair ? " and the fair" : "");
    }
    assets->InitializeAssetCatalog();
    updating = update(assets, packages);
    look();
  }
  void start() override {
    // Ends the suspended update before the device and the services it works with are replaced.
    updating.reset();
    kill();
    assets = make<AssetBundleContentDeliveryService>(device, AssetBundleQualityBand::HighQuality);
    Injection::Map<AssetBundleContentDeliveryService>(assets);
    Injection::Map<IPlayerModel>(visitor);
    packages = make<PackageDownloadManager>();
    packages->Initialize();
    assets->InitializeAssetCatalog();
    diary += "\n  started with " + nameOf(assets->activeManifest());
    openTown();
  }
  void look() override {
    isUsed(assets->activeManifest());
    for (const char* name : {"fair", "hill", "pier", "wood"}) {
      const fs::path shown = assetPath(std::string("map/") + name + ".json");
      // exists() follows links, so this fails for a link whose target is gone. A package with no
      // link at all may simply not be loaded yet.
      EXPECT_TRUE(!fs::is_symlink(shown) || fs::exists(shown)) << name << " is gone" << diary;
      const int32_t index = name[0] == 'h' ? 1 : name[0] == 'p' ? 2 : name[0] == 'w' ? 3 : 0;
      // With progress 2, hill and pier must be there and wood need not be; the fair counts only
      // during a visit.
      if (hasAll && (index == 0 ? isAtFair : index <= progress) && assets->contentVersion() != versionOfGame)
        EXPECT_TRUE(fs::exists(shown)) << name << " is needed" << diary;
    }
  }
  void expectNewest() override {
    if (isNewer(*last, *newest)) return;
    EXPECT_EQ(nameOf(assets->activeManifest()), nameOf(*newest)) << diary;
  }

  // Index of the last story package needed, 0 for none. It isn't reset between days, so later days
  // tend to start with more needs.
  int32_t progress = 0;
  bool isAtFair = false;
  const Ref<FakePlayer> visitor = make<FakePlayer>();
  Ref<AssetBundleContentDeliveryService> assets;
  Ref<PackageDownloadManager> packages;
  // Declared last and so destroyed first, while the services above still exist.
  std::optional<Async<>> updating;
};

TEST_F(PackagePublishingTest, BringsTheNewestToEverybody) { play(); }

}  // namespace
}  // namespace mirrowen
