#pragma once

#include <vector>

#include "engine/Async.h"
#include "foundation/IManager.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class ModelManager;

// Loads the player's progress and runs the boards, until the town stands around them.
class BoardStart final : public Object {
 public:
  ~BoardStart() override;

  // After the content.
  Async<> start();
  void update();

 private:
  Ref<ModelManager> m_models;
  std::vector<Ref<IManager>> m_managers;
  std::vector<Ref<IModuleTask>> m_tasks;
};

}  // namespace mirrowen
