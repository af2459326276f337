/*
 * Runs a provider's storage against a temporary folder, ends the run, and starts another on the
 * same folder to see what was kept. Between runs the files are renamed, spoiled or replaced, which
 * stands for a game that broke off or a disk that fails. Only the folder carries anything from one
 * run to the next.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/Files.h"
#include "services/ProviderStorage.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;

// One run of the game: all is written when it ends.
struct GameRun {
  explicit GameRun(const fs::path& folder, const std::string& provider = "Backend")
      : storages(folder, *worker), storage(&storages.GetStorage(provider)) {}
  // Must stay the first member: storages takes *worker while it is built, and members are built in
  // the order in which they are declared.
  Ref<Worker> worker = make<Worker>();
  ServiceFrameworkStorage storages;
  ProviderStorage* storage;
};

TEST(ProviderStorageTest, SurvivesRestartsAndBreaksOff) {
  const TemporaryFolder folder;
  const fs::path file = folder.path / "Backend.dat", copy = folder.path / "Backend.dat_new";
  {
    const GameRun run(folder.path);
    EXPECT_EQ(run.storage->GetInt("AuthMethod"), 0);
    run.storage->Set("DeviceId", "seashell");
    run.storage->Set("FTIESent", true);
    run.storage->Set("AuthMethod", 2);
    run.storage->Set("Tide", 0.75f);
    run.storage->Save();
  }
  // The text must not be found in the file as it was set.
  EXPECT_EQ(readFile(file)->find("seashell"), std::string::npos);
  EXPECT_FALSE(fs::exists(copy));
  const auto expectAll = [&] {
    const GameRun run(folder.path);
    EXPECT_EQ(run.storage->GetString("DeviceId"), "seashell");
    EXPECT_TRUE(run.storage->GetBool("FTIESent"));
    EXPECT_EQ(run.storage->GetInt("AuthMethod"), 2);
    EXPECT_EQ(run.storage->GetFloat("Tide"), 0.75f);
    EXPECT_EQ(run.storage->GetFloat("DeviceId"), 0);
    // Leaves Backend.dat in place and no copy beside it. The steps below need both, as copy_file
    // throws if its target exists.
    run.storage->Save();
  };
  expectAll();

  // The renaming never came.
  fs::rename(file, copy);
  expectAll();

  // Now the copy is whole and the file is not.
  fs::copy_file(file, copy);
  std::ofstream(file) << "washed away";
  ConsoleRecorder console;
  expectAll();
  EXPECT_EQ(console.errors.size(), 1u);
  EXPECT_EQ(readFile(folder.path / "Backend.dat.damaged"), "washed away");
}

// Another user's, or a disk that fails: it may be readable another day.
TEST(ProviderStorageTest, LeavesAloneWhatIsOutOfReach) {
  for (const std::string provider : {"Backend", "Device"}) {
    const TemporaryFolder folder;
    const fs::path file = folder.path / (provider + ".dat");
    GameRun(folder.path, provider).storage->Save();
    fs::remove(file);
    fs::create_symlink("/proc/self/mem", file);  // reading its beginning fails
    {
      ConsoleRecorder console;
      const GameRun run(folder.path, provider);
      EXPECT_TRUE(run.storages.isUnreadable()) << provider << " knows whose game it is";
      run.storage->Set("DeviceId", "seashell");
      run.storage->Save();
    }
    // Still the link, so saving has put no new file in its place.
    EXPECT_TRUE(fs::is_symlink(file));
  }
}

}  // namespace
}  // namespace mirrowen
