/*
 * Defines the answers a restriction can give, the base class that gives them, and the collection
 * that weighs them for the board. A concrete restriction overrides the questions it cares about
 * and is added to BoardRestrictions, which the board's code asks through IBoardRestrictions.
 */
#pragma once

#include <vector>

#include "board/grid/IBoardRestrictions.h"
#include "engine/Math.h"

namespace mirrowen {

// What one restriction says. Among several, one that allows beats all that refuse.
enum class RestrictionResult : int32_t {
  // Must stay 0: the base class answers with {}, which is this value. The others must stay single
  // bits, because the answers are combined with "or".
  None = 0,  // it has no say in this
  Allow = 1,
  Optional = 2,  // neither way
  Disallow = 4,
};

// All questions have a default without an opinion. Mind that confinesInput is true by default, so
// even a subclass that overrides nothing blocks the player's input; one that only concerns hints
// or timers has to return false there.
class AbstractBoardRestriction : public Object {
 public:
  // While any restriction confines the player, whatever none of them allows is refused.
  virtual bool confinesInput() const { return true; }

  virtual RestrictionResult CanBeSelected(GameEntity& /*item*/) const { return {}; }
  virtual RestrictionResult CanStartDrag(GameEntity& /*item*/) const { return {}; }
  virtual RestrictionResult CanEndDrag(GameEntity& /*start*/, GameEntity& /*target*/) const { return {}; }
  virtual RestrictionResult CanEndDrag(GameEntity& /*start*/, GameGridNode& /*node*/) const { return {}; }
  virtual RestrictionResult CanMerge(GameEntity& /*start*/, GameEntity& /*target*/) const { return {}; }
  virtual RestrictionResult CanActivate(GameEntity& /*item*/) const { return {}; }
  virtual RestrictionResult CanStoragePut(GameEntity& /*item*/) const { return {}; }
  virtual RestrictionResult CanHint() const { return {}; }
  virtual RestrictionResult CanChargeTimerFinish() const { return {}; }
  // Only Allow makes the collection ask the two methods below for this generator.
  virtual RestrictionResult IsGeneratorRestricted(GameEntity& /*generator*/) const { return {}; }
  // Tells what comes next without using it up, hence const; the Pop variant may change the
  // restriction's state.
  virtual GameEntityDefinition* PeekNextGenerationRestriction(GameEntity& /*generator*/) const {
    return nullptr;
  }
  virtual GameEntityDefinition* PopNextGenerationRestriction(GameEntity& /*generator*/) { return nullptr; }
};

class BoardRestrictions final : public Object, public IBoardRestrictions {
 public:
  void AddBoardRestriction(Ref<AbstractBoardRestriction> restriction) override;
  void RemoveBoardRestriction(AbstractBoardRestriction& restriction) override;
  // Drops the restrictions of all owners at once. With an empty list none of the queries below
  // reports a restriction.
  void ClearBoardRestrictions() override { m_restrictions.clear(); }

  bool HasInputRestrictions() const override;
  bool IsSelectionRestricted(GameEntity& item) const override;
  bool IsDragStartRestricted(GameEntity& item) const override;
  bool IsDragEndRestricted(GameEntity& start, GameEntity& target) const override;
  bool IsDragEndRestricted(GameEntity& start, GameGridNode& targetNode) const override;
  bool IsMergeEndRestricted(GameEntity& start, GameEntity& target) const override;
  bool IsActivationRestricted(GameEntity& item) const override;
  bool IsStoragePutRestricted(GameEntity& item) const override;
  bool IsHintRestricted() const override;
  bool IsChargeTimerRestricted() const override;
  bool IsGeneratorRestricted(GameEntity& generator) const override;
  GameEntityDefinition* PeekGeneratorRestriction(GameEntity& generator) const override;
  GameEntityDefinition* PopGeneratorRestriction(GameEntity& generator) override;

 private:
  template <class Ask>
  RestrictionResult combine(Ask ask) const;
  template <class Ask>
  bool isInputRestricted(Ask ask) const;
  template <class Take>
  GameEntityDefinition* nextGeneration(GameEntity& generator, Take take) const;

  // In the order of adding, which decides who is asked first for a generator's next item. Holds no
  // restriction twice.
  std::vector<Ref<AbstractBoardRestriction>> m_restrictions;
};

}  // namespace mirrowen
