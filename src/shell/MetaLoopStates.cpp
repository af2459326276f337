/*
 * Takes the game from its first start to a running town and back again, step by step. A state does
 * one step and ends when Work() returns, or by EndState() from OnEnable(). The steps hand their
 * results on through the injection contexts, so the order matters: saves and content come before
 * the logic managers, these before boards, store and downloads. Loading content maps the
 * ConditionUpdater that the tests and the store need. The dispose states run the other way:
 * boards, managers, the contexts, then the models and the content.
 */
#include "shell/MetaLoopStates.h"

#include <stdexcept>

#include "analytics/ABTestManager.h"
#include "analytics/AnalyticsDispatcher.h"
#include "analytics/CoreStateDiffManager.h"
#include "analytics/PlayerSegmentsManager.h"
#include "board/grid/GridHandlerManager.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/framework/VersionCompareUtil.h"
#include "debug/DebugPanel.h"
#include "debug/TestEnvironmentManager.h"
#include "delivery/AssetBundlesDownloadHelper.h"
#include "delivery/CMSContentDeliveryService.h"
#include "delivery/ContentDownloadPopUp.h"
#include "delivery/PackageDownloadManager.h"
#include "delivery/QuickFixResolver.h"
#include "delivery/RemoteData.h"
#include "economy/RewardModifierManager.h"
#include "engine/FrameBudget.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "foundation/ManagerController.h"
#include "liveops/LiveOpEventBoard.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/popups/AttPrePromptPopup.h"
#include "meta/popups/ForceUpdatePopupController.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "meta/story/ProgressionManager.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "services/IAuthenticationService.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/ITitleDataService.h"
#include "services/MomentScope.h"
#include "services/PlayerDataKeys.h"
#include "services/SessionTracker.h"
#include "services/backend/Backend_EventTrackingService.h"
#include "shell/CrashLogController.h"
#include "shell/LogicManagers.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "store/framework/StoreManager.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

static constexpr InjectionContext Meta = InjectionContext::Meta;

// Higher means that the second argument is above the first: with than 1.2.0 and version 1.3.0 the
// answer is true, with equal versions false. Without a second version it compares with the running
// game.
static bool isNewer(const std::string& version, const std::string& than = MIRROWEN_VERSION) {
  return VersionCompareUtil::GameVersion(than, version) == VersionComparisonResult::Higher;
}

// The backend need not be told at each start what it knows.
static void rememberSeen(const PlayerDataKey& key, const std::string& version) {
  auto* playerData = IServiceManager::Find<IPlayerDataService>();
  if (playerData && playerData->GetData(key, "") != version)
    playerData->SavePlayerDataValue(key, version, UserDataValuePermission::Private);
}

// Also in each account that the player signs in to, where this game may go on; unless a newer one plays
// there, too.
static void rememberSeen(const ShellState& state,
                         const PlayerDataKey& key,
                         const PlayerDataKey& formerKey,
                         const std::string& version) {
  // Kept by the sign-in callback, which outlives this call: the version is copied, but the keys
  // are held by reference and must live as long.
  const auto remember = [&key, &formerKey, version] {
    rememberSeen(key, version);
    rememberSeen(formerKey, version);
  };
  remember();
  auto* signIn = IServiceManager::Find<IAuthenticationServiceCallbacks>();
  if (!signIn) return;
  signIn->onLoginSuccess.set(state, [&key, version, remember](const auto&) {
    // The data read here are those of the account just signed in to. If it has seen 1.5.0 and this
    // game is 1.4.0, it keeps 1.5.0.
    if (!isNewer(IServiceManager::Find<IPlayerDataService>()->GetData(key, ""), version)) remember();
  });
}

void MetaStateTestEnvironment::OnInit() { Injection::Map<TestEnvironmentManager>(); }

Async<> MetaStateTestEnvironment::Work() { co_await Injection::Need<TestEnvironmentManager>().Choose(); }

Async<> ShellStateRequireUpdate::Work() {
  auto* playerData = IServiceManager::Find<IPlayerDataService>();
  const auto& titleData = Injection::Need<ITitleDataProvider>();
  // A device that has seen a newer version may have saved what this one can't read.
  const UserDataValue* seen =
      playerData ? playerData->TryGetData(PlayerDataKeys::Client_LastSeenAppVersion) : nullptr;
  const std::string* required = titleData.GetTitleData(TitleDataVariable::AppVersion_Required);
  // Either is enough, and a missing value asks for nothing. If this game is 1.4.0, a seen 1.5.0
  // stops it even where the title data demand just 1.3.0.
  if ((seen && isNewer(seen->Value)) || (required && isNewer(*required))) {
    // There is no way on from here: the loop below holds the start behind the popup, and the
    // version isn't remembered.
    BootstrapPopupBase::ShowPopupOnLoadingScreen<ForceUpdatePopupController>(
        guidOfPath("templates/ForceUpdatePopup"),
        [](ForceUpdatePopupController& popup) { popup.SetRequired(true); });
    while (true) co_await Injection::Need<World>().nextFrame;
  }
  rememberSeen(*this,
               PlayerDataKeys::Client_LastSeenAppVersion,
               PlayerDataKeys::Client_LastSeenAppVersionDeprecated,
               MIRROWEN_VERSION);
}

// Not awaited by its caller, so it takes the content as a Ref of its own. What it brings isn't
// used at once: MetaResolveCmsDownloadState promotes it on a later pass, if it is ready.
static Async<> updateContentInBackground(Ref<CMSContentDeliveryService> content) {
  const bool isThereNewer = co_await content->FetchManifest();
  if (!isThereNewer) co_return;
  co_await content->DownloadContent();
}

static Async<> updateContentNow(Ref<CMSContentDeliveryService> content, std::string lastSeen) {
  const std::string active = content->activeManifest().contentVersion;
  const bool isThereNewer = co_await content->FetchManifest();
  if (!isThereNewer) {
    Log::Error("MetaResolveCmsDownloadState: Attempting to force update CMS but no new version was found.");
    co_return;
  }
  // Goes on only for a pending version above the active one: 3.1.0 to 3.2.0 is awaited and used
  // now, 3.1.0 to 3.1.0 is downloaded without waiting and left for a later pass.
  if (VersionCompareUtil::GameVersion(active, content->pendingManifest()->contentVersion) !=
      VersionComparisonResult::Higher) {
    Log::Error(
        "MetaResolveCmsDownloadState: Attempting to force update CMS but the pending manifest is the "
        "same as current. Last seen CMS Version: " +
        lastSeen);
    (void)content->DownloadContent();  // published anew, it still mends something
    co_return;
  }
  co_await content->DownloadContent();
  if (content->isReadyUpdate()) content->PromotePendingManifest();
}

Async<> MetaResolveCmsDownloadState::Work() {
  const Ref<CMSContentDeliveryService> content(Injection::Get<CMSContentDeliveryService>());
  // Comes first, so that the checks below compare with the content that an earlier download left
  // ready, and don't ask for it once more.
  if (content->isReadyUpdate()) content->PromotePendingManifest();
  auto* playerData = IServiceManager::Find<IPlayerDataService>();
  const auto& titleData = Injection::Need<ITitleDataProvider>();
  const auto isMissing = [&](const std::string& version) {
    return isNewer(version, content->activeManifest().contentVersion);
  };
  // What was saved with newer content may not fit what is there.
  const UserDataValue* seen =
      playerData ? playerData->TryGetData(PlayerDataKeys::Client_LastSeenCmsVersion) : nullptr;
  const std::string* required = titleData.GetTitleData(TitleDataVariable::CmsVersion_Required);
  if ((seen && isMissing(seen->Value)) || (required && isMissing(*required))) {
    // The start waits here, since saves made with newer content may need it; otherwise the search
    // for an update runs beside the start.
    co_await updateContentNow(content, seen ? seen->Value : "X.XX.X");
  } else {
    (void)updateContentInBackground(content);
  }
  rememberSeen(*this,
               PlayerDataKeys::Client_LastSeenCmsVersion,
               PlayerDataKeys::Client_LastSeenCmsVersionDeprecated,
               content->activeManifest().contentVersion);
}

Async<> MetaStateUpdateRemoteData::Work() {
  showLoadingProgress(0.2f);
  const auto updates = make<ExecutionQueue>();
  // There are two items, so both run side by side. A failed one is passed over: the start goes on
  // without its news.
  updates->concurrentItems = 2;
  updates->ignoreFailedItems = true;
  updates->Add(make<UpdateRemoteCmsDataQueueItem>());
  updates->Add(make<UpdateBackendSegmentDataItem>());
  updates->Start();
  while (updates->isRunning()) co_await Injection::Need<World>().nextFrame;
}

void MetaStateInitialiseContext::OnEnable() {
  if (auto* assets = Injection::Get<AssetBundleContentDeliveryService>()) {
    assets->InitializeAssetCatalog();
    Injection::Need<ServiceManager>().aggregates.crashReporting.SetBreadcrumb("AssetBundleVersion",
                                                                              assets->contentVersion());
  }
  const auto bus = make<EventDispatcher>();
  // This must look up the outer dispatcher before the new bus is mapped, else it could find the
  // bus itself.
  bus->AddDispatcher(Injection::Need<EventDispatcher>());
  Injection::Map<EventDispatcher>(Meta, bus);
  World& world = Injection::Need<World>();
  Injection::Map<AddressableManagedPool>(Meta, make<AddressableManagedPool>(world));
  Injection::Map<GenericManagedPool>(Meta, make<GenericManagedPool>(world));
  if (!CMSService::IsRunning()) CMSService::Initialize();
  EndState();
}

using WriteSaves = Ref<StorageServiceSaveResponse> (*)(ModelManager& models);

// Ends when that has worked. Until then the player is asked to make room. `readsFirst` where it can fail for
// saves that can't be read, too.
static Async<> untilWritten(WriteSaves write, bool readsFirst = false) {
  while (true) {
    const Ref<StorageServiceSaveResponse> written = write(Injection::Need<ModelManager>());
    do {
      // What fails at once could not be told beside the last popup.
      co_await Injection::Need<World>().nextFrame;
    } while (!written->AllRequestsComplete());
    if (written->AllRequestsSuccess()) co_return;
    // A new game in its place would be the end of the player's.
    if (readsFirst && written->allRequests()[0]->error().frameworkError ==
                          FrameworkError::LocalSerialization_SerializationFailed) {
      // Asking for room wouldn't help here, so this ends the start instead of going round again.
      // Only the first request is looked at for it.
      throw std::runtime_error("The progress on this device can't be read");
    }
    Log::Error("Save Verification Failed. Showing not enough required space popup. Need " +
               std::to_string(written->GetFailedByteSize()));
    // The round ends when the popup is closed, by whatever means; the button for another try does
    // nothing but close it. The popup's setup holds its own Ref to the response it shows.
    co_await reply<bool>([&](auto answer) {
      BootstrapPopupBase::ShowPopupOnLoadingScreen<SaveFileErrorPopup>(
          guidOfPath("templates/SaveFileErrorPopup"), [written, answer](SaveFileErrorPopup& popup) {
            popup.Setup(*written);
            popup.onTryAgain.add(popup, [](SaveFileErrorPopup& shown) { shown.Close(); });
            popup.onClosed.add(popup, [answer](BaseLayerElement&) { answer(true); });
          });
    });
  }
}

Async<> MetaStateLoadModels::Work() {
  ModelManager& models = Injection::Need<ModelManager>();
  // On a reload the handler of the last run may still be there. It is taken off because the writes
  // below ask the player themselves, through untilWritten().
  models.onSaveResponse.remove(*this);
  if (models.cloud().pendingCloudSaveCommit()) {
    models.setEnableSaving(true);
    models.cloud().ApplyCloudLoadedModels();
    // What is loaded below must be what was just taken over.
    co_await untilWritten([](ModelManager& all) { return all.ForceSave(true); });
  }
  // Checks that the device can save before the models are loaded. It reads first, so a save that
  // can't be read throws instead of asking for room.
  co_await untilWritten([](ModelManager& all) { return all.VerifySave(); }, true);
  co_await models.Load();
  co_await models.MigrateModels();
  models.onSaveResponse.add(*this,
                            [this](StorageServiceSaveResponse& response) { onSaveResponse(response); });
  models.setEnableSaving(true);
  showLoadingProgress(0.3f);
}

// While the player plays: tells them when the device is full, until something could be saved again. On the
// loading screen they are asked already.
void MetaStateLoadModels::onSaveResponse(StorageServiceSaveResponse& response) {
  response.OnComplete(*this, [](StorageServiceSaveResponse& saved) {
    auto* message = Injection::Need<MoravelUIPopupController>().GetPopupOfType<SaveFileErrorPopup>();
    const bool isTold = message && message->isVisible();  // closed ones are kept for a while
    if (saved.AllRequestsSuccess()) {
      if (isTold) message->Close();
      return;
    }
    if (isTold || Injection::Need<MoravelLoadingScreenController>().isShown()) return;
    // The popup is queued and may show after this call has returned, so it keeps the response
    // alive by a Ref of its own.
    BootstrapPopupBase::QueuePopupInMeta<SaveFileErrorPopup>(
        &BootstrapAssetsDefinition::m_saveErrorPopup, [failed = Ref(&saved)](SaveFileErrorPopup& popup) {
          popup.Setup(*failed);
          popup.onTryAgain.add(popup, [](SaveFileErrorPopup& shown) {
            // Not before it is gone: else it would still be open when there is news to tell.
            auto& models = Injection::Need<ModelManager>();
            shown.onClosed.add(models, [&models](BaseLayerElement&) { models.ForceSave(true); });
            shown.Close();
          });
        });
  });
}

// Texts that can't be read give way to those of the first language, all else is the game.
Async<> MetaStateLoadCMS::Work() {
  CMSService& content = *CMSService::SharedInstance();
  content.loader().AddDatabaseVariantMapping(CMS::DatabaseIds::localisation, "", Loc::databaseVariant());
  const auto& delivered = Injection::Need<CMSContentDeliveryService>();
  const auto& databases = content.instance().GetDatabaseList();
  // The patches of an earlier load are taken off first, so that those added next are the ones that
  // count.
  for (const auto& database : databases) content.loader().RemoveDatabasePatchMapping(database->id());
  AddTestDatabasePatches(content.loader());
  auto frameBegan = FrameBudget::Clock::now();
  // One database at a time, so each has fallbacks of its own: as delivered with its patch,
  // delivered without it, the one that came with the game, and for texts that one in the first
  // language.
  for (size_t i = 0; i < databases.size(); ++i) {
    VeskDatabase* const database[] = {databases[i].get()};
    const std::string& id = databases[i]->id();
    bool isLoaded = content.loader().Load(delivered, database);
    // A patch that doesn't fit is left out.
    if (!isLoaded && content.loader().RemoveDatabasePatchMapping(id))
      isLoaded = content.loader().Load(delivered, database);
    if (!isLoaded) {
      // What came over the net and is damaged gives way to what came with the game.
      delivered.DropDatabaseFile(id, id == CMS::DatabaseIds::localisation ? Loc::databaseVariant() : "");
      isLoaded = content.loader().Load(DefaultCMSFileProvider(), database);
    }
    // With no variant set, the default texts that came with the game have just been tried, so
    // there is nothing left to fall back on.
    if (!isLoaded && id == CMS::DatabaseIds::localisation && !Loc::databaseVariant().empty()) {
      content.loader().AddDatabaseVariantMapping(id, "", "");
      isLoaded = content.loader().Load(DefaultCMSFileProvider(), database);
    }
    if (!isLoaded) throw std::runtime_error("The content \"" + id + "\" can't be read");
    if (id == CMS::DatabaseIds::localisation) Loc::setIsCMSAvailable(true);
    // The content fills the bar from 0.3 to 0.7: with 4 databases the first ends at 0.3 + 0.4 * 1
    // / 4 = 0.4, the last at 0.7.
    showLoadingProgress(0.3f + 0.4f * float(i + 1) / float(databases.size()));
    // Loads on until 10 ms of the frame are used, then gives up the frame and counts anew. Small
    // databases thus share a frame, while a big one may still overrun it.
    if (FrameBudget(std::chrono::milliseconds(10), frameBegan).lasts()) continue;
    co_await Injection::Need<World>().nextFrame;
    frameBegan = FrameBudget::Clock::now();
  }
  mergeRemoteData(content);
  // Raised after the merge, so that listeners read the merged texts.
  Loc::onLocChanged.raise();
  // Conditions read the content.
  const auto conditions = make<ConditionUpdater>();
  Injection::Map<ConditionUpdater>(Meta, conditions);
  FeatureModel& features = Injection::Need<FeatureModel>();
  features.LoadFeatures(*CMS::settings()->m_features);
  conditions->AddConditionUpdater(
      features, ConditionUpdater::TimeInterval, [&features] { features.EvaluateConditions(); });
}

Async<> MetaStateABTest::Work() {
  const auto tests = make<ABTestManager>(RandomNumberGenerator(Random::unpredictable().next()));
  Injection::Map<ABTestManager>(tests);
  tests->LoadAndInitialise();
  // The features were read before the tests changed the content, so they are read again if a test
  // changed something.
  if (applyABTests(*CMSService::SharedInstance()))
    Injection::Need<FeatureModel>().LoadFeatures(*CMS::settings()->m_features);
  tests->RaiseABTestEvent();
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *tests, ConditionUpdater::Progression | ConditionUpdater::FeatureFlag, [&tests = *tests] {
        tests.EvaluateConditions();
      });
  co_return;
}

void MetaStateQuickFix::OnEnable() {
  // If no trial may begin, the start goes on without quick fixes. Later states end the trial
  // before they ask the player something, so that waiting for an answer doesn't count as part of
  // it.
  if (QuickFixResolver::BeginTrial()) QuickFixResolver(*CMSService::SharedInstance()).LoadAndResolve();
  EndState();
}

Async<> MetaStateLogicManagers::Work() {
  makeLogicManagers();
  showLoadingProgress(0.8f);
  co_return;
}

static void initialiseMainBoard() {
  const MomentScope moment("InitialiseComponents", "InitialiseMainBoard");
  auto& boards = Injection::Need<MultipleBoardsManager>();
  if (BoardManager* main = boards.defaultBoardManager()) {
    // The owner is set before Initialize(), and the board becomes the current one after it, so
    // whoever looks up the current board finds it ready.
    main->SetBoardOwner(Injection::Need<DefaultBoardOwner>());
    main->Initialize();
    boards.SetCurrentBoard(*main);
    if (AbstractOrdersManager* orders = main->orders()) {
      auto& modifiers = Injection::Need<RewardModifierManager>();
      // Orders are reached through their board and not through the ManagerController, so they are
      // registered here, once the board is initialised, and not in makeLogicManagers() with the
      // other providers.
      modifiers.RegisterRewardModifierProvider(*orders);
      modifiers.RegisterRewardContainerProvider(*orders);
    }
  }
}

Async<> MetaStateInitializeLiveOpDependencies::Work() {
  initialiseMainBoard();
  const MomentScope moment("InitialiseLiveOpEvents");
  InitialiseEventBoards();
  ForgetOldLeaderboards();
  CoreStateDiffManager::CleanupUnusedBoards();
  co_return;
}

Async<> MetaStateStoreManager::Work() {
  // These managers hear of the store before it loads. They are found by interface, so a new one is
  // told if it implements IStoreDependencyManager and was added to the ManagerController.
  for (auto* manager : Injection::Need<ManagerController>().GetAllOfType<IStoreDependencyManager>()) {
    manager->OnStoreInitialised();
  }
  StoreManager& store = Injection::Need<StoreManager>();
  store.Load();
  if (auto* segments = Injection::Get<PlayerSegmentsManager>()) {
    Injection::Need<ConditionUpdater>().AddConditionUpdater(
        *segments, ConditionUpdater::AllEvents, [segments] { segments->EvaluateConditions(); });
  }
  store.StartupEvaluation();
  co_return;
}

Async<> MetaResolveAssetsDownloadState::Work() {
  // makeLogicManagers() maps this manager only where there is a service for asset bundles. Without
  // it there is nothing to download, and the Need below couldn't be met.
  auto* packages = Injection::Get<PackageDownloadManager>();
  if (!packages) co_return;
  auto& assets = Injection::Need<AssetBundleContentDeliveryService>();
  packages->SetRequiredPackageIndex(Injection::Need<ProgressionManager>().CalculateRequiredPackageIndex());
  packages->EvaluateShouldDownloadAnyFeaturePackage();
  // Nobody is asked for old files whose successors are there, and newer ones are used once all have come.
  if (assets.DoesRequireContentDownload(RequirementType::Immediate) ||
      !assets.DoesRequireContentDownload(RequirementType::Background)) {
    // Reached in two cases: something needed now is missing, so the old files won't do, or nothing
    // is missing for the background. If just background content is missing, the old manifest stays
    // in use until it has come.
    assets.PromotePendingManifest();
    assets.InitializeAssetCatalog();
    packages->EvaluateShouldDownloadAnyFeaturePackage();  // it may have some that nobody knew before
  }
  if (assets.DoesRequireContentDownload(RequirementType::Immediate)) {
    QuickFixResolver::EndTrial();
    co_await reply<bool>([](auto answer) {
      ContentDownloadPopUp::ShowPopup(ContentDownloadPopUp::ExecutionMode::BootUp, answer);
    });
    packages->RefreshPendingDownloadPackageList();
  }
  packages->BeginAsking();
  AssetBundlesDownloadHelper::StartBackgroundDownload();
}

void ShellStateNotificationPermissions::OnEnable() {
  Preferences& preferences = Injection::Need<Preferences>();
  preferences.setInt("HasRequestedPermissionsOnStartup", 1);
  // Set only where it is missing, so a player who turned notifications off stays without them.
  if (!preferences.has("NotifsOn")) preferences.setInt("NotifsOn", 1);
  preferences.save();
  EndState();
}

Async<> ShellStateTrackingPermissions::Work() {
  constexpr const char* key = "HasRequestedTrackingPermissionsOnStartup";
  Preferences& preferences = Injection::Need<Preferences>();
  if (preferences.getInt(key) == 1) co_return;
  if (TrackingPermissions::GetTrackingPermissionStatus() == TrackingPermissionStatus::NotDetermined) {
    QuickFixResolver::EndTrial();
    co_await reply<TrackingPermissionStatus>(AttPrePromptPopup::ShowPopupOnLoadingScreen);
  }
  // Written after the answer, and also when the system needed no question. A game closed while the
  // popup is open thus asks again at the next start.
  preferences.setInt(key, 1);
  preferences.save();
}

void MetaStateAnalytics::OnEnable() {
  auto* events = dynamic_cast<Backend_EventTrackingService*>(IServiceManager::Find<IEventTrackingService>());
  if (events)
    events->SetDbCleanupFeature(FeatureModel::IsFeatureActive(GameFeature::Analytics_ClearDBOnRepeat));
  Injection::Need<AnalyticsDispatcher>().SetAvailable(AnalyticsContext::Board);
  EndState();
}

Async<> MetaStateCloudSaveResolution::Work() {
  auto& cloud = Injection::Need<CloudSaveAtStart>();
  // Resolve() may ask the player; the trial ends at that moment and not before, so a start without
  // a question stays on trial.
  cloud.onQuestion.set(*this, [] { QuickFixResolver::EndTrial(); });
  const bool isOtherProgress = co_await cloud.Resolve();
  // Taking over other progress only leaves a mark here; MetaRefreshServerConnectionState finds it
  // and fetches the data anew.
  if (isOtherProgress) Injection::Need<SessionTracker>().RequestGameRefresh();
}

Async<> MetaStateLogicManagersDispose::Work() {
  DebugPanel::Hide();  // it tells of what ends here
  // Who hears that an open board is left looks at what lies there.
  Injection::Need<GridHandlerManager>().RemoveActiveHandler();
  Injection::Need<AnalyticsDispatcher>().SetAvailable(AnalyticsContext::Session);
  LoadAddressableIndex::DisposeAllItems();
  // Popups that were still to come held the touches until then.
  if (const auto* screen = Injection::Get<OstrelUIController>())
    screen->inputInterceptor()->ForceInterceptNothing();
  const MomentScope moment("DestroyComponents");
  // Boards go first, while the managers they may use still exist, and these stay until the frame
  // has ended.
  Injection::Need<MultipleBoardsManager>().DestroyAllBoardManagers();
  co_await Injection::Need<World>().endOfFrame;
  Injection::Need<ManagerController>().Destroy();
}

// Runs twice when MetaStateDisposeContext leaves a town, once from the state itself and once from
// disposeMetaContext(), so each step must bear being repeated. The second time the
// ConditionUpdater is already gone, hence the check.
static void endMetaContext() {
  Injection::Need<AnalyticsDispatcher>().LimitTo(AnalyticsContext::Session);
  Loc::setIsCMSAvailable(false);
  if (auto* conditions = Injection::Get<ConditionUpdater>(Meta)) conditions->Dispose();
  Injection::DestroyProvider(InjectionContext::Gameplay);
  Injection::DestroyProvider(Meta);
}

// What isn't on the disk then is gone: the next town begins with what is.
Async<> MetaStateDisposeContext::Work() {
  endMetaContext();
  // The context has ended by now, so its last changes to the models are in this write.
  co_await untilWritten([](ModelManager& models) { return models.ForceSave(false); });
  disposeMetaContext();
}

void disposeMetaContext() {
  // What still waits is written, and nothing after it.
  ModelManager& models = Injection::Need<ModelManager>();
  models.setEnableSaving(false);
  endMetaContext();
  models.Reset();
  CMSService::Dispose();
}

// Waits for the player to have a connection where there is none.
static Async<> fetch(std::function<Ref<IServiceRequest>()> request) {
  // A function is passed and not a request, so that untilConnected() can make a new one after the
  // first has failed.
  const Ref<IServiceRequest> first = co_await answerOf(request());
  if (first->isError()) co_await untilConnected(request);
}

Async<> MetaRefreshServerConnectionState::Work() {
  SessionTracker& sessions = Injection::Need<SessionTracker>();
  // Set, for one, by MetaStateCloudSaveResolution when other progress was taken over. Otherwise
  // the data fetched before still serve.
  if (!sessions.pendingGameRefresh()) co_return;
  if (auto* titleData = IServiceManager::Find<ITitleDataService>()) {
    co_await fetch([titleData] { return Ref<IServiceRequest>(titleData->FetchTitleData()); });
  }
  if (auto* playerData = IServiceManager::Find<IPlayerDataService>()) {
    co_await fetch([playerData] { return Ref<IServiceRequest>(playerData->FetchPlayerData()); });
  }
  Injection::Need<FeatureModel>().UpdateTitleData();
  Injection::Need<CrashLogController>().UpdateTitleDataRejectionRules();
  // Cleared last, so a refresh that is broken off stays pending.
  sessions.ResetPendingGameRefresh();
}

}  // namespace mirrowen
