/*
 * Answers the calls that read and write what the backend keeps: title data, player data,
 * statistics, events and gift links, held in the SQLite database beside the fixed configuration.
 * Title data is put together anew for each answer: configured entries, schedules moved to the
 * present, rows set at run time over both, and community goals filled with totals. Those totals,
 * the leaderboards and the segments all read the statistic table that UpdateStatistics writes. The
 * database has to be open before any method that uses it is called.
 */
#include <algorithm>
#include <cmath>

#include "engine/TimeText.h"
#include "services/backend/BackendServer.h"

namespace mirrowen {

// Every answer tells the time; whoever wants to know it needs no more.
Json BackendServer::GetTime(const Call&) { return {}; }

// A calendar without an end: once the period is over, each run comes again, as one of its own. The last time
// is told as well, for those who have not yet taken what they won.
static Json repeatRuns(Json schedule, TimeSpan period, DateTime now) {
  // Each run comes out twice: at its latest time that has ended, and at the one after it, which is
  // running or still to come.
  Json runs = Json::list();
  for (const Json& run : schedule["m_occurrences"]["$values"].elements()) {
    DateTime start, end;
    parseIsoText(run["m_startTime"].text(), start);
    parseIsoText(run["m_endTime"].text(), end);
    // floor also rounds down below zero, which a cast alone would not. With a period of 10 days
    // and a run ending on day 5, day 27 gives 2.2, so 2 and 3, with ends on days 25 and 35; day 1
    // gives -0.4, so -1 and 0, with ends on days -5 and 5. The period must be above zero, which
    // titleData checks.
    const double periodsOver = std::floor(double((now - end).ticks()) / double(period.ticks()));
    for (const int64_t time : {int64_t(periodsOver), int64_t(periodsOver) + 1}) {
      const TimeSpan shift(period.ticks() * time);
      Json again = run;
      // Time 0 is the run as configured and keeps its id. The others get their number added, "a.2"
      // and then "a.3", so that one repetition is not taken for another.
      if (time != 0) again.set("m_id", run["m_id"].text() + "." + std::to_string(time));
      again.set("m_startTime", toIsoText(start + shift));
      again.set("m_endTime", toIsoText(end + shift));
      runs.add(std::move(again));
    }
  }
  Json occurrences = schedule["m_occurrences"];
  occurrences.set("$values", std::move(runs));
  schedule.set("m_occurrences", std::move(occurrences));
  return schedule;
}

Json BackendServer::titleData(DateTime now) {
  const Json& file = m_configuration["titleData"];
  Json data = file;
  const TimeSpan period(m_configuration["schedulesRepeatAfterDays"].integer() * TimeSpan::TicksPerDay);
  if (period > TimeSpan()) {
    // Goes through the configuration's members, not those of data, which the loop changes. The
    // table's rows come later and replace whole entries, so a schedule set at run time goes out
    // unrepeated.
    for (const Json::Member& entry : file.members()) {
      if (entry.name.starts_with("liveOpSchedule:"))
        data.set(entry.name, repeatRuns(entry.value, period, now));
    }
  }
  // What was set since then.
  Rows rows = m_database->ask("select key, value from titleData order by rowid");
  while (rows.next()) data.set(rows.text(0), rows.isNull(1) ? Json() : Json(rows.text(1)));
  // Null entries, among them the keys that SetTitleData took away, are left out altogether.
  Json texts = Json::object();
  for (const Json::Member& entry : data.members()) {
    if (entry.value.isNull()) continue;
    // The file may spell out what the game gets as a text.
    std::string text = entry.value.isText() ? entry.value.text() : entry.value.write();
    // Done after the table's rows are in, so that goals set at run time get totals just as
    // configured ones do.
    if (entry.name == "communityGoals") text = withTotals(text, now);
    texts.set(entry.name, std::move(text));
  }
  return texts;
}

// What all players together have given to each goal. A text that is no list of goals goes out as it was
// published: the game can do without, but not without the rest.
std::string BackendServer::withTotals(const std::string& communityGoals, DateTime now) {
  Json goals, records = Json::list();
  try {
    goals = Json::parse(communityGoals);
  } catch (const std::runtime_error&) {
    return communityGoals;
  }
  for (Json record : goals["records"].elements()) {
    // For the eventId "spring" the values under "cg:spring" are added up: 30 and 12 from two
    // players give a score of 42. A sum yields one row even when there is nothing to add, so
    // next() needs no check.
    Rows total =
        m_database->ask("select sum(value) from statistic where name = ?", "cg:" + record["eventId"].text());
    total.next();
    record.set("score", total.integer(0));
    record.set("lastUpdatedTime", toIsoText(now));
    // Stays at max(), and the tally open, unless the text gives an end.
    DateTime end = DateTime::max();
    parseIsoText(record["eventEndDateTime"].text(), end);
    record.set("isFinalTallyComplete", end < now);
    records.add(std::move(record));
  }
  Json result = Json::object();
  result.set("records", std::move(records));
  return result.write();
}

Json BackendServer::GetTitleData(const Call& call) { return titleData(call.now); }

// For whoever runs the backend; null takes a key away.
Json BackendServer::SetTitleData(const Call& call) {
  const std::string key = call.request["Key"].text();
  if (call.request.has("Value")) {
    m_database->run(
        "insert or replace into titleData(key, value) values(?, ?)", key, call.request["Value"].text());
  } else {
    // The null has to stay as a row: without it, the configured value of that key would show again
    // in titleData.
    m_database->run("insert or replace into titleData(key, value) values(?, null)", key);
  }
  return {};
}

Json BackendServer::playerData(const std::string& player) {
  Json own = Json::object(), readOnly = Json::object();
  Rows rows = m_database->ask(
      "select key, value, updated, isPublic, isReadOnly from playerData where player = ? order by key",
      player);
  while (rows.next()) {
    Json record = Json::object();
    record.set("Value", rows.text(1));
    record.set("LastUpdated", rows.text(2));
    if (rows.integer(3)) record.set("Permission", "Public");
    (rows.integer(4) ? readOnly : own).set(rows.text(0), std::move(record));
  }
  Json data = Json::object();
  data.set("Own", std::move(own));
  data.set("ReadOnly", std::move(readOnly));
  return data;
}

Json BackendServer::GetPlayerData(const Call& call) { return playerData(call.player); }

Json BackendServer::UpdatePlayerData(const Call& call) {
  // Removals come first, so a key named in both lists ends up with its new value. Read-only
  // entries are passed over without an error, here and in the insert below.
  for (const Json& key : call.request["KeysToRemove"].elements()) {
    m_database->run(
        "delete from playerData where player = ? and key = ? and not isReadOnly", call.player, key.text());
  }
  for (const Json::Member& entry : call.request["Data"].members()) {
    m_database->run(
        "insert into playerData(player, key, value, updated, isPublic) values(?, ?, ?, ?, ?)"
        " on conflict do update set value = excluded.value, updated = excluded.updated,"
        " isPublic = excluded.isPublic where not isReadOnly",
        call.player,
        entry.name,
        entry.value.text(),
        toIsoText(call.now),
        int64_t(call.request["Permission"].text() == "Public"));
  }
  return {};
}

Json BackendServer::UpdateStatistics(const Call& call) {
  const bool isSum = call.request["IsSum"].boolean();
  for (const Json::Member& entry : call.request["Statistics"].members()) {
    // With 5 stored and 3 sent, a sum makes it 8; otherwise it becomes 3. A player's first value
    // is stored as sent either way.
    m_database->run(isSum ? "insert into statistic(name, player, value) values(?, ?, ?)"
                            " on conflict do update set value = value + excluded.value"
                          : "insert or replace into statistic(name, player, value) values(?, ?, ?)",
                    entry.name,
                    call.player,
                    entry.value.integer());
  }
  return {};
}

// Those next to the player, the best first.
Json BackendServer::GetLeaderboard(const Call& call) {
  const std::string name = call.request["Statistic"].text();
  const int64_t count = std::clamp<int64_t>(call.request["Count"].integer(20), 1, 20);
  Json entries = Json::list();
  // Leaderboards begin once and are never reset here.
  if (call.request["Version"].integer() == 0) {
    int64_t position = 0;
    Rows own = m_database->ask(
        "select count(*) from statistic where name = ?1 and value >"
        " (select value from statistic where name = ?1 and player = ?2)",
        name,
        call.player);
    // Puts the player in the middle: with 57 better values and a count of 20, the list starts at
    // position 47, counted from zero. Near the top it starts at 0, as it does for a player without
    // a value, since a comparison with null counts no row.
    if (own.next()) position = std::max<int64_t>(0, own.integer(0) - count / 2);
    Rows rows = m_database->ask(
        "select player, displayName, avatar, value from statistic join player on player.id = player"
        " where name = ? order by value desc, player limit ? offset ?",
        name,
        count,
        position);
    while (rows.next()) {
      Json entry = Json::object();
      entry.set("PlayerId", rows.text(0));
      entry.set("DisplayName", rows.text(1));
      entry.set("AvatarUrl", rows.text(2));
      entry.set("Value", rows.integer(3));
      entry.set("Position", position++);
      entries.add(std::move(entry));
    }
  }
  Json result = m_configuration["leaderboards"][name];  // its target score and league
  result.set("Entries", std::move(entries));
  return result;
}

Json BackendServer::GetSegments(const Call& call) {
  Json segments = Json::list();
  for (const Json& segment : m_configuration["segments"].elements()) {
    Rows value = m_database->ask("select value from statistic where name = ? and player = ?",
                                 segment["statistic"].text(),
                                 call.player);
    // No value counts as 0. Both bounds belong to the segment, and a missing one leaves that side
    // open: from 10 to 19 takes in 10 and 19, but not 9 or 20. A player may be in several
    // segments.
    const int64_t number = value.next() ? value.integer(0) : 0;
    if (number < segment["from"].integer(INT64_MIN) || number > segment["to"].integer(INT64_MAX)) continue;
    Json entry = Json::object();
    entry.set("Id", segment["id"]);
    entry.set("Name", segment["name"]);
    segments.add(std::move(entry));
  }
  return segments;
}

Json BackendServer::WriteEvents(const Call& call) {
  constexpr size_t maxPayload = 32 * 1024;
  Json ids = Json::list();
  for (const Json& event : call.request["Events"].elements()) {
    const std::string payload = event["Payload"].text();
    if (payload.size() > maxPayload) {
      throw BackendError{
          BackendError::OverLimit, 400, "BadRequest", "Event payload size is over the limit", {}};
    }
    // Somebody else may have signed in on that device since.
    m_database->run(
        "insert into event(player, namespace, name, clientId, payload, received)"
        " select id, ?, ?, ?, ?, ? from player where id || 'T' = ?",
        event["Namespace"].text(),
        event["Name"].text(),
        event["OriginalId"].text(),
        payload,
        toIsoText(call.now),
        event["EntityId"].text());
    // The id goes back even when no player's id with "T" added matched the EntityId and the insert
    // wrote no row.
    ids.add(event["OriginalId"]);
  }
  // Some fifty days of one player. What is older goes, or the file would grow for as long as somebody plays.
  constexpr int most = 20'000;
  // Counts back from the newest id over all players: with 25,000 as the highest, ids up to 5,000
  // go. An empty table has no highest id, and nothing is deleted.
  m_database->run("delete from event where id <= (select max(id) from event) - ?", most);
  return ids;
}

Json BackendServer::runGiftLink(const Call& call, const Json& parameters) {
  // The outcome is one word. An earlier award is looked for before expiry and limit, so its owner
  // still hears "Awarded" once the link is over or full.
  const std::string link = parameters["glCampaign"].text();
  if (link.empty()) return "Error";
  // Whoever asks in time and hears no answer may ask again later.
  if (m_database->ask("select 1 from giftLink where link = ? and player = ?", link, call.player).next())
    return "Awarded";
  DateTime expiry = DateTime::max();
  std::string until = parameters["linkExpiry"].text();
  // "05/01/2030 09:30:00"; older games write "2030-05-01T09:30:00".
  if (until.size() > 10 && until[2] == '/')
    until = until.substr(6, 4) + '-' + until.substr(0, 2) + '-' + until.substr(3, 2) + until.substr(10);
  // The first form has the month ahead of the day; its example has become "2030-05-01 09:30:00" by
  // now.
  parseIsoText(until, expiry);
  if (expiry < call.now) return "Expired";
  Rows used = m_database->ask("select count(*) from giftLink where link = ?", link);
  used.next();
  // A limit of 3 lets three players through and turns the fourth away. A player takes one place at
  // most, since whoever has a row returned above.
  if (used.integer(0) >= parameters["linkLimit"].integer()) return "Full";
  m_database->run("insert into giftLink(link, player) values(?, ?)", link, call.player);
  return "Award";
}

}  // namespace mirrowen
