/*
 * Lets one board, named by the setting play.board, be played on its own; without that setting
 * MakeFirstModule starts the MetaModule instead. The module's tasks run under GameplayUpdateFSM,
 * which switches between the frames of a round and its end. BuildTestLevelTask takes part from
 * start to finish: Construct makes the board, Enter asks for it to be opened, Update counts the
 * time, and EndOfRound writes the result to the log. m_isBuilt and m_owner carry what Construct
 * has found over to Enter.
 */
#include "shell/GameplayModule.h"

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/frame/EcsSystemsTask.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/frame/MetaGameplayGridBuildTask.h"
#include "board/frame/MetaGameplayTask.h"
#include "board/hud/CorePopupCleanupTask.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelSettings.h"
#include "meta/MetaUpdateFSM.h"
#include "meta/hud/MetaHudTask.h"
#include "meta/rewards/MetaRewardSequenceCleanupTask.h"
#include "save/CoreEvents.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "shell/MetaModule.h"
#include "shell/MetaModuleTasks.h"
#include "ui/framework/UiControllerTask.h"

namespace mirrowen {
namespace {

// In every frame of a round, and once when that is over.
struct IGameplayUpdateTask {
  virtual void Update() = 0;
};
struct IGameplayEndOfRound {
  virtual void EndOfRound() = 0;
};

class GameplayUpdateState final : public ModuleState<IGameplayUpdateTask> {
 protected:
  void UpdateTask(IGameplayUpdateTask& task) override { task.Update(); }
  // Never complete by itself: a round is left through the transition on AllWreckageCleared alone.
  bool VerifyStateCompletion() override { return false; }
};

class GameplayEndOfRoundState final : public ModuleState<IGameplayEndOfRound> {
 protected:
  void UpdateTask(IGameplayEndOfRound& task) override { task.EndOfRound(); }
};

// A round lasts until nothing lies in the player's way any more. Whoever plays on begins another.
class GameplayUpdateFSM final : public FiniteStateMachine {
 public:
  GameplayUpdateFSM() {
    const auto update = make<GameplayUpdateState>();
    const auto endOfRound = make<GameplayEndOfRoundState>();
    AddState(update);
    AddState(endOfRound);
    SetStartState(*update);
    AddTransition<MetaEventTransition<GameEvents::AllWreckageCleared>>(*update, *endOfRound);
    // Leads back into the rounds. Without it Update would not be called again, and a second
    // clearing would go unreported.
    AddTransition<StateCompletedTransition>(*endOfRound, *update);
  }
};

// Makes the board, and opens it as soon as everything is there.
class BuildTestLevelTask final : public IModuleTask,
                                 public IConstructTask,
                                 public IEnterTask,
                                 public IGameplayUpdateTask,
                                 public IGameplayEndOfRound {
 public:
  explicit BuildTestLevelTask(std::string board) : m_board(std::move(board)) {}

  void Construct() override {
    // Comes first, so that neither the new board nor the reset of the market's gets into the
    // player's saves.
    Injection::Need<ModelManager>().setEnableSaving(false);
    BoardDefinition* const definition = CMS::gameplay()->m_boardDefinitions->GetById(m_board);
    if (!definition) {
      std::string known;
      for (const BoardDefinition& board : *CMS::gameplay()->m_boardDefinitions) known += " " + board.id();
      Log::Error("There is no board " + m_board + ", but these:" + known);
      // m_isBuilt stays false here, so Enter opens nothing while the stage is closing.
      Injection::Need<Stage>().isClosing = true;
      return;
    }
    auto& boards = Injection::Need<MultipleBoardsManager>();
    m_isBuilt = true;
    // Compares the definition objects themselves, not their ids. m_owner stays null on this way,
    // which makes Enter ask for BoardId::Default.
    if (boards.defaultBoardManager()->definition() == definition) return beginMarketAnew(boards);
    m_owner = make<LoneBoardOwner>(*definition);
    // A board left under the same id has to go before the new one is made.
    boards.RemoveBoard(m_owner->boardId());
    boards.CreateBoard(*m_owner);
  }
  void Enter() override {
    if (!m_isBuilt) return;
    hearMeta<GameEvents::CloseCore>(
        *this, [](const GameEvents::CloseCore&) { Injection::Need<Stage>().isClosing = true; });
    hearMeta<GameEvents::ObjectsMerged>(*this, [this](const auto&) { ++m_merges; });
    // Sent last, when both listeners above are in place, so that no merge is missed.
    tellMeta(GameEvents::RequestPlayCore(m_owner ? m_owner->boardId() : BoardId::Default));
  }
  void Update() override { m_seconds += Injection::Need<World>().time.delta; }
  // What whoever makes a board wants to know of it.
  void EndOfRound() override {
    // Whole minutes, rounded down: 150 seconds are written as 2 minutes.
    Log::MessageRelease("The board was cleared with " + std::to_string(m_merges) + " merges, after " +
                        std::to_string(int(m_seconds / 60)) + " minutes");
  }

 private:
  // The market can't be made, for it is always there.
  static void beginMarketAnew(MultipleBoardsManager& boards) {
    // The order counts: the model's boards are reset before Initialize sets the managers up again,
    // and the default manager gets its owner before its own Initialize. It is asked for anew after
    // DestroyAllBoardManagers, since a pointer from before could lead to a manager that is gone.
    Injection::Need<GameplayModel>().boards().Reset();
    boards.DestroyAllBoardManagers();
    boards.Destroy();
    boards.Initialize();
    boards.defaultBoardManager()->SetBoardOwner(Injection::Need<DefaultBoardOwner>());
    boards.defaultBoardManager()->Initialize();
    boards.SetCurrentBoard(*boards.defaultBoardManager());
  }

  const std::string m_board;
  bool m_isBuilt = false;
  Ref<LoneBoardOwner> m_owner;  // of the market's, the game's own
  double m_seconds = 0;
  int m_merges = 0;
};

}  // namespace

Ref<AbstractModuleState> GameplayModule::CreateUpdateState() {
  return make<UpdateModuleState>(make<GameplayUpdateFSM>());
}

void GameplayModule::CreateTasks() {
  AddTask(make<UiControllerTask>());
  AddTask(make<ServerReconnectionRequiredTask>());
  AddTask(make<GenericResourcesLoadTask>(*m_loadQueue->parallelQueue));
  AddTask(make<MetaHudTask>(*m_loadQueue->parallelQueue));
  AddTask(make<MetaRewardSequenceCleanupTask>());
  AddTask(make<CorePopupCleanupTask>());
  AddTask(make<EcsSystemsTask>());
  AddTask(make<MetaGameplayTask>());
  AddTask(make<MetaGameplayGridBuildTask>());
  AddTask(make<GameplayOrdersTask>());
  AddTask(make<BuildTestLevelTask>(m_board));
}

Ref<AbstractModule> MakeFirstModule() {
  const std::string board = Injection::Need<MoravelSettings>().GetText("play.board");
  // The cast gives both branches one type, without which the two Refs could not stand in one
  // conditional.
  return board.empty() ? Ref<AbstractModule>(make<MetaModule>()) : make<GameplayModule>(board);
}

}  // namespace mirrowen
