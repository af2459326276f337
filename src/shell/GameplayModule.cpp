#include "shell/GameplayModule.h"

#include "board/BoardEvents.h"
#include "board/frame/EcsSystemsTask.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/frame/MetaGameplayGridBuildTask.h"
#include "board/frame/MetaGameplayTask.h"
#include "board/hud/CorePopupCleanupTask.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "engine/canvas/Stage.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelSettings.h"
#include "meta/hud/MetaHudTask.h"
#include "meta/rewards/MetaRewardSequenceCleanupTask.h"
#include "save/CoreEvents.h"
#include "save/ModelManager.h"
#include "shell/MetaModule.h"
#include "shell/MetaModuleTasks.h"
#include "ui/framework/UiControllerTask.h"

namespace mirrowen {
namespace {

// Makes the board, and opens it as soon as everything is there.
class BuildTestLevelTask final : public IModuleTask, public IConstructTask, public IEnterTask {
 public:
  explicit BuildTestLevelTask(std::string board) : m_board(std::move(board)) {}

  void Construct() override {
    Injection::Need<ModelManager>().setEnableSaving(false);
    BoardDefinition* const definition = CMS::gameplay()->m_boardDefinitions->GetById(m_board);
    if (!definition) {
      Log::Error("There is no such board: " + m_board);
      Injection::Need<Stage>().isClosing = true;
      return;
    }
    m_owner = make<LoneBoardOwner>(*definition);
    auto& boards = Injection::Need<MultipleBoardsManager>();
    boards.RemoveBoard(m_owner->boardId());
    boards.CreateBoard(*m_owner);
  }
  void Enter() override {
    if (!m_owner) return;
    metaBus()->Add<GameEvents::CloseCore>(
        *this, [](const GameEvents::CloseCore&) { Injection::Need<Stage>().isClosing = true; });
    tellMeta(GameEvents::RequestPlayCore(m_owner->boardId()));
  }

 private:
  const std::string m_board;
  Ref<LoneBoardOwner> m_owner;
};

}  // namespace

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
  return board.empty() ? Ref<AbstractModule>(make<MetaModule>()) : make<GameplayModule>(board);
}

}  // namespace mirrowen
