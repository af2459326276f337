/*
 * Drives saves and loads of models through the cloud storage service of a signed-in install, and
 * checks the texts that come back and the error codes. write() makes the models to save, while a
 * load fills the empty models it is given. Requests are carried through by services.finish(), so
 * whatever a test does between starting a request and finishing it falls into the middle of that
 * request. The tests on conflicts and leftovers bring in a second install or a raw backend call to
 * put the cloud into a state the service did not expect.
 */
#include "services/BackendTest.h"
#include "services/ICloudModelStorageService.h"
#include "support/ConsoleRecorder.h"
#include "support/Logbook.h"

namespace mirrowen {
namespace {

// A model straight from make<Logbook>() is refused with NotInitialised in the last test, so models
// to be saved are made here, with a text and marked as loaded.
Ref<Logbook> write(const char* name, const char* text) {
  const auto model = make<Logbook>(name);
  model->text = text;
  model->SetLoaded(true);
  return model;
}

class CloudModelStorageTest : public BackendTest {
 protected:
  // The member initialisers below run before this body, so install is already started here.
  CloudModelStorageTest() { install.login(); }

  Request<CloudModels> load(const CloudModels& models) {
    return install.services.finish(cloud.LoadModelsCloud(models));
  }

  // Has to stay above cloud, whose initialiser asks this install for the service.
  Install install = start();
  ICloudModelStorageService& cloud = install.get<ICloudModelStorageService>();
};

TEST_F(CloudModelStorageTest, GivesBackWhatWasSaved) {
  const auto json = write("Settings", "calm");
  json->type = PersistenceType::Json;
  EXPECT_TRUE(
      install.services.finish(cloud.SaveModelsCloud({write("Player", "one"), json}))->GetResponseData());

  const auto player = make<Logbook>("Player"), settings = make<Logbook>("Settings"),
             none = make<Logbook>("Gameplay");
  settings->type = PersistenceType::Json;
  // Nothing was saved as "Gameplay", so that model is left out of the answer, which holds the
  // other two in the order they were asked for.
  const auto loaded = load({player, none, settings});
  EXPECT_EQ(loaded->GetResponseData(), (CloudModels{player, settings}));
  EXPECT_EQ(player->text, "one");
  EXPECT_EQ(settings->text, "calm");
}

// What moves from one to the other meanwhile is neither there twice nor lost.
TEST_F(CloudModelStorageTest, AllModelsAreOfOneMoment) {
  const auto player = write("Player", "one"), board = write("Board", "one");
  const auto saving = cloud.SaveModelsCloud({player, board});
  // Comes after the save was started and before it is finished. Reading "one one" back shows that
  // both texts were taken at the call.
  player->text = board->text = "two";
  install.services.finish(saving);
  load({player, board});
  EXPECT_EQ(player->text + " " + board->text, "one one");
}

TEST_F(CloudModelStorageTest, ChangesAllModelsOrNone) {
  install.services.finish(cloud.SaveModelsCloud({write("Player", "one"), write("Settings", "two")}));
  const auto player = write("Player", "mine"), settings = write("Settings", "mine");
  settings->type = PersistenceType::Json;  // which the file is not
  ConsoleRecorder console;
  // "Player" could be read on its own, but the failure of "Settings" holds it back too: its text
  // stays "mine" and does not become "one".
  EXPECT_EQ(load({player, settings})->error().frameworkError,
            FrameworkError::CloudSerialization_DeserializationFailed);
  EXPECT_EQ(player->text, "mine");
}

// Two phones that are played at the same time.
TEST_F(CloudModelStorageTest, ReplacesNothingThatItHasNotSeen) {
  const auto account = [](Install& install) -> ProviderStorage& {
    return install.services.manager->storage().GetStorage("Device");
  };
  Install other = start("other");
  // The device id decides the account. It must be copied before other signs in, so that both
  // installs play as the same player.
  account(other).Set(StorageKeys::DeviceId, account(install).GetString(StorageKeys::DeviceId));
  other.login();
  const auto save = [](Install& phone, const char* text) {
    return phone.services
        .finish(phone.get<ICloudModelStorageService>().SaveModelCloud(write("Player", text)))
        ->error()
        .frameworkError;
  };
  const auto seen = make<Logbook>("Player");
  EXPECT_EQ(save(install, "one"), FrameworkError::None);
  other.services.finish(other.get<ICloudModelStorageService>().LoadModelsCloud({seen}));
  // This install has loaded "one" and may replace it. The first install knows only its own "one",
  // so its "three" is refused until a load has shown it "two"; then the same save goes through.
  EXPECT_EQ(save(other, "two"), FrameworkError::None);
  EXPECT_EQ(save(install, "three"), FrameworkError::CloudSerialization_RemoteVersionDoesNotMatchLocal);
  load({seen});
  EXPECT_EQ(seen->text, "two");
  EXPECT_EQ(save(install, "three"), FrameworkError::None);
}

TEST_F(CloudModelStorageTest, GivesUpWhatAnEarlierSaveLeftUnfinished) {
  // Begins an upload of the player file past the service and never completes it. The save below
  // wants the same name and must succeed all the same.
  Json names = Json::list();
  names.add("Player.dat");
  Json call = Json::object();
  call.set("Names", names);
  (void)install.backend.client().Call("InitiateFileUploads", call);
  install.services.runFrames();
  EXPECT_TRUE(install.services.finish(cloud.SaveModelCloud(write("Player", "one")))->isSuccess());
}

TEST_F(CloudModelStorageTest, RefusesWhatItCanNotDo) {
  // Both answers are there at once, without finish(): saving nothing is a success, loading nothing
  // an error.
  EXPECT_TRUE(cloud.SaveModelsCloud({})->isSuccess());
  EXPECT_TRUE(cloud.LoadModelsCloud({})->isError());
  const auto running = cloud.SaveModelCloud(write("Player", "one"));
  // A second save is turned away while one is running, whereas the load below is accepted and
  // waits its turn.
  EXPECT_EQ(cloud.SaveModelCloud(write("Player", "two"))->error().frameworkError, FrameworkError::Busy);
  const auto player = make<Logbook>("Player");
  const auto loading = cloud.LoadModelsCloud({player});
  install.services.finish(running);
  EXPECT_TRUE(install.services.finish(loading)->isSuccess());
  EXPECT_EQ(player->text, "one") << "a load waits for the save";
  EXPECT_EQ(install.services.finish(cloud.SaveModelCloud(make<Logbook>()))->error().frameworkError,
            FrameworkError::NotInitialised);
  // The next save is not in the way of the one that failed.
  EXPECT_TRUE(install.services.finish(cloud.SaveModelCloud(write("Logbook", "one")))->isSuccess());
  // This install has not signed in. The same kind of model gave NotInitialised above, so the
  // connection is judged before the model.
  EXPECT_EQ(start("second")
                .get<ICloudModelStorageService>()
                .SaveModelCloud(make<Logbook>())
                ->error()
                .frameworkError,
            FrameworkError::NotConnected);
}

}  // namespace
}  // namespace mirrowen
