/*
 * Checks an A/B test condition and an end-of-content condition against a fake player. Each test
 * sets the fake's state and the condition's fields, then compares what holds answers. The fake is
 * registered when the fixture is built, so a test only changes its fields between two questions.
 */
#include "ConditionTest.h"
#include "content/data/conditions/ContentConditions.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "support/FakePlayer.h"

namespace mirrowen {
namespace {

class ContentConditionsTest : public ConditionTest {
 protected:
  FakePlayer& player = put<IPlayerModel>(InjectionContext::Shell, make<FakePlayer>());
};

TEST_F(ContentConditionsTest, AnAssignmentCountsByVariantAndOnceItIsFinal) {
  struct Case {
    const char* state;  // the player's variant; '?' while it is pending, null for none at all
    const char* asked;
    bool never, been;
  };
  // Cases without a state come first, because testState is set but not cleared inside the loop.
  for (const Case& c : {Case{nullptr, "", true, false},
                        Case{nullptr, "b", true, false},
                        Case{"?b", " ", true, false},
                        Case{"?b", "b", true, true},
                        Case{"?b", "a", true, false},
                        Case{"B", "", false, true},
                        Case{"B", "b", false, true},
                        Case{"B", "a", true, false},
                        Case{"", "a", true, false}}) {
    SCOPED_TRACE(std::string(c.state ? c.state : "none") + " asked for " + c.asked);
    TestStateDto state;
    if (c.state) {
      state.m_pending = *c.state == '?';
      // Adding the flag skips the '?', so "?b" is a pending "b"; m_pending has to be set first.
      state.m_variantId = c.state + state.m_pending;
      player.testState = &state;
    }
    // m_logic still has its default here, which asks for the opposite of BeenAssignedTo; yet a
    // pending "b" satisfies both.
    ABTestCondition condition;
    condition.m_abTestId = "prices";
    condition.m_abTestVariantId = c.asked;
    EXPECT_EQ(holds(condition), c.never);
    condition.m_logic = ABTestConditionLogic::BeenAssignedTo;
    EXPECT_EQ(holds(condition), c.been);
    condition.m_abTestId = " ";
    EXPECT_FALSE(holds(condition));
  }
}

TEST_F(ContentConditionsTest, TheEndOfTheStoryCanBeNegated) {
  EndOfContentCondition condition;
  EXPECT_FALSE(holds(condition)) << "nothing is asked";
  condition.m_hasSeenEndOfContent = true;
  condition.m_currentlyAtEndOfContent = true;
  player.hasSeenEndOfContent = true;
  EXPECT_TRUE(holds(condition)) << "one yes will do, and nobody knows of the other";
  condition.m_negateLogic = true;
  EXPECT_FALSE(holds(condition));
}

}  // namespace
}  // namespace mirrowen
