#pragma once

// What an item's state looks like: these systems read it and tell the interpreters on the item's object.

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// The ring that fills while a generator rests or a chest opens.
Ref<System> ChargeTimerAnimationSystem(Contexts& contexts);

// The same, as time goes by.
Ref<System> ChargeTimerUpdateSystem(Contexts& contexts);

// A timer that a tutorial has set, which may differ from the real one.
Ref<System> TutorialChargeTimerAnimationSystem(Contexts& contexts);
Ref<System> GeneratorInventoryAnimationSystem(Contexts& contexts);
Ref<System> ConsumeBlockerAnimationSystem(Contexts& contexts);

// Marks the item in the player's hand and the one that it would merge with.
Ref<System> MergeCandidateAnimationSystem(Contexts& contexts);
Ref<System> MergePathAnimationSystem(Contexts& contexts);

// Closed chests call for attention while none is opening.
class ChestUnopenedAlertAnimationSystem final : public System {
 public:
  explicit ChestUnopenedAlertAnimationSystem(Contexts& contexts);
  void Activate() override { m_execute = true; }
  void Execute() override;

 private:
  const Group<GameEntity>& m_openingChests;
  const Group<GameEntity>& m_unopenedChests;
  bool m_execute = false;
};

Ref<System> RecipeAnimationSystem(Contexts& contexts);

// An item is lifted as the finger takes it, and comes down with it.
class HeldItemAnimationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit HeldItemAnimationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

// Which of its pictures an item shows.
Ref<System> SpriteChooserAnimationSystem(Contexts& contexts);

// How much an item can still take, or how far it is charged. One that fires with the next hit trembles.
Ref<System> ItemStateAnimationSystem(Contexts& contexts);

// The storage opens for what is held over it, if it fits in.
Ref<System> InventoryButtonAnimationSystem(Contexts& contexts);

}  // namespace mirrowen
