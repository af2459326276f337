#pragma once

#include <string>
#include <string_view>

#include "engine/Time.h"

namespace engine {

// 2026-05-01T09:30:00Z, with fractions of a second where the date has them; without the Z unless it is UTC.
std::string toIsoText(DateTime date);
// 05/01/2026 09:30:00, as other services write dates.
std::string toMonthFirstText(DateTime date);

// Takes 2026-05-01, 2026-05-01T09:30 and 2026-05-01T09:30:15.25, with a space for the T if you like, and Z or
// an offset such as +02:00 behind; both of these give a UTC date. False, and `date` as it was, for anything
// else.
bool parseIsoText(std::string_view text, DateTime& date);

// [-][d.]hh:mm:ss[.fffffff], as 36:00:00 never reads: that is 1.12:00:00.
std::string toClockText(TimeSpan span);
// Takes that form, with fewer digits too. False, and `span` as it was, for anything else.
bool parseClockText(std::string_view text, TimeSpan& span);

}  // namespace engine
