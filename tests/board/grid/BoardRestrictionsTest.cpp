/*
 * Checks how the answers of several board restrictions are combined into one. Restrictions are
 * added one after another and the same questions are asked again after each step, so a check
 * depends on those added before it, until they are cleared.
 */
#include <gtest/gtest.h>

#include "board/entities/GameEntity.h"
#include "board/grid/BoardRestrictions.h"

namespace mirrowen {
namespace {

// Speaks about selection alone, with a fixed answer. Other questions, such as the start of a drag,
// fall to the base class and so count as unanswered.
struct Selection : AbstractBoardRestriction {
  explicit Selection(RestrictionResult result) : result(result) {}
  RestrictionResult CanBeSelected(GameEntity&) const override { return result; }
  const RestrictionResult result;
};
struct NoHints : AbstractBoardRestriction {
  // This is why selection stays free below: a restriction that does not confine input refuses just
  // what it names.
  bool confinesInput() const override { return false; }
  RestrictionResult CanHint() const override { return RestrictionResult::Disallow; }
};

TEST(BoardRestrictionsTest, OneThatAllowsBeatsAllThatRefuse) {
  GameContext game;
  GameEntity& item = game.CreateEntity();
  BoardRestrictions restrictions;
  EXPECT_FALSE(restrictions.IsSelectionRestricted(item));
  restrictions.AddBoardRestriction(make<NoHints>());
  EXPECT_TRUE(restrictions.IsHintRestricted());
  EXPECT_FALSE(restrictions.IsSelectionRestricted(item));

  const auto refuses = make<Selection>(RestrictionResult::Disallow);
  restrictions.AddBoardRestriction(refuses);
  EXPECT_TRUE(restrictions.IsSelectionRestricted(item));
  restrictions.AddBoardRestriction(make<Selection>(RestrictionResult::Allow));
  EXPECT_FALSE(restrictions.IsSelectionRestricted(item));
  // What no restriction speaks of is refused as long as the player is confined.
  EXPECT_TRUE(restrictions.IsDragStartRestricted(item));
  restrictions.ClearBoardRestrictions();
  EXPECT_FALSE(restrictions.IsDragStartRestricted(item));

  restrictions.AddBoardRestriction(make<Selection>(RestrictionResult::Optional));
  // Optional is not a refusal: with nobody else against it, the item can be selected.
  EXPECT_FALSE(restrictions.IsSelectionRestricted(item));
}

}  // namespace
}  // namespace mirrowen
