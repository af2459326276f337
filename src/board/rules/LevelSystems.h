#pragma once

#include "engine/entities/EntitySystem.h"
#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Lets a new board come in piece by piece.
class LevelStartSystem final : public System {
 public:
  explicit LevelStartSystem(Contexts& contexts) : m_contexts(contexts) {}
  void Initialize() override;

 private:
  Contexts& m_contexts;
};

// Notices when nothing lies in the player's way any more. Whatever could still have fired becomes a coin
// then.
Ref<System> WreckageClearanceSystem(Contexts& contexts);

}  // namespace mirrowen
