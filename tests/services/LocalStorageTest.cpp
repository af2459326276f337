/*
 * Saves, loads and damages model files in a temporary folder and checks what the local storage can
 * still find. save() and load() go through the service, with a new Logbook for every load as after
 * a restart, while write(), read() and exists() reach past it to the files themselves. The
 * settable clock gives the backups their dates. The later tests break a save off half-way, by hand
 * or with killedRun(), and expect files that were saved together to be found together.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/Files.h"
#include "services/ILocalStorageService.h"
#include "services/providers/ProviderEngine.h"
#include "services/providers/SaveFolder.h"
#include "support/ConsoleRecorder.h"
#include "support/KilledRun.h"
#include "support/Logbook.h"
#include "support/Services.h"

namespace mirrowen {

namespace {

namespace fs = std::filesystem;

class LocalStorageTest : public testing::Test {
 protected:
  LocalStorageTest() : services(folder.path) {
    services.add<ProviderEngine>();
    services.manager->Initialize({});
    storage = services.manager->GetService<ILocalStorageService>();
  }

  // SaveModelLocal gives one request for each model, in the order of the models, so the first
  // belongs to this one.
  auto save(std::string text) {
    model->text = std::move(text);
    return services.finish(storage->SaveModelLocal({model})[0]);
  }
  // What a new start of the game finds; "failed" when that is nothing.
  std::string load() {
    // Takes the place of the fixture's model, so a later save() writes the object that was loaded
    // last, with whatever a test has changed on it.
    model = make<Logbook>();
    return services.finish(storage->LoadModelLocal(*model))->isSuccess() ? model->text : "failed";
  }
  void write(const std::string& name, std::string_view bytes) {
    replaceFile(folder.path / "Models" / name, bytes);
  }
  std::string read(const std::string& name) {
    return readFile(folder.path / "Models" / name).value_or("none");
  }
  bool exists(const std::string& name) { return fs::exists(folder.path / "Models" / name); }

  // Stands before services, which is built on its path and is destroyed before it.
  TemporaryFolder folder;
  Services services;
  ILocalStorageService* storage;
  Ref<Logbook> model = make<Logbook>();
};

TEST_F(LocalStorageTest, KeepsItsRoomAndNothingOfWhatStoodThere) {
  // Without a file a load still succeeds and leaves the text empty; "failed" would mean an error.
  EXPECT_EQ(load(), "");
  EXPECT_TRUE(model->IsLoaded());
  const auto request = save(std::string(23'456, 'x'));
  EXPECT_TRUE(request->isSuccess());
  // Room is taken in steps of 10,000 bytes: 23,456 characters need three of them.
  EXPECT_EQ(request->GetResponseData().requiredSize, 30'000);
  EXPECT_EQ(read("Logbook.dat").size(), 30'000u);
  EXPECT_EQ(load(), std::string(23'456, 'x'));

  // Empty texts point at the end of what was written.
  model->pages = {"", "rain", ""};
  EXPECT_EQ(save("calm")->GetResponseData().requiredSize, 10'000);
  // The short text needs only one step, but the file keeps its three. The rest has to be
  // overwritten, or the old text could still be found in it.
  EXPECT_EQ(read("Logbook.dat").size(), 30'000u);
  EXPECT_EQ(read("Logbook.dat").find('x'), std::string::npos);
  EXPECT_EQ(load(), "calm");
  EXPECT_EQ(model->pages, (std::vector<std::string>{"", "rain", ""}));
}

TEST_F(LocalStorageTest, FallsBackOnTheNewestSoundBackup) {
  services.clock->utc = {2024, 3, 6};
  save("sixth");
  load();
  // The date in a backup's name is day, month, year without leading zeros.
  const std::string sound = read("Logbook_6-3-2024.dat");
  services.clock->utc = {2024, 3, 7};
  // Around the sound backup of the 6th stand a newer one that is damaged, an older one, and one of
  // another model whose name begins alike.
  write("Logbook_7-3-2024.dat", "washed away");
  write("Logbook_12-2-2024.dat", sound);
  write("Logbook_Ship_1-3-2024.dat", "somebody else's");
  // Three kinds of damage: bytes that were never a save, a file of the full size with only zeros,
  // and a save that breaks off after 20 bytes. The bad file is kept under another name before the
  // backup takes over.
  for (const std::string& damage :
       {std::string("not a save"), std::string(10'000, '\0'), sound.substr(0, 20)}) {
    write("Logbook.dat", damage);
    ConsoleRecorder console;
    EXPECT_EQ(load(), "sixth") << damage.substr(0, 10);
    EXPECT_GE(console.errors.size(), 1u);
    EXPECT_EQ(read("Logbook.dat.damaged"), damage);
  }
  EXPECT_FALSE(exists("Logbook_7-3-2024.dat"));

  // Three backups are one too many.
  services.clock->utc = {2024, 3, 8};
  save("eighth");
  load();
  // Leaves the backups of 8 March and 6 March and drops that of 12 February. They are compared as
  // dates: by their text "12-2" and "8-3" would sort differently. The file of Logbook_Ship does
  // not count among them.
  EXPECT_TRUE(services.finish(storage->VerifySave({model})[0])->isSuccess());
  EXPECT_TRUE(exists("Logbook_8-3-2024.dat"));
  EXPECT_TRUE(exists("Logbook_6-3-2024.dat"));
  EXPECT_FALSE(exists("Logbook_12-2-2024.dat"));
  EXPECT_TRUE(exists("Logbook_Ship_1-3-2024.dat"));
}

TEST_F(LocalStorageTest, ABackupFromTheFutureCountsAsTheOldest) {
  services.clock->utc = {2034, 3, 6};
  save("when the clock was ahead");
  load();
  // The first backup now bears a date ten years ahead. Going by the latest date alone would bring
  // back its text instead of "today".
  services.clock->utc = {2024, 3, 6};
  save("today");
  load();
  services.finish(storage->VerifySave({model})[0]);
  write("Logbook.dat", "washed away");
  ConsoleRecorder console;
  EXPECT_EQ(load(), "today");
}

TEST_F(LocalStorageTest, AMissingFileComesFromItsBackup) {
  save("here");
  load();
  fs::remove(folder.path / "Models/Logbook.dat");
  ConsoleRecorder console;
  // Where there is neither a file nor a backup, this makes an empty save. Here it must not, or the
  // load would find "" instead of "here".
  services.finish(storage->VerifySave({model})[0]);
  EXPECT_EQ(load(), "here");
}

// It may be readable tomorrow.
TEST_F(LocalStorageTest, NothingTakesThePlaceOfWhatIsOutOfReach) {
  save("morning");
  load();
  save("evening");
  ConsoleRecorder console;
  for (const char* name : {"Logbook_1-1-2026.dat", "Logbook.dat"}) {
    // Only this one file refuses to be read, and only for this round. The backup must not be
    // thrown away for it, and the file itself must not be replaced, or "evening" would be gone
    // once it can be read again.
    const BadSector bad(folder.path / "Models" / name, BadSector::Refuses::Reading);
    services.finish(storage->VerifySave({model})[0]);
  }
  EXPECT_TRUE(exists("Logbook_1-1-2026.dat"));
  EXPECT_EQ(load(), "evening");
}

// The game was killed while it saved two models: before all was written, or before all was in its place.
TEST_F(LocalStorageTest, ModelsThatAreSavedTogetherAreFoundTogether) {
  const auto diary = make<Logbook>("Diary");
  const auto saveBoth = [&](const std::string& text) {
    model->text = diary->text = text;
    for (const auto& request : storage->SaveModelLocal({model, diary})) services.finish(request);
  };
  const auto start = [&] {
    // Comes before the loads, as it clears up what the interrupted save has left behind.
    services.finish(storage->VerifySave({model, diary})[1]);
    services.finish(storage->LoadModelLocal(*diary));
    return load() + " " + diary->text;
  };
  const fs::path models = folder.path / "Models";
  const auto move = [&](const char* from, const char* to) { fs::rename(models / from, models / to); };
  saveBoth("old");
  const std::string old = read("Logbook.dat");
  saveBoth("new");

  // A file cut off in "draft" stands for a save that was killed while writing. It is ignored, and
  // both models keep their new text.
  write("draft/Logbook.dat", old.substr(0, 100));
  EXPECT_EQ(start(), "new new");

  move("draft", "whole");
  write("whole/Logbook.dat", old);
  // All files in "whole" are complete, but none has reached its place. Its Logbook is the old one
  // and its Diary the new one, so finding "old new" shows that both were moved from there.
  move("Diary.dat", "whole/Diary.dat");
  EXPECT_EQ(start(), "old new") << "which this test has put there together";
  saveBoth("newest");
  EXPECT_EQ(start(), "newest newest");
}

// The disk failed while new files went to their places, and the game is played on.
TEST_F(LocalStorageTest, ASaveThatWasInterruptedIsInNobodysWay) {
  save("morning");
  // A leftover of the earlier save. The next save has to win over it, or "morning" would come
  // back.
  write("whole/Logbook.dat", read("Logbook.dat"));
  EXPECT_TRUE(save("evening")->isSuccess());
  EXPECT_EQ(load(), "evening");
}

// Whenever it is killed, the next start finds all of the old files or all of the new ones.
TEST_F(LocalStorageTest, FilesAreReplacedTogetherOrNotAtAll) {
  int at = 1;
  // Round 1 is killed at the first change, round 2 at the second, and so on until a run gets
  // through. Every round has a folder of its own, so nothing is left over from the one before.
  for (bool wasKilled = true; wasKilled; ++at) {
    const SaveFolder saves(folder.path / std::to_string(at));
    saves.Write({{"Diary", "old"}, {"Logbook", "old"}});
    wasKilled = killedRun(at, [&](const auto& begin) {
      begin();
      saves.Write({{"Diary", "new"}, {"Logbook", "new"}});
    });
    // Does what the next start would do; only after this do the two files have to match.
    saves.Recover();
    const auto found = [&](const char* name) { return readFile(folder.path / std::to_string(at) / name); };
    EXPECT_TRUE(found("Diary")) << "killed at change " << at;
    EXPECT_EQ(found("Diary"), found("Logbook")) << "killed at change " << at;
    EXPECT_TRUE(wasKilled || found("Diary") == "new");
  }
  // at is one past the round that got through, so at least four rounds were really killed. If
  // nothing were ever killed, the loop would end with 2 and fail here.
  EXPECT_GT(at, 5);
}

TEST_F(LocalStorageTest, ChecksThatEveryModelHasAFile) {
  EXPECT_EQ(services.finish(storage->VerifySave({model})[0])->GetResponseData().requiredSize, 10'000);
  EXPECT_EQ(read("Logbook.dat.spare").size(), 10'000u) << "also for the next save, should the device be full";
  EXPECT_EQ(load(), "");
  // Half of the file is gone and there is no text to save, so the check has to bring it back to
  // its full size.
  write("Logbook.dat", read("Logbook.dat").substr(0, 5'000));
  EXPECT_TRUE(services.finish(storage->VerifySave({model})[0])->isSuccess());
  EXPECT_EQ(read("Logbook.dat").size(), 10'000u);
  EXPECT_EQ(load(), "");
}

TEST_F(LocalStorageTest, TellsWhatItCanNotDo) {
  ConsoleRecorder console;
  write("Logbook.dat", "not a save");
  model = make<Logbook>();
  // Without backups there is nothing to fall back on, so the damaged file becomes an error.
  model->hasBackups = false;
  EXPECT_TRUE(services.finish(storage->LoadModelLocal(*model))->isError());

  // No name from outside leads out of the folder.
  storage->Hooks().SaveFileName = [](const IPersistentModel&) { return "../../Logbook"; };
  save("here");
  // The model goes by its own name again. That the text is found shows that the save did not
  // follow the hook's path.
  storage->Hooks().SaveFileName = nullptr;
  EXPECT_EQ(load(), "here");

  // A plain file now has the name of the folder, so nothing can be created below it.
  fs::remove_all(folder.path / "Models");
  std::ofstream(folder.path / "Models") << "in the way";
  EXPECT_EQ(save("nowhere")->error().frameworkError, FrameworkError::LocalSerialization_FileWriteFailed);
  EXPECT_EQ(services.finish(storage->VerifySave({model})[0])->error().frameworkError,
            FrameworkError::LocalSerialization_FileWriteFailed);
}

TEST_F(LocalStorageTest, WritesWhatWasSavedWhenTheGameEnds) {
  // As Json the text can be searched for in the file as it is.
  model->type = PersistenceType::Json;
  model->text = "last words";
  storage->SaveModelLocal({model});
  model->text = "never said";
  // Nobody finishes the request; only the worker is drained. The file must hold the text from the
  // time of the call, not the one set after it.
  services.manager->worker().finish();
  EXPECT_NE(read("Logbook.dat").find("last words"), std::string::npos);
}

}  // namespace
}  // namespace mirrowen
