#pragma once

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class AbstractBoardRestriction;
class GameEntity;
class GameEntityDefinition;
class GameGridNode;

// Says what the player may do on the board while a tutorial teaches a move, or a booster waits for its
// target. Without restrictions everything is free.
class IBoardRestrictions {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  virtual void AddBoardRestriction(Ref<AbstractBoardRestriction> restriction) = 0;
  virtual void RemoveBoardRestriction(AbstractBoardRestriction& restriction) = 0;
  virtual void ClearBoardRestrictions() = 0;

  virtual bool HasInputRestrictions() const = 0;
  virtual bool IsSelectionRestricted(GameEntity& item) const = 0;
  virtual bool IsDragStartRestricted(GameEntity& item) const = 0;
  virtual bool IsDragEndRestricted(GameEntity& start, GameEntity& target) const = 0;
  virtual bool IsDragEndRestricted(GameEntity& start, GameGridNode& targetNode) const = 0;
  virtual bool IsMergeEndRestricted(GameEntity& start, GameEntity& target) const = 0;
  virtual bool IsActivationRestricted(GameEntity& item) const = 0;
  virtual bool IsStoragePutRestricted(GameEntity& item) const = 0;

  virtual bool IsHintRestricted() const = 0;
  // Generators don't recharge.
  virtual bool IsChargeTimerRestricted() const = 0;
  // What the generator gives next is laid down; null when it isn't.
  virtual bool IsGeneratorRestricted(GameEntity& generator) const = 0;
  virtual GameEntityDefinition* PeekGeneratorRestriction(GameEntity& generator) const = 0;
  virtual GameEntityDefinition* PopGeneratorRestriction(GameEntity& generator) = 0;

 protected:
  ~IBoardRestrictions() = default;
};

}  // namespace mirrowen
