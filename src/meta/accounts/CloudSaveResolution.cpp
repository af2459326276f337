#include "meta/accounts/CloudSaveResolution.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/accounts/CloudSaveComparison.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

using Done = std::function<void(bool useCloud)>;

static void choose(bool useCloud, const char* reason, const Done& done) {
  ModelManager& models = Injection::Need<ModelManager>();
  if (useCloud) {
    models.cloud().CommitCloudLoadedModels(reason);
  } else {
    models.cloud().ChooseLocalModelsOverCloud(reason);
  }
  done(useCloud);
}

static void askPlayer(PlayerModel& local, const Ref<PlayerModel>& cloud, const Done& done) {
  ModelManager& models = Injection::Need<ModelManager>();
  showAccountPopup<CloudSaveConflictResolutionPopup>(
      CMS::settings()->m_uiSettings->m_cloudSaveConflictResolutionPopup,
      [&models, cloud, local = Ref(&local), done](CloudSaveConflictResolutionPopup& popup) {
        // Nothing is saved to the cloud by itself for as long as this is open.
        models.cloud().accountDecisions.Retain(popup);
        popup.Init(*local, *cloud);
        const auto listen = [&](Event<>& event, bool useCloud, const char* reason) {
          event.clear();
          event.add(popup, [&models, &popup, useCloud, reason, done] {
            models.cloud().accountDecisions.Release(popup);
            choose(useCloud, reason, done);
          });
        };
        listen(popup.onUseCloudData, true, "CloudLoad_UseCloudChosen");
        listen(popup.onUseLocalData, false, "CloudLoad_UseLocalChosen");
      });
}

void ResolveCloudCopies(const CloudModels& copies, bool mustUseCloud, Done done) {
  PlayerModel& local = Injection::Need<PlayerModel>();
  Ref<PlayerModel> cloud;
  bool haveSameBoard = true;
  for (const Ref<IPersistentModel>& copy : copies) {
    if (auto* player = dynamic_cast<PlayerModel*>(copy.get()); player && !cloud) cloud = Ref(player);
    if (auto* gameplay = dynamic_cast<GameplayModel*>(copy.get())) {
      haveSameBoard = BoardsAreEqual(Injection::Need<GameplayModel>(), *gameplay);
    }
  }
  if (!cloud) return choose(false, "CloudLoad_UseLocalChosen", done);
  if (mustUseCloud || cloud->cloudSaveMetadata.forceRemoteLoad()) {
    return choose(true, "CloudLoad_ForcedCloudSupport", done);
  }
  switch (ChooseCloudSave(local, *cloud)) {
    case CloudSaveChoice::Equal:
      // An hour of merging may have earned nothing yet.
      if (!haveSameBoard) return askPlayer(local, cloud, done);
      return choose(false, "CloudLoad_ForcedLocalEqual", done);
    case CloudSaveChoice::CloudBetter:
      return choose(true, "CloudLoad_ForcedCloudBetter", done);
    case CloudSaveChoice::LocalBetter:
      return choose(false, "CloudLoad_ForcedLocalBetter", done);
    case CloudSaveChoice::AskPlayer:
      Log::MessageRelease(
          "Models are too different to automatically select.  Displaying conflict resolution popup");
      return askPlayer(local, cloud, done);
  }
}

}  // namespace mirrowen
