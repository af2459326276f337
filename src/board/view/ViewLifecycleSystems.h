#pragma once

// From an item to what the player sees of it, and back: each item gets a view entity, and that an object from
// the pool. A view lives as long as its item, and stays for as long as that is locked.

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// The view of an item is locked, by the item, exactly while the item is.
Ref<System> ViewLockedBindingSystem(Contexts& contexts);

class ViewEntityCreationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit ViewEntityCreationSystem(Contexts& contexts);

 private:
  void OnActivate() override;
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  Contexts& m_contexts;
};

Ref<System> ViewCreationSystem(Contexts& contexts);

// Objects come hidden from the pool, and appear as soon as nothing holds their view. Those that stand under a
// crate wait until it is gone.
class ViewEnablingSystem final : public ReactiveSystem<ViewEntity> {
 public:
  explicit ViewEnablingSystem(Contexts& contexts);

 private:
  bool Filter(ViewEntity& seen) override;
  void Execute(const std::vector<ViewEntity*>& views) override;

  const Group<GameEntity>& m_blockers;
  std::vector<Weak<ViewEntity>> m_covered;
};

// The view of a dead item dies with it; what an order takes is seen until that is over.
Ref<System> ViewDeathBindingSystem(Contexts& contexts);
Ref<System> ViewDeathSystem(Contexts& contexts);

}  // namespace mirrowen
