#pragma once

#include "board/entities/MoveActions.h"
#include "board/grid/GameNodeFilter.h"
#include "board/moves/AbstractActionCheckSystem.h"

namespace mirrowen {

// From the trigger of a generator to the new items on the board. What is triggered asks for an activation;
// the checks look for charges, energy, required items and free cells, each with a word to the player when it
// refuses; what passes all of them produces within the same turn.

// Some generators work by themselves, as long as they hold anything and find room for it.
class GeneratorPassiveTriggerSystem final : public System {
 public:
  explicit GeneratorPassiveTriggerSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_groupPassiveGenerators;
};

class GeneratorTriggerSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GeneratorTriggerSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& generators) override;

  Contexts& m_contexts;
};

class GeneratorInventoryCheck final : public AbstractActionCheckSystem<GeneratorTriggerAction> {
 public:
  using AbstractActionCheckSystem::AbstractActionCheckSystem;

 private:
  bool ValidateAction(GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity&) override;
};

class GeneratorEnergyCheck final : public AbstractActionCheckSystem<GeneratorTriggerAction> {
 public:
  using AbstractActionCheckSystem::AbstractActionCheckSystem;

 private:
  bool ValidateAction(GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity&) override;
};

class GeneratorConsumeCheck final : public AbstractActionCheckSystem<GeneratorTriggerAction> {
 public:
  using AbstractActionCheckSystem::AbstractActionCheckSystem;

 private:
  bool ValidateAction(GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity& move) override;
};

// Chooses a cell for each new item, and keeps it free.
class GeneratorBoardSpaceCheck final : public AbstractActionCheckSystem<GeneratorTriggerAction> {
 public:
  explicit GeneratorBoardSpaceCheck(Contexts& contexts);

 private:
  bool ValidateAction(GameEntity& generator, GeneratorTriggerAction&, PlayerMoveEntity& move) override;
  GameGridNode* findTargetNode(GameEntity& generator, const std::vector<GameGridNode*>& taken) const;

  const GameNodeFilter m_filterOccupier;
};

class GeneratorActivateSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit GeneratorActivateSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  static void activate(PlayerMoveEntity& move, GameEntity& generator);
};

}  // namespace mirrowen
