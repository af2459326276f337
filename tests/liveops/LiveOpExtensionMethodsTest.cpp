/*
 * Checks small helpers for timed events on content built by hand, without starting a game. Tests
 * that need content tables call CMSService::Initialize first, fill the tables through row(), and
 * end with CMSService::Dispose so that the next test starts anew. Rows are linked by guid or by
 * direct value, after which a helper is asked for tutorials, a skin or a turn of a schedule. The
 * last test needs no tables: it writes a schedule to JSON, empties it, and reads the text back.
 */
#include <gtest/gtest.h>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpCutsceneSets.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpSchedules.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "engine/Hash.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpUtil.h"

namespace mirrowen {

template <class T>
static Ref<T> row(AbstractVeskTable& table, const char* id) {
  // The guid is derived from the id, so a test can link to the row through m_Guid. Both are set
  // before Add, so the table receives a complete row.
  auto row = make<T>();
  row->m_Id = id;
  row->m_Guid = guidOfPath(id);
  table.Add(row);
  return row;
}

TEST(LiveOpExtensionMethods, TutorialsKnowTheNameOfTheirEvent) {
  EXPECT_EQ(GetEventTutorials(nullptr), nullptr);
  CMSService::Initialize();
  const auto event = row<LiveOpEventDefinition>(*CMS::liveOps()->m_eventDefinitions, "lanterns");
  EXPECT_EQ(GetEventTutorials(event.get()), nullptr);

  const auto tutorial = row<TutorialDefinition>(*CMS::content()->m_tutorials, "lanterns-begin");
  const auto name = row<LocTextDefinition>(*CMS::localisation()->m_locTexts, "event-lanterns");
  name->m_keyText = "Lantern Season";
  event->m_Name.setGuid(name->m_Guid);
  const auto component = make<LiveOpTutorialsComponent>();
  component->m_tutorialData = make<FeatureTutorial>();
  // Only the first of the two references gets a guid. The empty second one must not stop the names
  // from being filled in.
  component->m_tutorialData->m_tutorials.resize(2);
  component->m_tutorialData->m_tutorials[0].setGuid(tutorial->m_Guid);
  event->m_dataComponents = {component};
  // This comes after the component is attached, so that the references inside it are reached as
  // well.
  CMSService::SharedRegistry().PropagateRegistry(*event);
  EXPECT_TRUE(GetEventTutorials(event.get()));
  // The name is written into the tutorial row itself by the GetEventTutorials call above, so that
  // call has to come first.
  EXPECT_EQ(tutorial->m_stringReplacements["EVENTNAME"], "Lantern Season");
  EXPECT_EQ(GetEventCutscenes(event.get()), nullptr);
  CMSService::Dispose();
}

TEST(LiveOpExtensionMethods, AMissingSkinGivesTheDefault) {
  const auto key = make<SkinItemId>(), other = make<SkinItemId>();
  SkinItemReference reference;
  EXPECT_EQ(GetSkinItemOrDefault(reference, other.get()), other.get());
  reference.setValue(key.get());
  EXPECT_EQ(GetSkinItemOrDefault(reference, other.get()), other.get());
}

// Eight days, every ten days from the first on.
TEST(LiveOpUtil, FindsTheTurnOfARepeatingSchedule) {
  CMSService::Initialize();
  const auto event = row<LiveOpEventDefinition>(*CMS::liveOps()->m_eventDefinitions, "market");
  event->m_eventDuration = TimeSpan::fromDays(8);
  LiveOpRepeatingSchedule schedule;
  schedule.m_startDate = DateTime(2026, 1, 1);
  schedule.m_endDate = DateTime(2026, 1, 29);
  schedule.m_repeatInterval = TimeSpan::fromDays(10);
  schedule.m_eventDefinition.setValue(event.get());
  const auto indexAt = [&](DateTime time) {
    return LiveOpUtil::FindClosestScheduleIteration(schedule, time).index;
  };
  EXPECT_EQ(indexAt(DateTime(2025, 12, 1)), 0);
  EXPECT_EQ(indexAt(DateTime(2026, 1, 8)), 0) << "it still runs";
  // Turn 0 lasts from the 1st to the 9th and turn 1 begins on the 11th, so the 10th lies in the
  // gap and goes to the later turn.
  EXPECT_EQ(indexAt(DateTime(2026, 1, 10)), 1) << "the next one is nearer";
  // Turns begin on the 1st, 11th and 21st. A fourth would begin on the 31st, after the end on the
  // 29th, so index 2 is the last.
  EXPECT_EQ(indexAt(DateTime(2026, 3, 1)), 2) << "there is none after the end";
  EXPECT_EQ(LiveOpUtil::FindScheduleIteration(schedule, 1).start, DateTime(2026, 1, 11));
  EXPECT_EQ(LiveOpUtil::FindScheduleIteration(schedule, 9).start, DateTime(2026, 1, 21));
  CMSService::Dispose();
}

TEST(LiveOpsRemoteOverwrite, GoesThroughTheBackend) {
  LiveOpEndOfContentSchedule schedule;
  schedule.m_enabled = true;
  const auto date = make<EndOfContentLiveOpCalendarEvent>();
  date->m_iterationId = "spring";
  date->m_startDate = DateTime(2026, 3, 1);
  date->m_endDate = DateTime(2026, 3, 8);
  date->m_storyGate = 30;
  schedule.m_events = {date};
  const std::string json = LiveOpsRemoteOverwrite::Create(schedule).Write();
  EXPECT_NE(json.find("\"iid\""), json.npos);
  // Emptied and switched off, so that what is found below can only come from the overwrite.
  schedule.m_events.clear();
  schedule.m_enabled = false;
  schedule.SetServerOverwrite(LiveOpsRemoteOverwrite::Read(json));
  EXPECT_TRUE(schedule.IsEnabled());
  ASSERT_EQ(schedule.GetAllCalendarEvents().size(), 1u);
  const LiveOpCalendarEvent& read = *schedule.GetAllCalendarEvents()[0];
  EXPECT_EQ(read.m_endDate, date->m_endDate);
  // The story gate exists only on the derived type, so reading has to restore that type as well as
  // the dates.
  EXPECT_EQ(dynamic_cast<const EndOfContentLiveOpCalendarEvent&>(read).m_storyGate, 30);
  EXPECT_ANY_THROW(LiveOpsRemoteOverwrite::Read(R"({"e": true, "evt": [{"iid": "no date"}]})"));
}

}  // namespace mirrowen
