/*
 * Puts a player at a given point of the story and checks whether the popup appears there, and what
 * each of its two answers does to place, gems and reloads. startAt forces the address, then makes,
 * loads and enters the task by hand. The tests answer the popup it returns and compare the state
 * before and after. The fixture's managers are shared by all starts within a test, so an earlier
 * start can decide what a later one shows.
 */
#include "content/data/shared/ContentDatabase.h"
#include "meta/popups/ProgressionIssuePopup.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionManager.h"
#include "shell/IMetaReloader.h"
#include "support/TownGame.h"

namespace mirrowen {
namespace {

struct Reloader final : Object, IMetaReloader {
  void TryReload() override { ++reloads; }
  int reloads = 0;
};

struct OpenStory final : Object, IContentGateProvider {
  bool HasStoryContentGateDefined() const override { return true; }
  int StoryContentGate() const override { return 100; }
};

// A story of forty days, all of which may be played.
class ProgressionIssuePopupTest : public TownGame {
 protected:
  void makeManagers() override {
    // Days already in the content are kept. The list is filled before ProgressionManager is added,
    // so that it never meets a shorter story.
    auto& days = dynamic_cast<StoryProgressionTimelineDefinition&>(
                     *CMS::content()->m_config->m_storyProgression.value())
                     .m_progressionList;
    while (days.size() < 40) {
      const auto day = make<StoryProgressionDayDefinition>();
      day->setGuid(guidOfPath("day " + std::to_string(days.size())));
      day->m_intro = make<DayIntroDataDefinition>();
      // Enough tasks for the highest address used here, 36.11.
      for (int i = 0; i < 12; ++i) day->m_tasks.push_back(make<DayTaskDataDefinition>());
      days.emplace_back(day.get());
    }
    progression = add<ProgressionManager>();
    TownGame::makeManagers();
    endOfContent = add<EndOfContentManager>();
  }
  void SetUp() override {
    withScreen();
    Injection::Map<IMetaReloader>(reloader);
    TownGame::SetUp();
    openScreen();
    // The gate of 100 lies beyond the forty days. Evaluate comes after the registration, so that
    // it counts.
    endOfContent->RegisterContentGateProvider(*openStory);
    endOfContent->Evaluate();
  }

  // The game starts with the player there. Null when it has nothing to say.
  ProgressionIssuePopup* startAt(const char* address) {
    progression->ForceProgressionToAddress(address);
    const auto queue = make<LoadQueue>();
    // The task is kept in the fixture because the popup is answered after this call has returned,
    // while the queue is needed only here.
    task = make<ProgressionIssueTask>(*queue);
    task->Initialise();
    run(*queue);
    task->Enter();
    frames(60);
    return Injection::Get<OstrelUIController>()->object().findBelow<ProgressionIssuePopup>();
  }
  std::string at() const {
    return progression->storyProgressionPath()->path().currentNode()->address().ToString();
  }
  float gems() const { return balance(CurrencyId::Gems); }

  ProgressionManager* progression = nullptr;
  EndOfContentManager* endOfContent = nullptr;
  const Ref<Reloader> reloader = make<Reloader>();
  const Ref<OpenStory> openStory = make<OpenStory>();
  Ref<ProgressionIssueTask> task;
};

TEST_F(ProgressionIssuePopupTest, TheFirstChoiceCountsAndBringsTheGiftOnce) {
  const float before = gems();
  auto* popup = startAt("36.11");
  ASSERT_TRUE(popup);
  EXPECT_TRUE(popup->object().activeInHierarchy());
  popup->ResolveStayPut();
  const float after = gems();
  EXPECT_GT(after, before);
  // The popup is still at hand after its first answer, so further calls have to change neither
  // gems, place nor reloads.
  popup->ResolveStayPut();
  popup->ResolveRestartDay36();
  EXPECT_EQ(gems(), after);
  EXPECT_EQ(at(), "36.11");
  EXPECT_EQ(reloader->reloads, 0);
  // Lets the first popup go, so that the next search can't find it again.
  frames(60);
  EXPECT_FALSE(startAt("36.11"));
}

TEST_F(ProgressionIssuePopupTest, TheDayCanBePlayedAgain) {
  const float before = gems();
  auto* popup = startAt("38.2");
  ASSERT_TRUE(popup);
  popup->ResolveRestartDay36();
  EXPECT_EQ(at(), "36.Intro");
  EXPECT_EQ(reloader->reloads, 1);
  EXPECT_GT(gems(), before);
}

TEST_F(ProgressionIssuePopupTest, WhoComesLaterIsNeverAsked) {
  // The first start passes without a question, and that settles it: 36.11, which brings the popup
  // in the first test, is now silent too.
  EXPECT_FALSE(startAt("36.9"));
  EXPECT_FALSE(startAt("36.11"));
}

}  // namespace
}  // namespace mirrowen
