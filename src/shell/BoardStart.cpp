/*
 * Brings up the boards and the town in one coroutine, start(), and takes them down in the
 * destructor. The order in start() is binding: shared services, then the saved progress, then
 * managers, then tasks. A BoardLoop in the world calls update() in each frame, also while start()
 * still waits, so update() must cope with models not yet made and an empty list of tasks. Managers
 * and tasks find each other through Injection.
 */
#include "shell/BoardStart.h"

#include "board/BoardManagers.h"
#include "board/BoardRewards.h"
#include "board/frame/EcsSystemsTask.h"
#include "board/frame/GameplayCameraControlTask.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/frame/MetaGameplayGridBuildTask.h"
#include "board/frame/MetaGameplayTask.h"
#include "board/frame/ModelSavingTask.h"
#include "board/hud/CorePopupCleanupTask.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/World.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "meta/hud/MetaHudTask.h"
#include "meta/map/MapTasks.h"
#include "meta/popups/ApplicationExitTask.h"
#include "meta/popups/BoardQuestions.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/story/ProgressionManager.h"
#include "save/ModelManager.h"
#include "save/SavedModels.h"
#include "services/StorageServiceSaveResponse.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

// Calls one step on those tasks that implement its interface, in the order of the list. The cast
// gives null for the others, which are passed over, so a task takes part in a step just by
// inheriting from it.
template <class Step>
static void each(const std::vector<Ref<IModuleTask>>& tasks, void (Step::*step)()) {
  for (const Ref<IModuleTask>& task : tasks) {
    if (auto* part = dynamic_cast<Step*>(task.get())) (part->*step)();
  }
}

// Gives the boards their turn in each frame.
class BoardLoop final : public Component {
 public:
  explicit BoardLoop(BoardStart& start) : m_start(&start) {}

 protected:
  void update() override {
    if (m_start) m_start->update();
  }

 private:
  // Weak, because the loop belongs to the world and may outlast the BoardStart, after which
  // update() does nothing.
  const Weak<BoardStart> m_start;
};

// All tasks exit before the first is disposed of. This may run before start() has ended, hence the
// checks for null.
BoardStart::~BoardStart() {
  each(m_tasks, &IExitTask::Exit);
  each(m_tasks, &IDisposeTask::Dispose);
  if (auto* boards = Injection::Get<MultipleBoardsManager>()) boards->DestroyAllBoardManagers();
  // Off before the managers go, so that what their teardown does to the models comes after the
  // last save.
  if (m_models) m_models->setEnableSaving(false);
  // Two rounds: once the first manager is destroyed, all have already unsubscribed from events.
  for (const Ref<IManager>& manager : m_managers) manager->UnsubscribeFromEvents();
  for (const Ref<IManager>& manager : m_managers) manager->Destroy();
  m_managers.clear();
  // Last, because the steps above still look things up through Injection.
  Injection::DestroyProvider(InjectionContext::Gameplay);
  Injection::DestroyProvider(InjectionContext::Meta);
}

template <class T>
static Ref<T> mapped() {
  const Ref<T> made = make<T>();
  Injection::Map<T>(made);
  return made;
}

Async<> BoardStart::start() {
  World& world = *Injection::Get<World>();
  world.root().createChild("boards").add<BoardLoop>(*this);

  const auto metaBus = make<EventDispatcher>();
  metaBus->AddDispatcher(*Injection::Get<EventDispatcher>());
  Injection::Map<EventDispatcher>(InjectionContext::Meta, metaBus);
  Injection::Map<ConditionUpdater>(InjectionContext::Meta, make<ConditionUpdater>());
  Injection::Get<FeatureModel>()->LoadFeatures(*CMS::settings()->m_features);
  Injection::Map<AddressableManagedPool>(make<AddressableManagedPool>(world));
  Injection::Map<GenericManagedPool>(make<GenericManagedPool>(world));
  const auto rewardSettings = mapped<RewardSettingsController>();

  m_models = mapped<ModelManager>();
  MakeSavedModels(*m_models);
  // Asked again in each frame until the answers are in. Loading begins only then.
  const Ref<StorageServiceSaveResponse> verified = m_models->VerifySave();
  while (!verified->AllRequestsComplete()) co_await world.nextFrame;
  const Async<> loading = m_models->Load();
  co_await loading;
  const Async<> migrating = m_models->MigrateModels();
  co_await migrating;
  // Only after loading and migration, or models without the player's progress could be saved over
  // it.
  m_models->setEnableSaving(true);

  // A braced list is evaluated from left to right, so these are made and mapped in this order.
  // Initialize() waits until the board and map managers are there too, so a manager can look up
  // one further down the list.
  m_managers = {mapped<ProgressionManager>(),
                mapped<CurrencyManager>(),
                mapped<TimersManager>(),
                mapped<MapUpgradeManager>(),
                mapped<ItemShopManager>(),
                mapped<EndOfContentManager>(),
                mapped<RewardsManager>()};
  addBoardRewards(*Injection::Get<RewardsManager>());
  addStoryRewards(*Injection::Get<RewardsManager>());
  for (const Ref<IManager>& manager : MakeBoardManagers()) m_managers.push_back(manager);
  for (const Ref<IManager>& manager : MakeMapManagers()) m_managers.push_back(manager);
  for (const Ref<IManager>& manager : m_managers) manager->Initialize();
  rewardSettings->Initialize();
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  if (BoardManager* main = boards.defaultBoardManager()) {
    main->SetBoardOwner(*Injection::Get<DefaultBoardOwner>());
    main->Initialize();
    boards.SetCurrentBoard(*main);
  }
  // Two queues for two moments: the first is emptied before Construct, the second after
  // SecondaryConstruct and before Enter.
  const auto toLoad = make<LoadQueue>();
  Injection::Map<ShortagePopups>(make<BoardQuestions>());
  const auto toLoadLast = make<LoadQueue>();
  // This order holds for each step, for Update in each frame, and for Exit, which isn't reversed.
  // From here on the loop reaches the tasks: Update can come while the queues load, before
  // Construct and Enter.
  m_tasks = {make<MapManagerTask>(),
             make<AreaHandlingTask>(*toLoad, *toLoadLast),
             make<MetaHudTask>(*toLoad),
             make<ApplicationExitTask>(),
             make<ProgressionHandlingTask>(),
             make<EcsSystemsTask>(),
             make<MetaGameplayGridBuildTask>(),
             make<ModelSavingTask>(),
             make<GameplayCameraControlTask>(),
             make<GameplayOrdersTask>(),
             make<MetaGameplayTask>(),
             make<CorePopupCleanupTask>()};
  each(m_tasks, &IInitialiseTask::Initialise);
  toLoad->Start();
  while (toLoad->isRunning()) co_await world.nextFrame;
  each(m_tasks, &IConstructTask::Construct);
  each(m_tasks, &ISecondaryConstructTask::SecondaryConstruct);
  toLoadLast->Start();
  while (toLoadLast->isRunning()) co_await world.nextFrame;
  each(m_tasks, &IEnterTask::Enter);
}

void BoardStart::update() {
  if (m_models) m_models->Update();
  each(m_tasks, &IUpdateTask::Update);
}

}  // namespace mirrowen
