/*
 * Checks the order in which story content is played: the days across nested timelines, and the
 * parts within one day.
 */
#include <gtest/gtest.h>

#include "content/data/story/ProgressionResponders.h"
#include "content/data/story/StoryProgression.h"
#include "content/framework/Fields.h"

namespace mirrowen {

static Ref<StoryProgressionDayDefinition> makeDay(const char* id) {
  auto day = make<StoryProgressionDayDefinition>();
  day->m_Id = id;
  return day;
}

TEST(StoryProgression, PlaysTheDaysOfAllTimelinesInOrder) {
  const auto story = make<StoryProgressionTimelineDefinition>(),
             summer = make<StoryProgressionTimelineDefinition>();
  const auto d1 = makeDay("1"), d2 = makeDay("2"), d3 = makeDay("3"), d4 = makeDay("4"),
             draft = makeDay("draft");
  draft->m_inDevelopment = true;
  const auto list = [](StoryProgressionTimelineDefinition& timeline,
                       std::vector<StoryProgressionDataDefinition*> entries) {
    for (auto* entry : entries) timeline.m_progressionList.emplace_back(entry);
  };
  list(*story, {d1.get(), nullptr, summer.get(), draft.get(), d4.get()});
  list(*summer, {d2.get(), story.get(), d3.get()});  // content that goes in a circle must not hang the game
  std::string order;
  for (const IProgressionDefinition* day : story->GetProgressionNodes()) order += day->id();
  // The summer timeline opens in its place between 1 and 4. The empty entry, the day in
  // development and the way back into the running timeline add nothing.
  EXPECT_EQ(order, "1234");
  // The two timelines hold each other by counted references, so one side has to let go before
  // either can be freed.
  summer->m_progressionList.clear();
}

// Players' progress counts on this order.
TEST(StoryProgression, BeginsADayWithItsIntroAndEndsWithItsOutro) {
  StoryProgressionDayDefinition day;
  // Set before the intro, to show that the order comes from the kind of part and not from when it
  // was set. The empty task is left out.
  day.m_outro = make<DayOutroDataDefinition>();
  day.m_intro = make<DayIntroDataDefinition>();
  day.m_tasks = {make<DayTaskDataDefinition>(), nullptr, make<DayTaskDataDefinition>()};
  const std::vector<IProgressionDefinition*> expected = {
      day.m_intro.get(), day.m_tasks[0].get(), day.m_tasks[2].get(), day.m_outro.get()};
  EXPECT_EQ(day.GetChildren(), expected);
}

}  // namespace mirrowen
