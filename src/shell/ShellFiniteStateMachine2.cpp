/*
 * Builds the graph of states that the game runs through: it makes the states, adds them, and joins
 * them by transitions. Three queues form the main way: from the first state to cloudSaves, from
 * there to runModule, and from exitModule back to testEnvironment, which closes the loop. Beside
 * them stand shorter ways out, for an early exit or for starting over after a failure. The order
 * of the calls counts, both for adding states and for adding transitions.
 */
#include "shell/ShellFiniteStateMachine2.h"

#include "engine/App.h"
#include "shell/MetaLoopStates.h"
#include "shell/ModuleStates.h"
#include "shell/StartStates.h"

namespace mirrowen {

ShellFiniteStateMachine2::ShellFiniteStateMachine2(App& app) {
  // The start. A state may use in OnInit what those above it have made there.
  const auto initialise = make<ShellStateInitialise2>();
  const auto localisation = make<ShellStateSetupLocalization>();
  const auto terms = make<ShellStateTermsAcceptance>();
  const auto services = make<ShellStateServices>(app);
  const auto models = make<ShellStateModels>();
  const auto session = make<ShellStateStartSessionTracking>();
  const auto authenticate = make<ShellStateAuthenticate>();
  const auto forceCloudLoad = make<ShellStateResolveForceCloudLoad>();
  const auto content = make<ShellStateContentInitialisation>();
  const auto firstModule = make<ShellStateDecideInitialModule>();
  // The meta game is built,
  const auto testEnvironment = make<MetaStateTestEnvironment>();
  const auto requireUpdate = make<ShellStateRequireUpdate>();
  const auto newContent = make<MetaResolveCmsDownloadState>();
  const auto remoteData = make<MetaStateUpdateRemoteData>();
  const auto context = make<MetaStateInitialiseContext>();
  const auto loadModels = make<MetaStateLoadModels>();
  const auto loadContent = make<MetaStateLoadCMS>();
  const auto tests = make<MetaStateABTest>();
  const auto quickFixes = make<MetaStateQuickFix>();
  const auto managers = make<MetaStateLogicManagers>();
  const auto boards = make<MetaStateInitializeLiveOpDependencies>();
  const auto store = make<MetaStateStoreManager>();
  const auto packages = make<MetaResolveAssetsDownloadState>();
  const auto notifications = make<ShellStateNotificationPermissions>();
  const auto tracking = make<ShellStateTrackingPermissions>();
  const auto analytics = make<MetaStateAnalytics>();
  const auto cloudSaves = make<MetaStateCloudSaveResolution>();
  // played,
  const auto initModule = make<ShellStateInitModule>();
  const auto enterModule = make<ShellStateEnterModule>();
  const auto runModule = make<ShellStateRunModule>();
  const auto exitModule = make<ShellStateExitModule>();
  // and taken down.
  const auto disposeManagers = make<MetaStateLogicManagersDispose>();
  const auto disposeContext = make<MetaStateDisposeContext>();
  const auto refreshServer = make<MetaRefreshServerConnectionState>();

  // Ends with cloudSaves, with which the next list begins: the two queues meet in that state.
  const std::initializer_list<Ref<AbstractState>> start = {
      initialise,     localisation, terms,         services,        models,        session,    authenticate,
      forceCloudLoad, content,      firstModule,   testEnvironment, requireUpdate, newContent, remoteData,
      context,        loadModels,   loadContent,   tests,           quickFixes,    managers,   boards,
      store,          packages,     notifications, tracking,        analytics,     cloudSaves};
  const std::initializer_list<Ref<AbstractState>> play = {cloudSaves, initModule, enterModule, runModule};
  // The way back enters at testEnvironment, so the ten states before it, from initialise to
  // firstModule, run only once.
  const std::initializer_list<Ref<AbstractState>> end = {
      exitModule, disposeManagers, disposeContext, refreshServer, testEnvironment};
  // Holds just the states that are not in the first list. cloudSaves and testEnvironment stand in
  // two queues, but are added once.
  const std::initializer_list<Ref<AbstractState>> modules = {
      initModule, enterModule, runModule, exitModule, disposeManagers, disposeContext, refreshServer};
  // Adding follows the order in which the states rely on each other's OnInit, so a new state
  // belongs below those whose objects it needs.
  for (const auto& states : {start, modules}) {
    for (const Ref<AbstractState>& state : states) AddState(state);
  }
  SetStartState(*initialise);

  // The first open way is taken.
  AddTransition<EarlyExitTransition>(*cloudSaves, *disposeManagers);
  // From here on a module has been made ready, so the way down begins at exitModule and not at
  // disposeManagers.
  AddTransition<EarlyExitTransition>(*initModule, *exitModule);
  // Managers can be destroyed once all of them stand.
  AddTransition<StartOverTransition>(*loadContent, *disposeContext);
  // A failure up to and including managers goes to disposeContext and passes over disposeManagers;
  // from boards on, the managers are taken down first.
  AddTransition<StartOverTransition>(*tests, *disposeContext);
  AddTransition<StartOverTransition>(*managers, *disposeContext);
  AddTransition<StartOverTransition>(*boards, *disposeManagers);
  AddTransition<StartOverTransition>(*store, *disposeManagers);
  AddTransition<StartOverTransition>(*packages, *disposeManagers);
  AddTransition<StartOverTransition>(*initModule, *exitModule);
  AddTransition<StartOverTransition>(*enterModule, *exitModule);
  // The queues come after the ways out, so that a state which is both done and to be left early
  // takes the way out.
  AddQueue<StateCompletedTransition>(start);
  AddQueue<StateCompletedTransition>(play);
  // runModule is the last of its queue and has no way on by completion: only a change of module
  // leads out of it.
  AddTransition<ChangeModuleTransition>(*runModule, *exitModule);
  AddQueue<StateCompletedTransition>(end);
}

}  // namespace mirrowen
