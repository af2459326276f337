/*
 * Sets up a board with managers, screen and customers, and lets tests play it by frames and
 * touches. SetUp() maps what the managers need, lets MetaGame make them, picks the current board,
 * constructs the three tasks, and then builds and opens the screen. From there frame() moves the
 * world first and the board's tasks after it. The static helpers look things up through Injection
 * at each call, so they need a board that is set up.
 */
#pragma once

#include "board/BoardManagers.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/frame/EcsSystemsTask.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/frame/MetaGameplayGridBuildTask.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridHandlerManager.h"
#include "board/grid/GridLayoutController.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/ContentFields.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Theme.h"
#include "foundation/ManagedPool.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/story/ProgressionManager.h"
#include "save/gameplay/GameplayModel.h"
#include "support/MetaGame.h"
#include "support/PlayableBoard.h"

namespace mirrowen {

// A board as the player sees it, with its screen, its rules and all its items, on the first morning: the
// market's, unless makeBoard() makes another one. Nothing is drawn, so time flies. Fingers touch the stage.
class OpenBoard : public MetaGame, public PlayableBoard {
 public:
  // The market has two beside the bucket, and free cells in the middle.
  static constexpr Vector2Int seedling{2, 4}, otherSeedling{4, 4};

  void frame(int count = 1) override {
    for (; count > 0; --count) {
      pass(TimeSpan::fromSeconds(1 / 60.0));
      tasks.Update();
    }
  }
  // Gives the board up to 300 frames, which is five seconds of the game's time, to become ready.
  // If it isn't by then, the test is marked as failed but goes on, as EXPECT_TRUE doesn't stop it.
  void open() {
    screen->Show();
    stage->layOut();
    for (int i = 0; i < 300 && !handler()->isReady(); ++i) frame();
    EXPECT_TRUE(handler()->isReady());
  }
  // Both bases declare a pass(), and this joins them. An hour passed at once is a single world
  // frame, without an update of the tasks; by frame() it would be 216,000 of each.
  void pass(TimeSpan time) override { MetaGame::pass(time); }
  void serve(GameplayOrder& order) override {
    if (auto* customer = goals().GetCustomerForOrder(order)) customer->AttemptCompletion();
  }
  void leave() {
    screen->Hide();
    frame(10);
  }
  void reopen() override {
    leave();
    open();
  }

  MergerUIGoalsController& goals() { return *screen->goalsController(); }
  static GridHandlerManager* handler() { return Injection::Get<GridHandlerManager>(); }
  static Contexts& contexts() { return *Injection::Get<Contexts>(); }
  static BoardManager& board() { return *Injection::Get<MultipleBoardsManager>()->currentBoard(); }
  // The topmost thing on a cell, or null.
  static GameEntity* at(Vector2Int cell) {
    const auto items = handler()->grid()->GetNode(cell)->GetEntitiesDepthSorted();
    return items.empty() ? nullptr : items.front();
  }

 protected:
  // Managers are initialised in the order of the list, so progression comes before currencies,
  // timers and rewards, and the board's own come after them.
  void makeManagers() override {
    add<ProgressionManager>();
    MetaGame::makeManagers();
    for (const Ref<IManager>& manager : MakeBoardManagers()) managers.push_back(manager);
    auto& dice = Injection::Need<RandomNumberGenerators>();
    // All three dice get the same seed, so a test sees the same rolls at every run.
    dice.gameplay = dice.view = dice.misc = RandomNumberGenerator(1);
    const auto rewardSettings = make<RewardSettingsController>();
    Injection::Map<RewardSettingsController>(rewardSettings);
    rewardSettings->Initialize();
  }

  void SetUp() override {
    Theme::use(Theme::load(assetPath("theme.json")));
    Injection::Map<Stage>(stage);
    Injection::Map<Assets>(make<Assets>(*world, assetPath("")));
    Injection::Map<AddressableManagedPool>(make<AddressableManagedPool>(*world));
    Injection::Map<GenericManagedPool>(make<GenericManagedPool>(*world));
    Injection::Map<GameplayModel>(gameplay);
    gameplay->Initialize();
    // The base calls makeManagers() and initialises what it made, so the mappings above have to
    // come first, and the boards can be looked up only below.
    MetaGame::SetUp();
    auto& boards = *Injection::Get<MultipleBoardsManager>();
    boards.defaultBoardManager()->SetBoardOwner(*Injection::Get<DefaultBoardOwner>());
    boards.defaultBoardManager()->Initialize();
    boards.SetCurrentBoard(makeBoard(boards));
    tasks.Construct();
    items.Construct();
    customers.SecondaryConstruct();
    makeScreen();
    open();
  }
  // Runs before ~MetaGame(), while the managers are still there. The tasks let go before the
  // boards are destroyed, and the scene with the screen goes after both.
  ~OpenBoard() override {
    customers.stopListening();
    items.Dispose();
    tasks.Dispose();
    Injection::Get<MultipleBoardsManager>()->DestroyAllBoardManagers();
    world->root().destroy();
    world->runFrame({});
    Injection::DestroyProvider(InjectionContext::Gameplay);
  }

  virtual BoardManager& makeBoard(MultipleBoardsManager& boards) { return *boards.defaultBoardManager(); }

  virtual void makeScreen() {
    SceneObject& canvas = world->root().createChild("canvas");
    canvas.add<Canvas>();
    makeScreen(canvas);
    screen->Place(nullptr);
  }
  void makeScreen(SceneObject& canvas) {
    const Ref<Object> source =
        Injection::Get<Assets>()->loadNow(guidOfPath("templates/GameplayScreenController"));
    // An asset of another type ends the set-up with std::bad_cast, as the cast is to a reference.
    screen = dynamic_cast<const Template&>(*source).instantiate(canvas).find<GameplayScreenController>();
    screen->SetBoardManager(board());
    board().assetManager()->SetGameplayScreenController(*screen);
  }

  const Ref<Stage> stage = make<Stage>(*world);
  const Ref<GameplayModel> gameplay = make<GameplayModel>();
  Weak<GameplayScreenController> screen;
  EcsSystemsTask tasks;
  MetaGameplayGridBuildTask items;
  GameplayOrdersTask customers;
};

}  // namespace mirrowen
