/*
 * Checks that dates and spans survive the way from text to value and back, and that malformed text
 * is refused. The valid texts are in the exact form the writer uses, so equality after the round
 * trip tests both directions at once.
 */
#include <gtest/gtest.h>

#include "engine/TimeText.h"

namespace engine {

TEST(TimeText, DatesReadAsTheyAreWritten) {
  for (const char* text : {"2026-05-01T09:30:00Z",
                           "0001-01-01T00:00:00",
                           "9999-12-31T23:59:59.9999999Z",
                           "2024-02-29T00:00:00.05Z"}) {
    DateTime date;
    EXPECT_TRUE(parseIsoText(text, date)) << text;
    EXPECT_EQ(toIsoText(date), text);
  }
  DateTime date;
  EXPECT_TRUE(parseIsoText("2026-05-01 01:00-02:30", date));
  // An offset is taken off to reach UTC: 01:00 at -02:30 is 03:30. A space instead of the T and
  // missing seconds are read too.
  EXPECT_EQ(toIsoText(date), "2026-05-01T03:30:00Z");
  // Days are checked against month and year: 29 February is refused in 2023 but read in 2024
  // above.
  for (const char* text : {"",
                           "2026",
                           "2026-13-01",
                           "2026-04-31",
                           "2023-02-29",
                           "2026-05-01T",
                           "2026-05-01T24:00",
                           "2026-05-01T09:30:00.",
                           "2026-05-01T09:30+",
                           "2026-05-01 "}) {
    EXPECT_FALSE(parseIsoText(text, date)) << text;
  }
}

TEST(TimeText, SpansReadAsTheyAreWritten) {
  for (const char* text : {"00:00:00",
                           "1.12:00:00.5",
                           "-00:00:01",
                           "-10675198.02:48:05.477",
                           "10675199.02:48:05.4775807",
                           "-10675199.02:48:05.4775808"}) {
    TimeSpan span;
    EXPECT_TRUE(parseClockText(text, span)) << text;
    EXPECT_EQ(toClockText(span), text);
  }
  TimeSpan span;
  // Hours above 23 aren't carried into days, 99999999 days exceed the range, and nothing may
  // follow the seconds.
  for (const char* text : {"", "5", "25:00:00", "1.25:00:00", "99999999.00:00:00", "1:60:00", "1:00:00x"}) {
    EXPECT_FALSE(parseClockText(text, span)) << text;
  }
  EXPECT_EQ(toClockText(TimeSpan::min()), "-10675199.02:48:05.4775808");
}

}  // namespace engine
