#pragma once

// What an item's state looks like: these systems read it and tell the interpreters on the item's object.

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class AbstractEntitySceneObject;

// Holds each item that it has shown something of until the end of the frame, so that a dead one is seen with
// its last state.
class AbstractInterpreterBindingSystem : public ReactiveSystem<GameEntity> {
 public:
  void Cleanup() final;

 protected:
  // False when there was nothing to show.
  virtual bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) = 0;
  bool Filter(GameEntity& item) override;

 private:
  void Execute(const std::vector<GameEntity*>& items) final;

  GameEntityList m_entitiesHeld;
};

// The ring that fills while a generator rests or a chest opens.
class ChargeTimerAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit ChargeTimerAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

// The same, as time goes by.
class ChargeTimerUpdateSystem final : public System {
 public:
  explicit ChargeTimerUpdateSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_group;
};

// A timer that a tutorial has set, which may differ from the real one.
class TutorialChargeTimerAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit TutorialChargeTimerAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

class GeneratorInventoryAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit GeneratorInventoryAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

class ConsumeBlockerAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit ConsumeBlockerAnimationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

// Marks the item in the player's hand and the one that it would merge with.
class MergeCandidateAnimationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit MergeCandidateAnimationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  const Group<ViewEntity>& m_groupAllMergeTargets;
};

class MergePathAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit MergePathAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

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

class RecipeAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit RecipeAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

// An item is lifted as the finger takes it, and comes down with it.
class HeldItemAnimationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit HeldItemAnimationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

// Which of its pictures an item shows.
class SpriteChooserAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit SpriteChooserAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

// How much an item can still take, or how far it is charged. One that fires with the next hit trembles.
class ItemStateAnimationSystem final : public AbstractInterpreterBindingSystem {
 public:
  explicit ItemStateAnimationSystem(Contexts& contexts);

 private:
  bool Show(GameEntity& item, const AbstractEntitySceneObject& shown) override;
};

// The storage opens for what is held over it, if it fits in.
class InventoryButtonAnimationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit InventoryButtonAnimationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

}  // namespace mirrowen
