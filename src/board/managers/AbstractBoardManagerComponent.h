#pragma once

#include "foundation/Engine.h"
#include "save/gameplay/BoardModel.h"

namespace mirrowen {

class IBoardManager;

// Looks after one concern of a board: its storage, its orders. What it knows is kept in the board's saved
// state.
class AbstractBoardManagerComponent : public Object {
 public:
  void Initialize(IBoardManager& manager, BoardModel& model) {
    m_manager = &manager;
    m_model = Ref<BoardModel>(&model);
    OnInitialize();
  }
  void Destroy() {
    OnDestroy();
    m_manager = nullptr;
    m_model.reset();
  }

 protected:
  virtual void OnInitialize() {}
  virtual void OnDestroy() {}

  // Both null before the board comes, and after it has gone.
  IBoardManager* m_manager = nullptr;
  Ref<BoardModel> m_model;
};

}  // namespace mirrowen
