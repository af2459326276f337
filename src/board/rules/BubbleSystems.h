#pragma once

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class BonusItemSettings;

// A merge can make a bubble with a second copy of the new item in it, on the nearest free cell. The player
// opens it for a price, sells it, or lets it burst.

class BonusItemGenerationSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit BonusItemGenerationSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  void makeBubble(PlayerMoveEntity& move, GameEntity& merged, const BonusItemSettings& settings);

  Contexts& m_contexts;
  const Group<GameEntity>& m_activeBonusItems;
};

class BonusItemStartTimerSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit BonusItemStartTimerSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& bubbles) override;
};

// No bubble bursts while its item is selected.
class BonusItemTimerExpirySystem final : public System {
 public:
  explicit BonusItemTimerExpirySystem(Contexts& contexts);
  void Activate() override;
  void Deactivate() override;
  void Execute() override;

 private:
  // The player looked away for one of them: the others begin anew.
  void restartOthers(const GameEntity& item);

  const Group<GameEntity>& m_runningTimers;
};

// What becomes of a bubble that was sold, opened, or has burst.
class BonusItemRemoveBlockerSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit BonusItemRemoveBlockerSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& bubbles) override;
  void open(GameEntity& bubble, const std::vector<GameEntity*>& items);
  void end(GameEntity& bubble, const std::vector<GameEntity*>& items, bool isSold);

  Contexts& m_contexts;
};

// Whoever buys an item for gems in the shop may like it in bubbles, too.
class BonusItemStorePurchaseSystem final : public System {
 public:
  void Initialize() override;
  void TearDown() override;
};

// From some level on, a merge also gives a coin.
class ExtraCoinGenerationSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit ExtraCoinGenerationSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;

  Contexts& m_contexts;
};

}  // namespace mirrowen
