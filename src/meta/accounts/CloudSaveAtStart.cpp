#include "meta/accounts/CloudSaveAtStart.h"

#include "content/CMSService.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/Unicode.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "meta/accounts/CloudSaveComparison.h"
#include "meta/accounts/CloudSaveResolution.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "save/CloudSaves.h"
#include "save/CopyNotes.h"
#include "save/IdentityLinkageModel.h"
#include "save/ModelManager.h"
#include "save/SupportCase.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/SessionTracker.h"
#include "services/StorageServiceSaveResponse.h"

namespace mirrowen {

static IPlayerDataService* playerData() { return IServiceManager::Find<IPlayerDataService>(); }

// Null without one.
static const UserDataValue* findOrder() {
  const UserDataValue* order =
      playerData() ? playerData()->TryGetData(PlayerDataKeys::CSForceCloudLoad) : nullptr;
  return order && lowerCase(order->Value) == "true" ? order : nullptr;
}

static bool isCloudLoadOrdered() {
  const UserDataValue* order = findOrder();
  return order && !CopyNotes().isDone(*order);
}

// Only when what was ordered is on this device: the game may have been left in between.
void CloudSaveAtStart::endOrder() {
  const UserDataValue* order = findOrder();
  if (std::exchange(m_hasTakenOrderedCopy, false) && order) CopyNotes().setDone(*order);
  if (order && CopyNotes().isDone(*order))
    playerData()->ClearPlayerDataValue(PlayerDataKeys::CSForceCloudLoad);
}

static constexpr const char* forceLoadIsSet =
    "Force load is set, we must overwrite local models with cloud models";

static Request<CloudModels> askForCopies() {
  Log::MessageRelease("ShellStateCloudSaveResolution: Loading all cloud models");
  return Injection::Need<ModelManager>().cloud().CloudLoadAllModels();
}

// Without a connection the game waits here.
Async<Request<CloudModels>> CloudSaveAtStart::load() {
  Request<CloudModels> request = std::exchange(m_first, nullptr);
  if (!request || request->isError()) request = askForCopies();
  while (true) {
    request = co_await answerOf(std::move(request));
    if (request->isSuccess() || IsFatalErrorLoadingCloudSave(request->error())) co_return request;
    onQuestion.raise();
    co_await untilConnected({});
    request = askForCopies();
  }
}

Async<> CloudSaveAtStart::ForceCloudLoad() {
  if (!isCloudLoadOrdered()) {
    m_first = askForCopies();
    co_return;
  }
  ModelManager& models = Injection::Need<ModelManager>();
  const Request<CloudModels> copies = co_await load();
  if (!copies->isSuccess())
    co_return Log::MessageRelease("Fatal error loading forced cloud save.  Will retry in meta state");
  Log::MessageRelease(std::string("ShellStateResolveForceCloudLoad: ") + forceLoadIsSet);
  models.cloud().CommitCloudLoadedModelsNoMetaReload();
  models.setEnableSaving(true);
  const Ref<StorageServiceSaveResponse> saved = models.ForceSave(true);
  models.setEnableSaving(false);
  while (!saved->AllRequestsComplete()) co_await Injection::Need<World>().nextFrame;
  // Else the order stands, and is carried out once there is room for it.
  if (!saved->AllRequestsSuccess()) co_return;
  m_hasResolved = m_hasTakenOrderedCopy = true;
}

Async<bool> CloudSaveAtStart::Resolve() {
  ModelManager& models = Injection::Need<ModelManager>();
  endOrder();
  if (models.cloud().isTestersWorld()) {
    m_first = nullptr;  // the copies are looked at once the player's own game goes on
    co_return false;
  }
  if (std::exchange(m_hasResolved, true)) {
    models.cloud().enableCloudSaving = true;
    co_return false;
  }
  const Ref<SaveSystemSettings>& settings = CMS::settings()->m_saveSystemSettings;
  auto* storage = IServiceManager::Find<ICloudModelStorageService>();
  if (storage && settings && settings->m_cloudSaveSizeThresholdInKB > 0) {
    storage->SetCloudUploadFileSizeThreshold(int64_t(settings->m_cloudSaveSizeThresholdInKB) * 1024);
  }

  const Async<Request<CloudModels>> loading = load();
  const Request<CloudModels> copies = co_await loading;
  // From here on the cloud is looked at again before anything is saved there: a copy that can't be read today
  // may be good.
  models.cloud().enableCloudSaving = true;
  if (!copies->isSuccess()) {
    Log::Error("ShellStateCloudSaveResolution: Fatal error loading cloud saves.  Forcing local");
    GameEvents::SupportCase failure;
    failure.name = "CloudLoad_UseLocal_DeserializationFailure";
    Injection::Need<EventDispatcher>().Dispatch(failure);
    co_return false;
  }
  Log::MessageRelease("ShellStateCloudSaveResolution: Cloud models loaded successfully");
  const bool isOrdered = isCloudLoadOrdered();
  if (!isOrdered && models.cloud().FindConflicts(copies->GetResponseData()).empty()) {
    Log::MessageRelease("No conflicts found in cloud models compared to local models.  Choosing local");
    models.cloud().ChooseLocalModelsOverCloud("CloudLoad_ForcedLocalEqual");
    co_return false;
  }
  Log::MessageRelease(std::string("ShellStateCloudSaveResolution: ") +
                      (isOrdered ? forceLoadIsSet : "Conflict detected - will resolve now"));
  onQuestion.raise();
  const CloudSaveOccasion occasion = isOrdered                       ? CloudSaveOccasion::Order
                                     : models.cloud().DoCopiesGoOn() ? CloudSaveOccasion::GoneOn
                                                                     : CloudSaveOccasion::Found;
  const std::optional<bool> choice = co_await ResolveCloudCopies(copies->GetResponseData(), occasion);
  const bool useCloud = choice.value_or(false);
  m_hasTakenOrderedCopy = isOrdered && useCloud;
  co_return useCloud;
}

void CloudSaveAtStart::ResolveAgain() {
  if (Injection::Need<IdentityLinkageModel>().state != IdentityLinkageState::IdentityLinked) return;
  m_hasResolved = false;
  // What is here must not take the place of the other's copy before that.
  Injection::Need<ModelManager>().cloud().enableCloudSaving = false;
}

void CloudSaveOnEntryTask::Enter() {
  const auto* session = Injection::Get<SessionTracker>();
  if (session && session->isGameBricked()) {
    // The account was deleted while the town was being built: what is played in it would be lost.
    Injection::Need<Stage>().isClosing = true;
    return;
  }
  CloudSaves& cloud = Injection::Need<ModelManager>().cloud();
  cloud.onConflict.set(*this, [this, &cloud] {
    Injection::Need<MetaPriorityManager>().WhenQuiet(*this, INT32_MAX, MetaIdleFlags::Idle, [&cloud] {
      // Whoever signs in meanwhile may be about to leave this account, and is asked there. Did that fail, the
      // next save looks again for the other's copies: without them, that account would seem to be empty.
      if (cloud.cloudSaveState() != CloudSaveState::HasConflicts ||
          cloud.accountDecisions.retainCount() > 0 || cloud.loadedCopies().empty())
        return;
      (void)ResolveCloudCopies(cloud.loadedCopies(), CloudSaveOccasion::Found);
    });
  });
  cloud.enableCloudSaving = true;
  if (!std::exchange(cloud.ignoreNextModuleChangeForCloudSave, false))
    cloud.CloudSave(CloudSavePriority::Critical);
}

}  // namespace mirrowen
