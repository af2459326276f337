#pragma once

#include "board/entities/GameEntity.h"
#include "board/entities/PlayerMoveEntity.h"
#include "engine/Time.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class GameGridNode;

// All that a generator has and gives goes through here: what comes next, how often each thing has come, and
// how much is left. A generator holds a charge; some refill it from a buffer, which has a timer of its own.
//
// What happened is recorded on the generator's move; the operations return that node, or null when nothing
// happened.
class IGeneratorSolver {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  // One activation gives one item, or one group of items: on the cell, or for null beside the board. Null
  // when nothing came; then nothing was used up either.
  virtual PlayerMoveEntity* Generate(GameEntity& generator, GameGridNode* targetNode) = 0;
  // A generator that takes items before it gives any asks for its next one.
  virtual void GetNextConsumableItem(GameEntity& generator) = 0;

  // From the buffer where there is one, which may not have enough; `forceFull` fills the charge all the same.
  virtual PlayerMoveEntity* FillInventory(GameEntity& generator, bool forceFull) = 0;
  virtual PlayerMoveEntity* FillBuffer(GameEntity& generator) = 0;
  virtual PlayerMoveEntity* FillInventoryAndBuffer(GameEntity& generator) = 0;

 protected:
  ~IGeneratorSolver() = default;
};

class GeneratorSolver : public Object, public IGeneratorSolver {
 public:
  PlayerMoveEntity* Generate(GameEntity& generator, GameGridNode* targetNode) override;
  void GetNextConsumableItem(GameEntity& generator) override;

  PlayerMoveEntity* FillInventory(GameEntity& generator, bool forceFull) override;
  PlayerMoveEntity* FillBuffer(GameEntity& generator) override;
  PlayerMoveEntity* FillInventoryAndBuffer(GameEntity& generator) override;

  // Whether the buffer's timer is to run with so much left in the generator and in its buffer.
  static bool WantsRefill(const GeneratorBuffer& buffer, int32_t items, int32_t bufferItems);

 protected:
  // Without a component there is no charge left.
  static void setInventory(GameEntity& generator, int32_t items);
  static PlayerMoveEntity& recordFill(GameEntity& generator, int32_t itemsAdded, int32_t itemsTotal);
};

// Generators without buffers: whatever fills one, fills it up.
class GeneratorSolver2 final : public GeneratorSolver {
 public:
  PlayerMoveEntity* FillInventory(GameEntity& generator, bool forceFull) override;
  PlayerMoveEntity* FillBuffer(GameEntity& generator) override { return FillInventory(generator, false); }
  PlayerMoveEntity* FillInventoryAndBuffer(GameEntity& generator) override {
    return FillInventory(generator, false);
  }
};

// What the timers of items count by.
DateTime boardNow();
// A time from the save. One that lies ahead was noted by a clock that has been put back since: that is now.
DateTime savedBoardTime(DateTime time);

}  // namespace mirrowen
