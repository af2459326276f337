#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A press selects the item below it, at once. One item is selected at a time, until another one is.
Ref<System> GridSelectionSystem(Contexts& contexts);

Ref<System> GridSelectionChangeSystem(Contexts& contexts);

// Items forget the gesture that selected them when it ends.
class GridSelectionCleanupSystem final : public System {
 public:
  explicit GridSelectionCleanupSystem(Contexts& contexts);

  void Activate() override;
  void Deactivate() override { stopListening(); }

 private:
  InputContext& m_input;
  const Group<GameEntity>& m_touched;
};

}  // namespace mirrowen
