/*
 * Searches events, their schedules and what the backend sends for mistakes that players would
 * otherwise be the first to meet, and adds each to the search as a place and a sentence.
 * searchEvents starts with the event definitions, which need the content databases alone, and
 * stops there if the search has no backend file. With one, it compares the schedule lists, then
 * the dates, and then reads letters, surveys and quick fixes as the game does. A quick fix is
 * really imported into the registry that the databases belong to, so what runs after it sees
 * changed content.
 */
#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "OversightSearch.h"
#include "content/CSVMatrix.h"
#include "content/VeskCSVExporter.h"
#include "content/VeskCSVImporter.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/GoalListDefinitions.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/InboxMessageDefinition.h"
#include "content/data/settings/QuickFixConfiguration.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskJson.h"
#include "engine/EnumNames.h"
#include "engine/Json.h"

namespace mirrowen {
namespace {

// Walks through the item and all that CmsChildrenCallback hands out below it, and gathers the ids
// of skin keys that the skin doesn't map. A reference without a value is passed over, but with no
// skin at all each key that is found counts as missing.
void findMissingLooks(IVeskCmsItem& item, const SkinObjectDefinition* skin, std::set<std::string>& missing) {
  const auto* reference = dynamic_cast<const AbstractSkinItemReference*>(&item);
  const SkinItemId* key = reference ? reference->value() : nullptr;
  // Compares addresses, not ids: both references have to lead to the same SkinItemId row.
  const auto isKey = [&](const Ref<AbstractSkinKV>& entry) { return entry->m_key.value() == key; };
  if (key && !(skin && std::ranges::any_of(skin->m_mapping, isKey))) missing.insert(key->m_Id);
  item.CmsChildrenCallback([&](IVeskCmsItem& child) { findMissingLooks(child, skin, missing); });
}

// What belongs to an event is taken away from every board when that doesn't run.
void checkBoard(OversightSearch& search, const LiveOpEventDefinition& event, const std::string& place) {
  // An event without a second board, or with a board that has no layout, has nothing to check
  // here.
  const auto* component = event.GetComponent<SecondBoardLiveOpComponent>();
  const BoardDefinition* board = component ? component->m_board.value() : nullptr;
  if (!board || !board->m_layout.value()) return;
  // What it begins with, and all that comes of that.
  std::set<Guid> named;
  collectNamed(*board->m_layout.value(), named);
  std::set<const GameEntityDefinition*> items;
  // Goes round until a round adds no item, as one that is reached late can name another that
  // stands earlier in the table. If the layout names A, A names B and B names C, and the table
  // lists C, B, A, then the rounds add A, B and C, and a fourth finds nothing new. SIZE_MAX lets
  // the first round begin though the set is still empty.
  for (size_t known = SIZE_MAX; known != items.size();) {
    known = items.size();
    for (GameEntityDefinition& item : *search.database<GameplayDatabase>(Ids::gameplay).m_gameEntities) {
      // The insert succeeds once for each item, so items that name each other don't keep the loop
      // going.
      if (named.contains(item.m_Guid) && items.insert(&item).second) collectNamed(item, named);
    }
  }
  for (const GameEntityDefinition* item : items) {
    // An item without this component belongs to no event and stays. One that has it must point to
    // the very same liveOpId row as the event.
    const auto* owner = item->GetComponentDefinition<LiveOpItemComponent::Definition>();
    if (owner && owner->m_liveOpId.value() != event.m_LiveOpId.value())
      search.add(place,
                 item->m_Id + " vanishes from its board: its LiveOpItemComponent names another liveOpId");
  }
  const auto visit = [&](VeskItem& record, const std::string&) {
    const auto* order = dynamic_cast<const CustomerOrderDefinition*>(&record);
    // For a record that isn't an order the loop goes over an empty list of the same type. Inside
    // decltype the call is never made, so the null pointer does no harm there.
    for (const GameEntityDefinition* item : order ? order->GetEntities() : decltype(order->GetEntities())()) {
      if (!board->AcceptsItem(item->m_Id))
        search.add(place,
                   "a customer wants " + item->m_Id + ", which the board " + board->m_Id + " doesn't have");
    }
  };
  // Orders can stand at any depth in a feature, so each feature is visited as a whole and the
  // records are sorted out by their class.
  for (const Ref<AbstractLiveOpFeatureDefinition>& feature : event.GetFeatureDefinitionsInherited())
    visitAll(*feature, "", visit);
}

void checkRunningEvent(OversightSearch& search, const LiveOpEventDefinition& event) {
  const std::string place = "liveOps/eventDefinitions/" + event.m_Id;
  bool hasGoals = false, pays = false;
  // A set, as several features and phases can refer to the same look: it is reported once for the
  // event.
  std::set<std::string> missing;
  if (!event.m_LiveOpId.value())
    search.add(place, "it never begins: it has no liveOpId, and takes none from its base");
  // Goals and rewards may come in either order, so both are only noted here and compared after the
  // loop.
  for (const Ref<AbstractLiveOpFeatureDefinition>& feature : event.GetFeatureDefinitionsInherited()) {
    hasGoals |= dynamic_cast<const GoalListLiveOpFeatureDefinition*>(feature.get()) != nullptr;
    pays |= dynamic_cast<const RewardBehaviourLiveOpFeatureDefinition*>(feature.get()) != nullptr;
    findMissingLooks(*feature, event.m_skin.value(), missing);
  }
  if (hasGoals && !pays)
    search.add(place, "nobody sees its goals: it has no RewardBehaviourLiveOpFeatureDefinition");
  if (hasGoals && !event.GetComponent<UICharacterTextLiveOpComponent>())
    search.add(place, "nobody speaks in its popup: it has no UICharacterTextLiveOpComponent");
  // Phases refer to looks as well, and these go into the same set before it is reported.
  for (const Ref<AbstractLiveOpPhaseDefinition>& phase : event.GetPhases())
    findMissingLooks(*phase, event.m_skin.value(), missing);
  checkBoard(search, event, place);
  for (const std::string& key : missing) search.add(place, "its skin has no \"" + key + '"');
}

// An event's phase takes the whole place of its base's, and with it that of the popup that players come
// back to.
void checkEvents(OversightSearch& search) {
  // If there are several running phases, the last one counts. Without one the answer is no, so an
  // event that has lost its base's running phase altogether is reported, too.
  const auto hasPopup = [](const std::vector<Ref<AbstractLiveOpPhaseDefinition>>& phases) {
    const AbstractLiveOpPhaseDefinition* running = nullptr;
    for (const Ref<AbstractLiveOpPhaseDefinition>& phase : phases) {
      if (dynamic_cast<const RunningPhaseDefinition*>(phase.get())) running = phase.get();
    }
    return running && running->m_skinPhasePopup.hasReference();
  };
  const auto& liveOps = search.database<LiveOpsDatabase>(Ids::liveOps);
  std::set<Guid> running;
  // Holds the guids that the schedules name. An event that no schedule names isn't checked in
  // full, since it may be unfinished or serve just as a base.
  collectNamed(*liveOps.m_scheduleOverwrites, running);
  for (const LiveOpEventDefinition& event : *liveOps.m_eventDefinitions) {
    if (running.contains(event.m_Guid)) checkRunningEvent(search, event);
    // This comparison is made for events without a schedule, too. If the base has no popup either,
    // nothing is said.
    const LiveOpEventDefinition* base = event.m_baseDefinition.value();
    if (base && hasPopup(base->GetPhases()) && !hasPopup(event.GetPhases()))
      search.add("liveOps/eventDefinitions/" + event.m_Id,
                 "its RunningPhaseDefinition has no skinPhasePopup, as that of " + base->m_Id + " has");
  }
}

// One occurrence of a schedule. The end doesn't belong to it any more: another run may begin at
// that very moment without a clash. The schedule's name is kept for the message.
struct Run {
  DateTime start, end;
  std::string schedule;
};

// Which schedules begin before which others have ended. The backend repeats them all each year: also this
// year's dates can meet those of the next.
std::set<std::pair<std::string, std::string>> findClashes(const std::vector<Run>& runs, TimeSpan year) {
  std::vector<Run> all;
  for (const Run& run : runs) {
    // Moves each start into the first year by the remainder of its ticks, so that dates written
    // for different years can be compared. Without a year the dates stay as they are, which also
    // avoids a division by zero.
    const DateTime start = year > TimeSpan() ? DateTime(run.start.ticks() % year.ticks()) : run.start;
    // The length is kept rather than the end being reduced as well: a run over the turn of the
    // year would otherwise end before it begins.
    const DateTime end = start + (run.end - run.start);
    all.push_back({start, end, run.schedule});
    // The copy one year later finds clashes over the turn of the year. With a year of 365 days, a
    // run on days 360 to 370 and one on days 3 to 8 seem apart, but the copy of the second begins
    // on day 368, before 370.
    if (year > TimeSpan()) all.push_back({start + year, end + year, run.schedule});
  }
  std::ranges::stable_sort(all, {}, &Run::start);
  std::set<std::pair<std::string, std::string>> clashes;
  for (size_t i = 1; i < all.size(); ++i) {
    // The pair names the later one first, which is the one to be reported. The set drops the
    // repetition when the same two meet in the copied year as well.
    if (all[i].start < all[i - 1].end) clashes.emplace(all[i].schedule, all[i - 1].schedule);
  }
  return clashes;
}

// What players earn for the event.
std::set<CurrencyId> findPoints(const LiveOpEventDefinition& event) {
  std::set<CurrencyId> points;
  const auto visit = [&](VeskItem& record, const std::string&) {
    // Only trackers that count currencies matter; the visit hands over all other records, too, and
    // these are left at once.
    const auto* tracker = dynamic_cast<const CurrencyTrackerDefinition*>(&record);
    if (!tracker) return;
    for (const Ref<CurrencyTrackerData>& currency : tracker->m_currencies) points.insert(currency->m_id);
  };
  for (const Ref<AbstractLiveOpFeatureDefinition>& feature : event.GetFeatureDefinitionsInherited()) {
    visitAll(*feature, "", visit);
    // The feature just refers to its track, so the track is visited separately for the trackers
    // that stand in it.
    const auto* goal = dynamic_cast<const CommunityGoalTrackLiveOpFeatureDefinition*>(feature.get());
    if (goal && goal->m_communityGoalTrack.value()) visitAll(*goal->m_communityGoalTrack.value(), "", visit);
  }
  return points;
}

// Of each family of events one can run at a time, and whoever has had a date is known by its id.
void checkDates(OversightSearch& search) {
  // The keys are addresses of liveOpId rows: events that share the row belong to the same family,
  // whatever their own ids are.
  std::map<const LiveOpEventId*, std::vector<Run>> families;
  std::map<CurrencyId, std::vector<Run>> earners;
  // An occurrence's id has to be unique within its family, not just within its schedule. If two
  // schedules for the same liveOpId both have a run "spring", the second is reported.
  std::set<std::pair<const LiveOpEventId*, std::string>> ids;
  std::set<std::string> templates{""};
  // Goes through what is delivered now. Schedules that are held back are left out, as their dates
  // can't clash with anything yet.
  for (const Json& name : search.backend["schedules"].elements()) {
    const auto* schedule =
        search.database<LiveOpsDatabase>(Ids::liveOps).m_scheduleOverwrites->GetById(name.text());
    const auto* forWhom =
        schedule ? dynamic_cast<const LiveOpScheduleTemplateDefinition*>(schedule->m_template.get())
                 : nullptr;
    // A name without a row has been reported by checkSchedules and is skipped here. The test for
    // an empty segmentation must stay before front(), which needs at least one element.
    if (!forWhom || forWhom->m_eventSegmentation.empty()) continue;
    if (!templates.insert(forWhom->m_id).second)
      search.add("liveOps/scheduleOverwrites/" + name.text(),
                 "it never begins: its template needs an id of its own, not \"" + forWhom->m_id + '"');
    // The first segment's event stands for the whole schedule in the checks below.
    const LiveOpEventDefinition* event = forWhom->m_eventSegmentation.front()->m_eventDefinition.value();
    for (const Ref<AbstractScheduleOccurrenceDefinition>& run : schedule->m_occurrences) {
      // Equal times count as well, since such a run would last no time at all.
      if (run->m_endTime <= run->m_startTime)
        search.add("liveOps/scheduleOverwrites/" + name.text(),
                   "\"" + run->m_id + "\" ends before it begins");
      if (event && !ids.emplace(event->m_LiveOpId.value(), run->m_id).second)
        search.add("liveOps/scheduleOverwrites/" + name.text(),
                   "who has had another \"" + run->m_id +
                       "\" never gets this one: their events have the same liveOpId");
      // The check of the times above needs no event; a family and currencies can't be had without
      // one.
      if (!event) continue;
      const Run dates{run->m_startTime, run->m_endTime, name.text()};
      families[event->m_LiveOpId.value()].push_back(dates);
      // The same run is filed under each currency that its event counts, so events of different
      // families can meet there.
      for (const CurrencyId currency : findPoints(*event)) earners[currency].push_back(dates);
    }
  }
  // Zero days mean that nothing repeats, and findClashes then takes the dates as they are written.
  const TimeSpan year(search.backend["schedulesRepeatAfterDays"].integer() * TimeSpan::TicksPerDay);
  for (const auto& [family, runs] : families) {
    for (const auto& [late, early] : findClashes(runs, year))
      search.add("liveOps/scheduleOverwrites/" + late,
                 "it can't begin before " + early + " has ended: their events have the same liveOpId");
  }
  for (const auto& [currency, runs] : earners) {
    // Two events of one family that also share a currency can be reported by both loops, as these
    // are two different troubles.
    for (const auto& [late, early] : findClashes(runs, year))
      search.add("liveOps/scheduleOverwrites/" + late,
                 "it begins before " + early + " has ended, and what players earn counts for both: " +
                     std::string(enumName<CurrencyId>(int32_t(currency))));
  }
}

void checkSchedules(OversightSearch& search) {
  const auto& written = *search.database<LiveOpsDatabase>(Ids::liveOps).m_scheduleOverwrites;
  // Takes in the names of both lists, so that a schedule that is held back on purpose isn't
  // reported as forgotten.
  std::set<std::string> known;
  for (const char* list : {"schedules", "schedulesHeldBack"}) {
    for (const Json& name : search.backend[list].elements()) {
      known.insert(name.text());
      if (!written.GetById(name.text()))
        search.add("assets/backend.json: " + std::string(list),
                   "liveOps/scheduleOverwrites has no \"" + name.text() + '"');
    }
  }
  // The other direction: above, a name in the backend needs a row; here, a row needs its name in
  // the backend.
  for (const ScheduleTemplateOverwrite& schedule : written) {
    if (!known.contains(schedule.m_Id))
      search.add("liveOps/scheduleOverwrites/" + schedule.m_Id,
                 "nobody delivers it: \"schedules\" in assets/backend.json doesn't list it");
  }
}

// The game passes over fields that it doesn't know: with a misspelt one, a letter comes without its gift.
// `read` is what it has made of what is written.
void checkFields(OversightSearch& search, const std::string& place, const Json& written, const Json& read) {
  // A list that has been read stands under "$values", while the written one may be a plain array.
  // Elements are compared by their position, as far as both lists go.
  const std::vector<Json>& elements = read["$values"].elements();
  for (size_t i = 0; i < written.elements().size() && i < elements.size(); ++i)
    checkFields(search, place, written.elements()[i], elements[i]);
  for (const Json::Member& field : written.members()) {
    // What the game has made of the text is written out again, and there its own names appear. A
    // known field that VeskJson::Write left out would therefore be reported as unknown.
    const auto known = std::ranges::find(read.members(), field.name, &Json::Member::name);
    if (known != read.members().end()) {
      checkFields(search, place, field.value, known->value);
    } else if (field.name != "afterDays") {  // when the backend sends it
      // Nothing below an unknown field is compared, so one misspelt name gives one message.
      search.add(place, "the game knows no field \"" + field.name + '"');
    }
  }
}

// A letter or a question, which the game reads only when it arrives.
template <class T>
void checkMessage(OversightSearch& search,
                  const Json::Member& message,
                  const char* gifts,
                  const std::vector<const char*>& texts) {
  const std::string place = "assets/backend.json: " + message.name;
  const std::string json = message.value.write();
  const auto record = make<T>();
  try {
    // Read as the game would read it. If that throws, there is no record to compare with, so the
    // error itself is the one message for this letter.
    VeskJson::Read(*record, json);
  } catch (const std::exception& error) {
    return search.add(place, error.what());
  }
  checkFields(search, place, message.value, Json::parse(VeskJson::Write(*record)));
  // Looks at the written text, not at the record, as do the checks of references and gifts below.
  for (const char* text : texts) {
    if (message.value[text]["m_baseText"].text().empty())
      search.add(place, std::string(text) + " is missing");
  }
  static constexpr std::string_view reference = "[locstring:";
  // Searches the whole text of the message, so a reference is found in whatever field it stands.
  // From "[locstring:abc]" it takes "abc".
  for (size_t at = 0; (at = json.find(reference, at)) != json.npos;) {
    // Goes on behind the opening part, or the next round would find the same one again.
    at += reference.size();
    const std::string id = json.substr(at, json.find(']', at) - at);
    if (!search.database<LocalisationDatabase>(Ids::localisation).m_locTexts->GetById(id))
      search.add(place, "localisation/locTexts has no \"" + id + '"');
  }
  // Gifts name rows in two tables: m_entityIds those of gameEntities, m_itemIds those of
  // shopItems.
  for (const Json& gift : message.value[gifts].elements()) {
    for (const Json& id : gift["m_entityIds"].elements()) {
      if (!search.database<GameplayDatabase>(Ids::gameplay).m_gameEntities->GetById(id.text()))
        search.add(place, "gameplay/gameEntities has no \"" + id.text() + '"');
    }
    for (const Json& id : gift["m_itemIds"].elements()) {
      if (!search.database<ContentDatabase>(Ids::content).m_shopItems->GetById(id.text()))
        search.add(place, "content/shopItems has no \"" + id.text() + '"');
    }
  }
}

// The game passes over rows and fields that it doesn't have. What is searched after this is corrected, too.
void checkCorrection(OversightSearch& search, const Json::Member& correction) {
  const std::string place = "assets/backend.json: " + correction.name;
  const auto fix = make<QuickFixConfiguration>();
  try {
    VeskJson::Read(*fix, correction.value.write());
    checkFields(search, place, correction.value, Json::parse(VeskJson::Write(*fix)));
    // A fix without a table changes no rows, and its fields have been checked by now.
    if (fix->m_csvData.empty()) return;
    CSVMatrix matrix = CSVMatrix::FromString(fix->m_csvData);
    // Asks the exporter for the same container and columns as the correction has, so that its own
    // complaints about them can be used here.
    CSVExportDefinition named;
    named.m_container = matrix.parameters["Container"];
    for (const CSVMatrix::Column& column : matrix.columns) {
      // A spreadsheet fills up short lines with empty cells.
      if (!column.path.empty()) named.m_properties.push_back(column.path);
    }
    named.m_itemFilter = "\n";  // prints no row, but names what the table lacks
    VeskCSVExporter::Export(named, search.registry());
    for (const CSVMatrix::Entry& entry : matrix.entries) {
      // A row's path is the container's, a dot and the row's id.
      if (!search.registry().GetItemByPath(named.m_container + '.' + entry.id))
        search.add(place, named.m_container + " has no \"" + entry.id + '"');
    }
    // Comes last because it changes the registry. Anything thrown before it leaves the content as
    // it was.
    VeskCSVImporter::Import(matrix, search.registry());
  } catch (const std::exception& error) {
    search.add(place, error.what());
  }
}

}  // namespace

// checkSchedules has to run as well as checkDates, which silently skips names that have no row.
void searchEvents(OversightSearch& search) {
  checkEvents(search);
  if (search.backend.isNull()) return;
  checkSchedules(search);
  checkDates(search);
  for (const Json::Member& letter : search.backend["lettersToNewcomers"].members())
    checkMessage<InboxMessageDefinition>(search, letter, "m_gifts", {"m_titleText", "m_bodyText"});
  // A key's prefix tells what its text is; entries with other prefixes aren't looked at. They are
  // taken in their order here, so a survey behind a quick fix is checked against the corrected
  // content.
  for (const Json::Member& text : search.backend["titleData"].members()) {
    if (text.name.starts_with("ingameSurvey:"))
      checkMessage<InGameSurveyDefinition>(search, text, "m_rewards", {"m_questionText"});
    if (text.name.starts_with("quickFix:")) checkCorrection(search, text);
  }
}

}  // namespace mirrowen
