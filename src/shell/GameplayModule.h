#pragma once

#include <string>

#include "foundation/Module.h"

namespace mirrowen {

// A board on its own, from its first item on, for those who make boards: ./play --set play.board=toyWorkshop.
// There is no town around it, and nothing of it is kept. Whoever leaves the board leaves the game.
class GameplayModule final : public AbstractModule {
 public:
  // By its name in the content, which may still change while the game starts.
  explicit GameplayModule(std::string board) : m_board(std::move(board)) {}

  Ref<ModuleLoadQueue> GetLoadQueue() override { return m_loadQueue; }

 protected:
  void CreateTasks() override;
  Ref<AbstractModuleState> CreateUpdateState() override;

 private:
  const std::string m_board;
  const Ref<ModuleLoadQueue> m_loadQueue = make<ModuleLoadQueue>();
};

// What the game starts with: the town, unless a board is to be played alone.
Ref<AbstractModule> MakeFirstModule();

}  // namespace mirrowen
