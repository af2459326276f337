#pragma once

#include "board/grid/GameNodeFilter.h"
#include "board/moves/AbstractActionCheckSystem.h"
#include "board/rules/DropSystems.h"

namespace mirrowen {

// Some things on the board take items: a gate that wants a key, a cauldron that wants mushrooms. The player
// drops the item on it, or taps it and lets it take what lies around.

class DragDropRemoveBlockerSystem final : public AbstractDropSystem {
 public:
  using AbstractDropSystem::AbstractDropSystem;

 private:
  bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) override;
};

class DragDropConsumeGenerateSystem final : public AbstractDropSystem {
 public:
  using AbstractDropSystem::AbstractDropSystem;

 private:
  bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) override;
};

class ConsumeTriggerSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit ConsumeTriggerSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& consumers) override;

  Contexts& m_contexts;
};

class ConsumeRequiredItemsCheck final : public AbstractActionCheckSystem<ConsumeTriggerAction> {
 public:
  using AbstractActionCheckSystem::AbstractActionCheckSystem;

 private:
  bool ValidateAction(GameEntity& consumer, ConsumeTriggerAction& action, PlayerMoveEntity& move) override;
};

class ConsumeActivateSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  struct ConsumeEvent : IEvent {};

  explicit ConsumeActivateSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;

  Contexts& m_contexts;
};

// What goes when it is triggered, and what it leaves standing around it.
class DestroyOnActivationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit DestroyOnActivationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  Contexts& m_contexts;
};

}  // namespace mirrowen
