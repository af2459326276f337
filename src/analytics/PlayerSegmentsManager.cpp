/*
 * Builds the list of segments from the rows in content and keeps track of which ones the player is
 * in. Initialize first brings the saved names in line with the backend, then adds the rows, then
 * lays the testers' choices over them. EvaluateConditions later resolves the rows with conditions
 * again, saves or forwards what changed and announces it. The saved segments and the traits live
 * in the player's model and are shared with UpdateSegmentation, which refreshes the traits and
 * sends them to the backend.
 */
#include "analytics/PlayerSegmentsManager.h"

#include <algorithm>
#include <cmath>

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "engine/Clock.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/IPlayerDataService.h"
#include "services/ISegmentationService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/PlayerTraitKeys.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {
namespace {

SegmentationModel& segmentation() { return Injection::Need<PlayerModel>().segmentation; }

// Nothing while it can't be asked.
std::optional<std::vector<SegmentData>> toldByBackend() {
  // An empty list is an answer, too, and takes the player out of the backend's segments; only the
  // lack of a service or of its answer gives none.
  const auto* service = IServiceManager::Find<ISegmentationService>();
  return service ? service->GetSegments() : std::nullopt;
}

void tellBackend(const PlayerTraits& traits) {
  if (auto* service = IServiceManager::Find<ISegmentationService>()) service->UpdateTraits(traits);
}

// Those that testers put the player in, or keep them out of.
std::vector<std::string> readList(const PlayerDataKey& key) {
  std::vector<std::string> ids;
  const auto* data = IServiceManager::Find<IPlayerDataService>();
  const std::string text = data ? data->GetData(key, "") : "";
  if (text.empty()) return ids;
  try {
    const Json list = Json::parse(text);
    // If an entry can't be read, the ids before it are kept; text that isn't valid JSON gives an
    // empty list.
    for (const Json& id : list.elements()) ids.push_back(id.text());
  } catch (const std::exception& error) {
    Log::Exception("The forced segments can't be read", error);
  }
  return ids;
}

void changeList(const PlayerDataKey& key, const std::string& id, bool isListed) {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  if (!data) return;
  std::vector<std::string> ids = readList(key);
  // Removing the id first means that adding it twice leaves one entry. When nothing is left, the
  // key is cleared instead of saving an empty list.
  std::erase(ids, id);
  if (isListed) ids.push_back(id);
  if (ids.empty()) {
    data->ClearPlayerDataValue(key);
  } else {
    data->SavePlayerDataValue(key, toAnalytics(ids).write(), UserDataValuePermission::Private);
  }
}

}  // namespace

void PlayerSegmentsManager::Initialize() {
  takeBackendSegments();
  for (AbstractPlayerSegmentDefinition& row : *CMS::settings()->m_segmentDefinitions) add(row);
  // Has to come last: it goes through the rows added above and overrides what they started with.
  applyTestSetup();
}

// The saved names of the backend's segments give way to what it says now; those that this device decides on
// stay. Without an answer nothing changes.
void PlayerSegmentsManager::takeBackendSegments() {
  const auto told = toldByBackend();
  if (!told) return;
  std::set<std::string> names;
  for (const SegmentData& segment : *told) names.insert(segment.name);
  for (const AbstractPlayerSegmentDefinition& row : *CMS::settings()->m_segmentDefinitions) {
    const bool isOurs = dynamic_cast<const ClientSegmentDefinition*>(&row);
    // With A, B and C saved, B decided on this device and the backend naming A and D, the result
    // is A, B and D. A saved name that neither the backend nor a client row in content vouches for
    // drops out.
    if (isOurs && segmentation().segments.contains(row.m_segmentId)) names.insert(row.m_segmentId);
  }
  // Without a difference no change is registered with the model.
  if (names == segmentation().segments) return;
  segmentation().segments = std::move(names);
  segmentation().RegisterChange();
}

// The base kinds don't say who decides.
static bool isComplete(const AbstractPlayerSegmentDefinition& row) {
  return dynamic_cast<const BackendSegmentDefinition*>(&row) ||
         dynamic_cast<const SkerrinSegmentDefinition*>(&row) ||
         dynamic_cast<const ClientSegmentDefinition*>(&row);
}

void PlayerSegmentsManager::add(AbstractPlayerSegmentDefinition& row) {
  if (!isComplete(row)) return;
  const auto known = std::ranges::find_if(m_segments, [&](const Segment& segment) {
    return segment.definition->guid() == row.guid() || segment.definition->m_segmentId == row.m_segmentId;
  });
  // A shared guid or segment id is enough to clash. The first row in content wins and the later
  // one is not added, so IsInSegment knows nothing of it.
  if (known != m_segments.end()) {
    return Log::Error("Duplicate segments with guid " + row.m_segmentId + ". 1:" + known->definition->id() +
                      " " + row.id());
  }
  const auto told = toldByBackend();
  // Client segments start from what was saved, the others from the backend's current answer;
  // without an answer the player starts outside them.
  const bool isIn = dynamic_cast<const ClientSegmentDefinition*>(&row)
                        ? segmentation().segments.contains(row.m_segmentId)
                        : told && std::ranges::count(*told, row.m_segmentId, &SegmentData::id) > 0;
  m_segments.push_back({&row, isIn});
}

void PlayerSegmentsManager::applyTestSetup() {
  if (!Injection::Need<EnvironmentModel>().IsTestConfigActive()) return;
  const std::vector<std::string> in = readList(PlayerDataKeys::QA_SegmentsInclude);
  const std::vector<std::string> out = readList(PlayerDataKeys::QA_SegmentsExclude);
  for (Segment& segment : m_segments) {
    const bool isIncluded = contains(in, segment.definition->m_segmentId);
    // An id on both lists counts as included. Rows on neither keep the state that they got in add.
    segment.isForced = isIncluded || contains(out, segment.definition->m_segmentId);
    if (segment.isForced) segment.isIn = isIncluded;
  }
}

// `id` is the row's id, while the saved lists hold its segment id.
void PlayerSegmentsManager::Force(const std::string& id, std::optional<bool> isIn) {
  for (Segment& segment : m_segments) {
    if (segment.definition->id() != id) continue;
    segment.isForced = isIn.has_value();
    // Without a value the present state stays until the next EvaluateConditions, which may then
    // change it.
    segment.isIn = isIn.value_or(segment.isIn);
    // An empty optional equals neither true nor false, so lifting the force takes the segment off
    // both lists. Otherwise it lands on one and leaves the other.
    changeList(PlayerDataKeys::QA_SegmentsInclude, segment.definition->m_segmentId, isIn == true);
    changeList(PlayerDataKeys::QA_SegmentsExclude, segment.definition->m_segmentId, isIn == false);
  }
}

void PlayerSegmentsManager::EvaluateConditions() {
  PlayerSegmentsChangedEvent changed;
  for (Segment& segment : m_segments) {
    const auto* row = dynamic_cast<const AbstractConditionalSegmentDefinition*>(segment.definition.get());
    // Rows without conditions keep the state they have, and forced ones stay as the tester set
    // them.
    if (!row || segment.isForced) continue;
    const bool isIn =
        DataConditionalResolver::Instance().ResolveNotEmpty(row->m_conditions, ResolveLogic::All);
    if (isIn == segment.isIn) continue;
    segment.isIn = isIn;
    changed.data.push_back({row->id(), isIn});
    if (dynamic_cast<const ClientSegmentDefinition*>(row)) {
      isIn ? void(segmentation().segments.insert(row->m_segmentId))
           : void(segmentation().segments.erase(row->m_segmentId));
      segmentation().RegisterChange();
    } else if (const auto* told = dynamic_cast<const SkerrinSegmentDefinition*>(row);
               told && told->m_assignmentMethod == PlayerSegmentBackendAssignment::Statistic) {
      // 1 stands for in and 2 for out, so neither looks like 0. Written only when the state
      // changes.
      segmentation().traits.SetInt("Segment:" + told->m_assignmentPropertyId, isIn ? 1 : 2, true);
    }
  }
  // The traits go out once, after the loop, however many segments changed, and not at all when
  // none did.
  if (changed.data.empty()) return;
  tellBackend(segmentation().traits);
  track(std::move(changed));
}

std::optional<bool> PlayerSegmentsManager::IsInSegment(const AbstractPlayerSegmentDefinition& row) const {
  // Compares addresses, so it must be asked with the very row from content; a copy with the same
  // ids gives none.
  const auto found =
      std::ranges::find_if(m_segments, [&](const Segment& segment) { return segment.definition == &row; });
  return found == m_segments.end() ? std::nullopt : std::optional(found->isIn);
}

std::string PlayerSegmentsManager::AssignedSegmentIds() const {
  std::vector<std::string> ids;
  for (const Segment& segment : m_segments) {
    // Forced segments are listed like the others.
    if (segment.isIn) ids.push_back(segment.definition->id());
  }
  return joined(ids).text();
}

void PlayerSegmentsManager::UpdateSegmentation() {
  namespace Keys = PlayerTraitKeys;
  PlayerTraits& traits = segmentation().traits;
  traits.ClearOldHistory(7);
  const ProgressionValues values = Injection::Need<ProgressionManager>().GetProgressionValues();
  const DateTime installed = Injection::Need<PlayerModel>().InstallTime();
  // Counts calendar dates, not spans of 24 hours: ten minutes across midnight make one day.
  const int32_t days = int32_t((Injection::Need<Clock>().utcNow().date() - installed.date()).days());
  const auto set = [&](const char* key, int32_t value) { traits.SetInt(key, value, true); };
  set(Keys::Level, values.level);
  set(Keys::GameDay, values.gameDay);
  set(Keys::TaskNumber, values.task);
  set(Keys::OpenTasks, values.openTasks);
  const float gems = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->GetValue();
  set(Keys::Gems, int32_t(std::floor(gems)));
  set(Keys::DaysSinceInstall, days);
  set(Keys::DaysSinceSpendingCoins, days - traits.GetInt(Keys::DayOfLastSpendingCoins));
  set(Keys::DaysSinceSpendingGems, days - traits.GetInt(Keys::DayOfLastSpendingGems));
  set(Keys::DaysSinceSpendingRealMoney, days - traits.GetInt(Keys::DayOfLastSpendingRealMoney));
  set(Keys::DaysBetweenFirstAndLastPurchase,
      traits.GetInt(Keys::DayOfLastSpendingRealMoney) - traits.GetInt(Keys::DayOfFirstSpendingRealMoney));
  // The day of the installation is none of them.
  if (traits.GetInt(Keys::DayOfLastSession) < days) {
    // At most once a day, since the day is stored right after. If the last session was on day 4
    // and today is day 6, this adds one, not two.
    traits.IncrementInt(Keys::ActivePlayDaysSinceInstall);
    set(Keys::DayOfLastSession, days);
  }
  // Comes after all the values above are set, and before the backend gets the traits.
  traits.UpdateRatios();
  tellBackend(traits);
}

}  // namespace mirrowen
