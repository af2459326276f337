#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "foundation/Engine.h"

namespace mirrowen {
namespace {

// Whoever starts, on whatever day, gets through the story's fifth chapter in a few days. From then on there
// is always an event: on every day of the year one that asks for no more than that.
TEST(YearTest, EveryDayHasAnEventForThoseWhoAreNew) {
  const Json calendar = Json::parse(readFile(programPath("Cms") / "schedules.json").value());
  const Json backend = Json::parse(readFile(programPath("assets") / "backend.json").value());
  const int64_t days = backend["schedulesRepeatAfterDays"].integer();
  std::vector<bool> hasEvent(size_t(days), false);
  const DateTime start(2027, 1, 4);
  for (const Json& name : backend["schedules"].elements()) {
    const Json& schedule = calendar[name.text()];
    const Json& conditions = schedule["m_template"]["m_conditions"]["$values"];
    if (conditions.elements().empty()) continue;  // for those who have seen all of the story
    const std::string gate = conditions.elements()[0]["m_storyProgression"].text();
    if (std::atoi(gate.c_str()) > 5) continue;
    for (const Json& run : schedule["m_occurrences"]["$values"].elements()) {
      DateTime from, to;
      parseIsoText(run["m_startTime"].text(), from);
      parseIsoText(run["m_endTime"].text(), to);
      for (DateTime day = from; day < to; day = day + TimeSpan::fromDays(1)) {
        const auto number = int64_t((day - start).totalDays());
        hasEvent[size_t((number % days + days) % days)] = true;
      }
    }
  }
  for (size_t day = 0; day < hasEvent.size(); ++day)
    EXPECT_TRUE(hasEvent[day]) << toIsoText(start + TimeSpan::fromDays(double(day)));
}

}  // namespace
}  // namespace mirrowen
