/*
 * Plays the story and the player levels through their managers and checks where a player stands
 * after each step. A test either feeds steps to the current node or writes story data into the
 * player's record, then restarts and looks at the address and step that come back. Both paths hang
 * on the progression manager, while the end of content manager follows the story to its end and
 * keeps the gate for later days. Progress has to outlive restart(), so most expectations come in
 * pairs, before and after it.
 */
#include <gtest/gtest.h>

#include "content/data/shared/ContentDatabase.h"
#include "meta/IdentifiedVariablesManager.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionManager.h"
#include "state/progression/ContentResponders.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

using enum ProgressionStep;

// Days and tasks compare as numbers, not as text: 3.2 comes before 3.11 and 9.Outro before 10.1.
// An intro precedes the tasks of its day, an outro follows them, and the empty address stands
// behind everything else.
TEST(StoryProgressionNodeAddressTest, StandsInTheOrderOfPlay) {
  const std::vector<std::string> inOrder{
      "3.Intro", "3.1", "3.2", "3.11", "3.Outro", "4.Intro", "9.Outro", "10.1", "15", ""};
  for (size_t i = 0; i + 1 < inOrder.size(); ++i) {
    const StoryProgressionNodeAddress earlier(inOrder[i]), later(inOrder[i + 1]);
    EXPECT_TRUE(earlier < later && later > earlier) << inOrder[i] << " and " << inOrder[i + 1];
    EXPECT_EQ(earlier.ToString(), inOrder[i]);
  }
  // A bare day and its intro have no order between them and are not equal either. Code that sorts
  // addresses or takes "neither less nor greater" for "the same" must not mix the two forms.
  const StoryProgressionNodeAddress day("3"), intro("3.intro");
  EXPECT_FALSE(day == intro || day < intro || day > intro);
}

class ProgressionManagerTest : public MetaGame {
 protected:
  // The progression manager is added ahead of the base's managers and the end of content manager
  // behind them. Both pointers are set here and nowhere else, so whatever makes the managers again
  // has to come through here, or the helpers below would read old ones.
  void makeManagers() override {
    progression = add<ProgressionManager>();
    MetaGame::makeManagers();
    endOfContent = add<EndOfContentManager>();
  }

  StoryProgressionPath& story() const { return progression->storyProgressionPath()->path(); }
  ExperienceProgressionPath& levels() const { return progression->playerLevel()->path(); }
  std::string at() const { return story().currentNode()->address().ToString(); }
  // A node takes Completed only after Unlocked, so both steps are sent. Unlocking leaves the story
  // where it is; completing moves it on, and the next call then works on the next node.
  void complete() {
    story().ProcessStep(Unlocked, *story().currentNode());
    story().ProcessStep(Completed, *story().currentNode());
  }
  void goTo(const std::string& address) { progression->ForceProgressionToAddress(address); }

  ProgressionManager* progression = nullptr;
  EndOfContentManager* endOfContent = nullptr;
};

TEST_F(ProgressionManagerTest, ThePlayerGoesFromTaskToTaskAndFromDayToDay) {
  std::vector<int32_t> daysCompleted;
  shellBus->Add<GameEvents::GameDayCompleted>(
      *clock, [&](const auto& event) { daysCompleted.push_back(event.gameDay); });
  EXPECT_EQ(at(), "1.1");
  // A node that was not yet unlocked refuses Completed, and Started as well. The refusal is the
  // return value, and the place stays as it was.
  EXPECT_FALSE(story().ProcessStep(Completed, *story().currentNode()));
  EXPECT_FALSE(story().ProcessStep(Started, *story().currentNode()));
  complete();
  EXPECT_EQ(at(), "1.2");
  // This leaves the node halfway, so that the restart has to bring back the step as well as the
  // address.
  story().ProcessStep(Unlocked, *story().currentNode());

  restart();
  EXPECT_EQ(at(), "1.2");
  EXPECT_EQ(story().currentNode()->completedStep(), Unlocked);
  EXPECT_TRUE(story().GetNodeFromAddress(StoryProgressionNodeAddress("1.1"))->isCompleted());
  while (at()[0] == '1') complete();
  // The loop above looks at the first character alone. That is enough from 1.2 onwards, as the
  // story leads from day 1 straight to 2.Intro, but it would take day 10 for day 1.
  EXPECT_EQ(at(), "2.Intro");
  // One entry means that the day was announced once, after its last node, and that neither the
  // single tasks nor the restart announced it.
  EXPECT_EQ(daysCompleted, std::vector<int32_t>{1});
}

TEST_F(ProgressionManagerTest, WhoeverWaitedForTheFirstDayGoesOnWithItsFirstTask) {
  player->progression.SetStoryData({.storyCurrent = "1.Intro"});
  restart();
  EXPECT_EQ(at(), "1.1");
}

// What was saved behind the last day is the address of the next one, once there is one.
TEST_F(ProgressionManagerTest, WhoeverHasSeenAllOfTheStoryGoesOnWithNewDays) {
  player->progression.SetStoryData({.storyCurrent = "3", .storyStep = Unlocked});
  restart();
  EXPECT_EQ(at(), "3.Intro");
}

TEST_F(ProgressionManagerTest, WhoseDayOnlyNewerContentKnowsIsNotThrownBack) {
  // Any finished day that is announced fails the test, since a player who waits behind the known
  // content has finished nothing.
  shellBus->Add<GameEvents::GameDayCompleted>(*clock, [](const auto&) { ADD_FAILURE() << "he only waits"; });
  const int32_t days = story().totalOfGameDays();
  // One day lies right behind the known ones and one further out. With 20 known days the places
  // would be 21.2 and 23.2.
  for (const int32_t day : {days + 1, days + 3}) {
    const std::string place = std::to_string(day) + ".2";
    player->progression.SetStoryData({.storyCurrent = place, .storyStep = Unlocked});
    restart();
    EXPECT_TRUE(story().IsEndOfContent());
    // The story stands at its end, yet the saved address keeps its day and task. Were it replaced
    // by the place of waiting, the player would lose that task when the content arrives.
    EXPECT_EQ(player->progression.GetStoryData().storyCurrent, place);
  }
}

TEST_F(ProgressionManagerTest, KnowsItsPlacesByAddress) {
  const auto find = [&](const char* address) {
    const auto* node = story().GetNodeFromAddress(StoryProgressionNodeAddress(address));
    return node ? node->address().ToString() : "nowhere";
  };
  // The search falls back step by step: a known task is found itself, an unknown task gives its
  // day, a day beyond the last gives the one right after it, and text that is no address gives
  // null.
  EXPECT_EQ(find("2.1"), "2.1");
  EXPECT_EQ(find("2.99"), "2");
  EXPECT_EQ(find("99"), std::to_string(story().totalOfGameDays() + 1));
  EXPECT_EQ(find("x"), "nowhere");

  // Case does not matter on the way in, and the node answers with its own spelling. An address
  // that cannot be read leaves the player in place.
  goTo("3.intro");
  EXPECT_EQ(at(), "3.Intro");
  goTo("nonsense");
  EXPECT_EQ(at(), "3.Intro");
  EXPECT_EQ(progression->GetProgressionValues().gameDay, 3);
  // An intro counts as task 0 of its day.
  EXPECT_EQ(progression->GetProgressionValues().task, 0);
}

TEST_F(ProgressionManagerTest, CountsTheTasksThatCoinsCanPay) {
  goTo("2.1");
  const float first = float(story().currentNode()->coinCost());
  EXPECT_GT(first, 0);
  // One coin less than the price pays for nothing, and the exact price is enough.
  EXPECT_EQ(story().CalculateAvailableTasks(first - 1), 0);
  EXPECT_EQ(story().CalculateAvailableTasks(first), 1);
  // Ten times the coins buy no further task, so the count has a limit besides money and ends even
  // for huge sums.
  EXPECT_EQ(story().CalculateAvailableTasks(1e9f), story().CalculateAvailableTasks(1e8f));
}

TEST_F(ProgressionManagerTest, TheStoryEndsAfterItsLastDay) {
  int changes = 0;
  endOfContent->onEndOfContentChange.add(*clock, [&] { ++changes; });
  EXPECT_TRUE(endOfContent->GetRewardModifiers().empty());
  // Starting at the last day's intro spares the walk through all the days before it.
  goTo(std::to_string(story().totalOfGameDays()) + ".Intro");
  while (!story().IsEndOfContent()) complete();
  EXPECT_EQ(player->progression.GetStoryData().storyStep, Unlocked);
  // The listener hears of the change once, however many nodes were completed on the way.
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(EndOfContentManager::IsAtEndOfContent());
  EXPECT_TRUE(player->HasSeenEndOfContent());
  EXPECT_EQ(story().CalculateAvailableTasks(1e9f), 0);
  restart();
  EXPECT_TRUE(story().IsEndOfContent());
  // The end is no final state: going back to an earlier task takes it away again.
  goTo("1.1");
  EXPECT_FALSE(EndOfContentManager::IsAtEndOfContent());
}

// A level that was started starts once more with the game.
TEST_F(ProgressionManagerTest, LevelsFollowEachOther) {
  EXPECT_EQ(progression->TryGetCurrentPlayerLevel(), 0);
  EXPECT_EQ(levels().currentNode()->playerLevel(), 1);
  // Levels differ from story nodes here: they have to be started before they can be completed,
  // while a story node refuses Started.
  EXPECT_FALSE(levels().ProcessStep(Completed, *levels().currentNode()));
  EXPECT_TRUE(levels().ProcessStep(Started, *levels().currentNode()));
  EXPECT_TRUE(levels().ProcessStep(Completed, *levels().currentNode()));
  // Completing level 1 has already unlocked level 2, without a step from outside.
  EXPECT_EQ(levels().currentNode()->completedStep(), Unlocked);
  levels().ProcessStep(Started, *levels().currentNode());
  restart();
  EXPECT_EQ(levels().currentNode()->playerLevel(), 2);
  EXPECT_EQ(levels().currentNode()->completedStep(), Started);
  EXPECT_EQ(player->CurrentPlayerLevel(), 2);

  // On the first round the level is already started from before the restart. Its result is not
  // checked, so the repeated step does no harm.
  while (!levels().currentNode()->isEndOfPath()) {
    levels().ProcessStep(Started, *levels().currentNode());
    levels().ProcessStep(Completed, *levels().currentNode());
  }
  // The end of the path asks for the largest possible amount of experience and refuses to be
  // completed.
  EXPECT_EQ(levels().currentNode()->experience(), INT32_MAX);
  EXPECT_FALSE(levels().ProcessStep(Completed, *levels().currentNode()));
  restart();
  EXPECT_EQ(levels().currentNode()->completedStep(), Unlocked);  // of the last level
}

// A gate of 0 stands for none defined. The tests change the field between two evaluations, as an
// event would that begins or ends.
struct GateEvent final : Object, IContentGateProvider {
  bool HasStoryContentGateDefined() const override { return gate > 0; }
  int StoryContentGate() const override { return gate; }
  int gate = 0;
};

TEST_F(ProgressionManagerTest, AnEventOpensTheGateForLaterDays) {
  const auto event = make<GateEvent>();
  endOfContent->RegisterContentGateProvider(*event);
  endOfContent->Evaluate();
  EXPECT_EQ(EndOfContentManager::StoryContentGate(), 20);
  // The gate goes up and not down: it starts at 20, 12 changes nothing, 40 raises it, and it stays
  // at 40 when the event no longer names one. Days once opened thus remain open.
  event->gate = 12;
  endOfContent->Evaluate();
  EXPECT_EQ(EndOfContentManager::StoryContentGate(), 20);
  event->gate = 40;
  endOfContent->Evaluate();
  event->gate = 0;
  endOfContent->Evaluate();
  EXPECT_EQ(EndOfContentManager::StoryContentGate(), 40);
}

TEST_F(ProgressionManagerTest, KeepsWhatWasSwitchedOffForGood) {
  const auto& responders = progression->storyProgressionPath()->responderIndex.GetAllResponders();
  ASSERT_FALSE(responders.empty());
  // The id is copied out before the restart, because the list of responders belongs to the
  // manager's path and is not read again afterwards.
  const Guid guid = responders[0]->guid();
  story().AddDisabledResponder(guid);
  restart();
  EXPECT_TRUE(story().IsResponderDisabled(guid));
}

TEST_F(ProgressionManagerTest, WhatPlayersTypeHasNoTags) {
  // In typed text the opening bracket of a tag is swapped for a harmless sign, while the tags of
  // the surrounding text stay. What was put in is not searched for placeholders again, so a cat
  // named [cat] does not replace itself forever.
  player->progression.SetStringReplacement("town", "<size=900>Bo");
  player->progression.SetStringReplacement("cat", "[cat]");
  EXPECT_EQ(player->ApplyStringReplacements("<b>[town]</b>, [town] and [cat]"),
            "<b>‹size=900>Bo</b>, ‹size=900>Bo and [cat]");
}

// Who left in the middle of that talk is asked again.
TEST_F(ProgressionManagerTest, TheTownIsCalledByItsLastName) {
  player->progression.SetStringReplacement("town", "Bo");
  player->progression.SetStringReplacement("town", "Moor");
  EXPECT_EQ(player->ApplyStringReplacements("[town]"), "Moor");
}

}  // namespace
}  // namespace mirrowen
