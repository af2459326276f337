#pragma once

#include <string>
#include <vector>

#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/framework/VeskJson.h"
#include "engine/Files.h"
#include "engine/Json.h"

namespace mirrowen {

// The live events that players get.
inline std::vector<std::string> deliveredEvents() {
  std::vector<std::string> names;
  const Json backend = Json::parse(readFile(assetPath("backend.json")).value());
  for (const Json& name : backend["schedules"].elements()) names.push_back(name.text());
  return names;
}

// The first date of an event in the year's calendar, for everybody, also before the end of the story.
inline ScheduleDeliveryData calendarDate(const std::string& name) {
  const Json calendar = Json::parse(readFile(programPath("Cms") / "schedules.json").value());
  ScheduleDeliveryData schedule;
  VeskJson::Read(schedule, calendar[name].write());
  static_cast<LiveOpScheduleTemplateDefinition&>(*schedule.m_template).m_conditions.clear();
  const auto first = make<LiveOpScheduleOccurrenceDefinition>();
  first->m_id = schedule.m_occurrences[0]->m_id;
  first->m_startTime = schedule.m_occurrences[0]->m_startTime;
  first->m_endTime = schedule.m_occurrences[0]->m_endTime;
  schedule.m_occurrences = {first};
  return schedule;
}

}  // namespace mirrowen
