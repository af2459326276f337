/*
 * Checks conditions on the player's level, the place in the story and the time since the last
 * session. Level and story are read from the save through a fake player as long as no progression
 * manager is registered; once a test registers one, its nodes decide. The last test sets the last
 * login of a fake service manager against the clock.
 */
#include "ConditionTest.h"
#include "content/data/conditions/PlayerConditions.h"
#include "meta/IProgressionManager.h"
#include "state/progression/ProgressionNode.h"
#include "support/FakePlayer.h"
#include "support/FakeServices.h"

namespace mirrowen {
namespace {

using enum ConditionComparison;

class Progression : public Object, public IProgressionManager {
 public:
  const ProgressionNode* currentPlayerLevel() const override { return &level; }
  const ProgressionNode* currentStoryNode() const override { return story.get(); }
  // Knows a single address; others give null, which makes a story condition false.
  const ProgressionNode* GetStoryNodeFromAddress(const std::string& address) const override {
    return address == "2.Intro" ? &secondDay : nullptr;
  }

  ProgressionNode level, secondDay;
  Ref<ProgressionNode> story = make<ProgressionNode>();
};

class EndNode : public ProgressionNode {
  // Reached by a virtual call through ProgressionNode, so it may be private here.
  bool isEndOfPath() const override { return true; }
};

class PlayerConditionsTest : public ConditionTest {
 protected:
  bool holdsStory(ConditionComparison compare, const char* address) {
    StoryProgressionCondition condition;
    condition.m_compare = compare;
    condition.m_storyProgression = address;
    return holds(condition);
  }

  FakePlayer& player = put<IPlayerModel>(InjectionContext::Shell, make<FakePlayer>());
};

TEST_F(PlayerConditionsTest, TheFirstLevelIsZero) {
  PlayerLevelCondition fifth;
  fifth.m_compare = HigherOrEqual;
  // Levels in conditions count from 0, saved ones from 1, so 4 here is the saved level 5.
  fifth.m_playerLevel = 4;
  player.level = 4;
  EXPECT_FALSE(holds(fifth));
  player.level = 5;
  EXPECT_TRUE(holds(fifth));

  // What the progression says holds over what was saved.
  Progression& progression = put<IProgressionManager>(InjectionContext::Meta, make<Progression>());
  // 3 >= 4 fails, although the saved level 5 would pass.
  progression.level.index = 3;
  EXPECT_FALSE(holds(fifth));
}

TEST_F(PlayerConditionsTest, TheSavedStoryAnswersWhileTheTownIsNotThere) {
  struct Case {
    const char* reached;
    ConditionComparison compare;
    const char* asked;
    bool holds;
  };
  // The day is compared before the part. Within a day the intro comes first, however it is
  // capitalised, then the numbers, then the outro, and a day alone equals its intro. The last
  // three cases have no day, an unknown part and nothing reached; each is simply false.
  for (const Case& c : {Case{"3.Outro", Higher, "3.5", true},
                        Case{"3.intro", Lower, "3.1", true},
                        Case{"3.9", Higher, "4.1", false},
                        Case{"4.1", Higher, "3.9", true},
                        Case{"4", Equals, "4.Intro", true},
                        Case{"3.5", Higher, "Intro", false},
                        Case{"3.5", Higher, "2.Middle", false},
                        Case{"", Lower, "2.1", false}}) {
    player.storyAddress = c.reached;
    EXPECT_EQ(holdsStory(c.compare, c.asked), c.holds) << c.reached << " and " << c.asked;
  }
}

TEST_F(PlayerConditionsTest, TheStoryIsComparedByItsPath) {
  Progression& progression = put<IProgressionManager>(InjectionContext::Meta, make<Progression>());
  progression.secondDay.pathIndex = 6;
  progression.story->pathIndex = 5;
  EXPECT_TRUE(holdsStory(Lower, "2.Intro"));
  EXPECT_FALSE(holdsStory(Higher, "2.Intro"));
  EXPECT_FALSE(holdsStory(Lower, "7.Intro"));
  // Who has seen it all is past everything.
  progression.story = make<EndNode>();
  EXPECT_TRUE(holdsStory(Lower, "2.Intro"));
  progression.story = nullptr;
  EXPECT_FALSE(holdsStory(Lower, "2.Intro"));
}

TEST_F(PlayerConditionsTest, AfterASpanMeansNoLongerAgoThanThat) {
  FakeServices& services = put<IServiceManager>(InjectionContext::Shell, make<FakeServices>());
  PlayerTimeSinceLastSession recently, longAgo;
  recently.m_time = longAgo.m_time = TimeSpan::fromHours(2);
  longAgo.m_compare = DurationConditionComparison::BeforeTimeSpan;
  EXPECT_FALSE(holds(recently) || holds(longAgo)) << "a new account";
  services.lastLogin = clock->utc - TimeSpan::fromHours(1);
  // A login 1 h ago lies after the moment 2 h ago, one 3 h ago before it.
  EXPECT_TRUE(holds(recently) && !holds(longAgo));
  services.lastLogin = clock->utc - TimeSpan::fromHours(3);
  EXPECT_TRUE(!holds(recently) && holds(longAgo));
}

}  // namespace
}  // namespace mirrowen
