#pragma once

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A generator that comes into play is full: made by a merge or by another generator, placed from the queue
// beside the board, or freed from a blocker. Chests open only when the player wants.
void fillNewGenerators(const std::vector<GameEntity*>& items);

inline std::vector<GameEntity*> newItemsOf(const LevelUpAction& action) { return action.GetEntities(); }
inline std::vector<GameEntity*> newItemsOf(const AbstractGameEntityListAction& action) {
  return action.entities.entities();
}

template <class Action>
class PopulateGeneratorSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit PopulateGeneratorSystem(Contexts& contexts) {
    m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<Action>()));
  }

 private:
  bool Filter(PlayerMoveEntity& move) override { return move.has<Action>(); }
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override {
    for (const PlayerMoveEntity* move : moves) fillNewGenerators(newItemsOf(move->get<Action>()));
  }
};
using MergePopulateGeneratorSystem = PopulateGeneratorSystem<LevelUpAction>;
using GeneratePopulateGeneratorSystem = PopulateGeneratorSystem<GenerateAction>;
using QueuedItemPopulateGenerateSystem = PopulateGeneratorSystem<PlaceQueuedItemOntoBoardAction>;

class UnblockedPopulateGeneratorSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit UnblockedPopulateGeneratorSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override { fillNewGenerators(items); }
};

// Two half-used chests make one that has given as much as both, but always has something left.
class MergePopulateTemporaryGeneratorSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit MergePopulateTemporaryGeneratorSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// A generator that takes items asks for the first of them from the start.
class GeneratorInitializeSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GeneratorInitializeSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& generators) override;
};

// Chests and their like are used up with the last thing that they give, and may leave something behind.
class GeneratorTemporaryKillSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GeneratorTemporaryKillSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& generators) override;
  void kill(GameEntity& generator);

  Contexts& m_contexts;
};

}  // namespace mirrowen
