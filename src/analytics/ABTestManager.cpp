/*
 * Settles which variant of an A/B test the player is in, and carries that into the save, the
 * backend's player data, the content and analytics. LoadAndInitialise merges the backend's copy
 * into the save, gives out variants for what is still open, then saves, starts tracking and writes
 * the copy back. The saved ABTestModel is the state that the manager and the two free functions
 * share. AddTestDatabasePatches turns it into patch mappings on the loader, and applyABTests
 * patches single rows in content that is already loaded.
 */
#include "analytics/ABTestManager.h"

#include <algorithm>
#include <map>

#include "content/CMSService.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "delivery/CMSContentDeliveryService.h"
#include "delivery/ContentPatch.h"
#include "engine/Compression.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "services/AnalyticsEvents.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/ServiceManager.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// The player model has to be registered before anything here runs, since the result is used
// without a null check.
static ABTestModel& savedTests() { return Injection::Get<PlayerModel>()->abTest; }

const TestStateDto* ABTestManager::GetTestState(const std::string& testId) const {
  return savedTests().GetTestState(testId);
}

// Reads the list that writePlayerData writes, so the field names in both have to stay the same.
// The list is complete before the caller touches the save, so text that fails to parse changes
// nothing there.
static std::vector<Ref<TestStateDto>> readTestStates(const std::string& text) {
  std::vector<Ref<TestStateDto>> states;
  const Json list = Json::parse(text);
  for (const Json& entry : list.elements()) {
    const auto state = make<TestStateDto>();
    state->m_testId = entry["m_testId"].text();
    state->m_variantId = entry["m_variantId"].text();
    // Without a variant it takes nobody's place.
    state->m_pending = entry["m_pending"].boolean() || state->m_variantId.empty();
    parseIsoText(entry["m_timestamp"].text(), state->m_timestamp);
    state->m_revision = int32_t(entry["m_revision"].integer());
    // States are looked up by test id, so an entry without one could never be found again.
    if (!state->m_testId.empty()) states.push_back(state);
  }
  return states;
}

// Writes the whole list, pending states included, under one key. Without a player data service it
// does nothing, and the save alone holds the assignments.
void ABTestManager::writePlayerData() const {
  auto* const playerData = IServiceManager::Find<IPlayerDataService>();
  if (!playerData) return;
  Json list = Json::list();
  for (const Ref<TestStateDto>& state : savedTests().GetAllTestStates()) {
    Json entry = Json::object();
    entry.set("m_testId", state->m_testId);
    entry.set("m_variantId", state->m_variantId);
    entry.set("m_pending", state->m_pending);
    entry.set("m_timestamp", toIsoText(state->m_timestamp));
    entry.set("m_revision", state->m_revision);
    list.add(std::move(entry));
  }
  playerData->SavePlayerDataValue(
      PlayerDataKeys::ABTestManager, list.write(), UserDataValuePermission::Private);
}

// Brings the save and the backend's copy together, then drops what the content no longer has. True
// tells LoadAndInitialise to save and to write the copy back.
bool ABTestManager::restore() {
  ABTestModel& saved = savedTests();
  const auto& tests = *CMS::settings()->m_abTestDefinitions;
  const auto* const playerData = IServiceManager::Find<IPlayerDataService>();
  const std::string text = playerData ? playerData->GetData(PlayerDataKeys::ABTestManager, "") : "";
  bool hasChanged = false;
  try {
    // The backend has nothing yet. If the save does, that must be sent even when nothing else
    // changes in this run.
    if (text.empty()) m_pendingPlayerDataUpdate = !saved.GetAllTestStates().empty();
    for (const Ref<TestStateDto>& state :
         text.empty() ? std::vector<Ref<TestStateDto>>() : readTestStates(text)) {
      const TestStateDto* const known = saved.GetTestState(state->m_testId);
      // The higher revision wins and a tie keeps the save: with 3 saved, a 3 from the backend is
      // skipped and a 4 replaces it.
      if (known && known->m_revision >= state->m_revision) continue;
      saved.UpdateState(state);
      hasChanged = true;
    }
  } catch (const std::exception& error) {
    Log::Exception("ABTestManager - Unable to read player data string", error);
    // The unreadable copy is to be replaced by what the save holds, even if no assignment changes.
    m_pendingPlayerDataUpdate = true;
  }
  Log::MessageRelease("ABTest: Attempt initialise tests from save, existing states " +
                      std::to_string(saved.GetAllTestStates().size()) + ".");
  std::set<std::string> seen;
  // Goes over a copy of the list, because RemoveTestState changes the original during the loop.
  for (const Ref<TestStateDto>& state : std::vector(saved.GetAllTestStates())) {
    if (state->m_variantId.empty()) state->m_pending = true;
    // The first state with an id stays; a later one with the same id is removed.
    if (!seen.insert(state->m_testId).second) {
      Log::MessageRelease("ABTest with ID " + state->m_testId +
                          " already in the lookup, skipping duplicate.");
      saved.RemoveTestState(*state);
      continue;
    }
    if (tests.GetById(state->m_testId)) {
      Log::MessageRelease("Loading ABTEst state " + state->m_testId + ":" + state->m_variantId);
      continue;
    }
    Log::MessageRelease("ABTest with ID " + state->m_testId + " no longer available in config, skipping.");
    saved.RemoveTestState(*state);
    hasChanged = true;
  }
  return hasChanged;
}

// Gives the player a variant of one test if that is still open. A forced variant goes before the
// draw and also reopens a settled test: a player in "red" with "blue" forced goes on from here and
// gets "blue", if the conditions below allow it.
bool ABTestManager::assign(const ABTestDefinition& test) {
  ABTestModel& saved = savedTests();
  const AbstractABTestVariantDefinition* variant = test.GetForcedResolvedVariant();
  const Ref<TestStateDto> known(saved.GetTestState(test.id()));
  const bool isSettled =
      known && !known->m_pending && (!variant || variant->GetVariantId() == known->m_variantId);
  if (isSettled || !test.CanAssign()) return false;
  auto& conditions = DataConditionalResolver::Instance();
  // Comes after the check for a settled test, so a player who has a variant keeps it when the
  // start conditions cease to hold or the end conditions are met.
  const bool mayStart = conditions.Resolve(test.m_startConditions, ResolveLogic::All);
  const bool isOver = conditions.ResolveNotEmpty(test.m_endConditions, ResolveLogic::All);
  if (!mayStart || isOver) {
    Log::MessageRelease("ABTest Resolving: " + test.id() + " Conditions not met (start: " +
                        (mayStart ? "True" : "False") + ", end: " + (isOver ? "True" : "False") + ")");
    return false;
  }
  if (!variant) {
    // The draw is among variants whose own conditions hold. A forced variant skips these
    // conditions.
    std::vector<AbstractABTestVariantDefinition*> eligible;
    for (const auto& candidate : test.m_variantList) {
      if (candidate && conditions.Resolve(candidate->m_conditions, ResolveLogic::All))
        eligible.push_back(candidate.get());
    }
    variant = ABTestDefinition::DrawVariant(eligible, m_random);
  }
  if (!variant) {
    Log::MessageRelease("ABTest: Unable to resolve a correct test variant for " + test.id() + ".");
    return false;
  }
  const auto state = make<TestStateDto>();
  state->m_testId = test.id();
  state->m_variantId = variant->GetVariantId();
  Log::MessageRelease("ABTest: Assigning ABTest state " + state->m_testId + ":" + state->m_variantId);
  const ABTestAssignEvent event{state->m_testId, state->m_variantId};
  // Has to come before UpdateState, while known still stands for the earlier assignment. Any
  // variant named there, even a pending one, makes this a reassignment; an empty one counts as the
  // first assignment.
  known && !known->m_variantId.empty() ? track(ABTestReassignEvent{event}) : track(event);
  saved.UpdateState(state);
  return true;
}

void ABTestManager::LoadAndInitialise() {
  bool hasChanged = restore();
  // The |= doesn't short-circuit, so assign runs for each test even after one has already changed
  // the save.
  for (const ABTestDefinition& test : *CMS::settings()->m_abTestDefinitions) hasChanged |= assign(test);
  if (hasChanged) Injection::Get<ModelManager>()->ForceSave(true);
  startTracking();
  // The flag covers the case in which the save stayed as it was but the backend's copy is missing
  // or unreadable.
  if (hasChanged || std::exchange(m_pendingPlayerDataUpdate, false)) writePlayerData();
}

// Meant to be called again and again: unless a further variant has come under tracking since the
// last call, it sends and writes nothing.
void ABTestManager::EvaluateConditions() {
  if (!startTracking()) return;
  RaiseABTestEvent();
  writePlayerData();
}

// Looks at the tests in which the player has a settled state, and there at all known variants, not
// just the player's own. Variants are added and never taken out, so one stays tracked for as long
// as this manager lives, even if its conditions cease to hold.
bool ABTestManager::startTracking() {
  bool isMore = false;
  for (const Ref<TestStateDto>& state : savedTests().GetAllTestStates()) {
    const ABTestDefinition* test = CMS::settings()->m_abTestDefinitions->GetById(state->m_testId);
    if (!test || state->m_pending) continue;
    for (const auto& variant : test->m_variantList) {
      if (!variant) continue;  // of a kind that this version doesn't know
      // A variant's own tracking conditions replace those of the test; they aren't added to them.
      const auto& conditions = variant->m_trackingStartConditions.empty()
                                   ? test->m_trackingStartConditions
                                   : variant->m_trackingStartConditions;
      if (DataConditionalResolver::Instance().Resolve(conditions, ResolveLogic::All))
        isMore |= m_trackedVariants[test->id()].insert(variant->GetVariantId()).second;
    }
  }
  return isMore;
}

void ABTestManager::ChangeVariant(const std::string& testId, const std::string& variantId) {
  TestStateDto* state = savedTests().GetTestState(testId);
  if (!state || state->m_variantId == variantId) return;
  state->m_variantId = variantId;
  // The field was written past the model, so the model has to be told of the change.
  savedTests().RegisterChange();
  writePlayerData();
}

// Pending tests are just listed by id. For a player in shells:red with red and blue tracked,
// variants and player get red, and group gets both. With only blue tracked, player gets nothing
// for that test. The breadcrumbs hold the same as text, such as "shells:red,nets:wide,".
void ABTestManager::RaiseABTestEvent() const {
  ABTestInfoEvent event;
  std::string pending, variants;
  for (const Ref<TestStateDto>& state : savedTests().GetAllTestStates()) {
    if (state->m_pending) {
      event.pending.push_back(state->m_testId);
      pending += state->m_testId + ",";
      continue;
    }
    const ABTestVariantsEventData own{state->m_testId, state->m_variantId, state->m_revision};
    event.variants.push_back(own);
    variants += state->m_testId + ":" + state->m_variantId + ",";
    const auto tracked = m_trackedVariants.find(state->m_testId);
    if (tracked == m_trackedVariants.end()) continue;
    event.group.push_back({state->m_testId, {tracked->second.begin(), tracked->second.end()}});
    if (tracked->second.contains(state->m_variantId)) event.player.push_back(own);
  }
  track(std::move(event));
  const auto& reports = Injection::Need<ServiceManager>().aggregates.crashReporting;
  reports.SetBreadcrumb("ABTestingPending", pending);
  reports.SetBreadcrumb("ABTestingVariant", variants);
}

// Puts the separator between the texts and not before the first: "a" and "b" with "_" give "a_b".
static std::string joinedWith(const char* separator, const std::vector<std::string>& texts) {
  std::string all;
  for (const std::string& text : texts) all += (all.empty() ? "" : separator) + text;
  return all;
}

// Collects for each database the variants that have a file for it, then picks one file per
// database. The loader is told nothing until every database has its file, so a failure on the way
// leaves no mapping behind.
std::vector<std::string> AddTestDatabasePatches(CMSLoader& loader) {
  const CMSManifest& manifest = Injection::Need<CMSContentDeliveryService>().activeManifest();
  std::map<std::string, std::vector<std::string>> variants;  // by database
  for (const Ref<TestStateDto>& state : savedTests().GetAllTestStates()) {
    if (state->m_pending || state->m_variantId.empty()) continue;
    const std::string variant = state->m_testId + "_" + state->m_variantId;
    const auto files = manifest.GetFilesByVariant("ab", variant);
    if (files.empty())
      Log::MessageRelease("ABTest " + state->m_testId + ":" + state->m_variantId +
                          " has no affected files, skipping.");
    for (const CMSManifestItem* file : files) variants[file->databaseId].push_back(variant);
  }
  for (auto& [database, names] : variants) {
    if (names.size() == 1) continue;
    // The name of the combined file depends on the order: shells_red and nets_wide give
    // "C_nets_wide_shells_red", whichever came first.
    std::ranges::sort(names);  // whichever the player got first
    const std::string combined = "C_" + joinedWith("_", names);
    const auto files = manifest.GetFilesByVariant("ab", combined);
    // The combined variant must have a file for this very database; one for another database isn't
    // enough.
    if (!std::ranges::count(files, database, &CMSManifestItem::databaseId)) {
      Log::Error("ABTest Error: Database " + database +
                 " has multiple test variants assigned but we're unable to find the file.  All AB Tests are "
                 "disabled for this session.\ntest combination:\n" +
                 joinedWith("\n- ", names));
      return {};
    }
    // From here on, each list that has been through this loop holds exactly one name, which the
    // next loop takes with front().
    names = {combined};
  }
  std::vector<std::string> databases;
  for (const auto& [database, names] : variants) {
    loader.AddDatabasePatchMapping(database, "ab", names.front());
    Log::MessageRelease("ABTest adding patch to database " + database + ". Variant id: " + names.front() +
                        ".");
    databases.push_back(database);
  }
  return databases;
}

// What the variant changes in the content, item by item.
static void applyVariant(CMSService& content, const TestStateDto& state, const Json& variant) {
  const std::string name = state.m_testId + ":" + state.m_variantId;
  // Errors are kept as small as they can be: without a list the variant is skipped, while a
  // missing row or a failing patch costs just that item and the rest still apply.
  if (!variant.has("m_items")) return Log::Error("ABTest " + name + " has a null items list. Skipping");
  for (const Json& item : variant["m_items"].elements()) {
    Guid guid;
    const std::string text = item["m_itemGuid"].text();
    VeskIdentifiedItem* const row = Guid::parse(text, guid) ? content.registry().GetItem(guid) : nullptr;
    if (!row) {
      Log::Error("Applying ab test to item: " + text + " failed. Item not found. Test: " + name + "\n" +
                 item["m_jsonPatch"].text());
      continue;
    }
    try {
      patchContent(*row, item["m_jsonPatch"].text());
    } catch (const std::exception& error) {
      Log::Exception(name + ": " + row->id() + ":" + text, error);
    }
  }
}

// Where several change the same row, the last one in the content's table counts.
static std::vector<Ref<TestStateDto>> testStatesInOrder() {
  std::vector<std::string> table;
  for (const ABTestDefinition& test : *CMS::settings()->m_abTestDefinitions) table.push_back(test.id());
  // A copy, so that sorting leaves the order in the save alone.
  std::vector<Ref<TestStateDto>> states = savedTests().GetAllTestStates();
  std::ranges::sort(states, {}, [&](const Ref<TestStateDto>& state) {
    // Sorts by place in the content's table. A test that isn't in the table gets the end position
    // and comes last, and several of those are ordered by id. With the table shells, nets, the
    // changes of nets are laid over those of shells.
    return std::pair(std::ranges::find(table, state->m_testId), state->m_testId);
  });
  return states;
}

// Runs on loaded content. A test without a readable file is passed over, and a file that can't be
// unpacked or parsed is logged without stopping the tests after it.
bool applyABTests(CMSService& content) {
  const auto& delivery = *Injection::Get<CMSContentDeliveryService>();
  bool isChanged = false;
  for (const Ref<TestStateDto>& state : testStatesInOrder()) {
    const auto file = delivery.GetDatabaseFile(state->m_testId, "ab", "");
    const std::optional<std::string> bytes = file ? readFile(file->path) : std::nullopt;
    if (!bytes) continue;
    try {
      const Json patch =
          Json::parse(gunzipToText({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()}));
      for (const Json& variant : patch["m_variants"].elements()) {
        if (variant["m_variantId"].text() == state->m_variantId) applyVariant(content, *state, variant);
      }
      isChanged = true;
    } catch (const std::exception& error) {
      Log::Exception("The changes of the test " + state->m_testId + " can't be read", error);
    }
  }
  // Once, after the last patch, so that it sees the rows as all tests have left them.
  content.registry().PropagateRegistry();
  return isChanged;
}

}  // namespace mirrowen
