/*
 * Builds the JSON that goes along with analytics events: the session, the player's progress, the
 * wallet and the board. What is fetched with Get or Find may be absent and is then reported as -1,
 * empty or null; what is fetched with Need has to exist before an event is sent. addSessionContext
 * stores the id of the board it found in the event, and addBoardContext reads that id. So for an
 * event that names no board, the session has to be added first.
 */
#include "analytics/AnalyticsContexts.h"

#include <cmath>

#include "analytics/CoreStateDiffManager.h"
#include "analytics/FPSCounter.h"
#include "board/GameEntityDtoUtil.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/GridManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "delivery/AssetBundleContentDeliveryService.h"
#include "delivery/CMSContentDeliveryService.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "engine/Battery.h"
#include "engine/Clock.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/phases/LiveOpPhases.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "services/Analytics.h"
#include "services/ICrashReportingService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/PlayerTraitKeys.h"
#include "services/SessionTracker.h"
#include "services/WalletEventData.h"
#include "state/environment/EnvironmentModel.h"
#include "state/environment/ITestEnvironmentConfig.h"
#include "store/screens/MonetisationPopupTracking.h"

namespace mirrowen {

static constexpr auto IfKnown = AnalyticsParameter::IfKnown;

// ---- The session

// The one that the event names, or else the one on the screen.
static const IBoardManager* boardOf(const AnalyticsEventData& event) {
  // A board that is named but not found gives null. It doesn't fall back to the one on the screen,
  // which would put the event on the wrong board.
  if (!event.boardId.empty()) {
    const auto* boards = Injection::Get<MultipleBoardsManager>();
    return boards ? boards->GetBoard(event.boardId) : nullptr;
  }
  const auto* grid = Injection::Get<IGridHandler>();
  return grid && grid->isShown() ? grid->boardManager() : nullptr;
}

// A board without an orders manager gives an empty list, whereas addSessionContext passes null
// when there is no board at all.
static Json ordersOf(const IBoardManager& board) {
  Json ids = Json::list();
  const AbstractOrdersManager* orders = board.orders();
  for (const Ref<GameplayOrder>& order :
       orders ? orders->GetCurrentActiveOrders() : std::vector<Ref<GameplayOrder>>()) {
    ids.add(order->orderId);
  }
  return ids;
}

static bool hasPremiumPass() {
  const auto* liveOps = Injection::Get<LiveOpsManager>();
  if (!liveOps) return false;
  for (const Ref<LiveOpEvent>& event : liveOps->runningEvents()) {
    // Running events without a season pass are passed over; one premium pass among the rest is
    // enough.
    const auto* pass = event->TryGetFeatureProcessor<ISeasonPassLiveOpFeature>();
    if (pass && pass->hasPremiumPass()) return true;
  }
  return false;
}

// Here -1 means that there is nothing to measure with, which keeps it apart from a real 0.
static Json performance() {
  const auto* frames = Injection::Get<FPSCounter>();
  const Battery battery = Battery::measure();
  auto* memory = IServiceManager::Find<IMemoryReporterService>();
  return toJson({{"fps", frames ? frames->GetRollingFPS(true) : -1},
                 {"lframe", frames ? frames->GetLongestFrameDurationSeconds() : -1},
                 {"batlvl", battery.level},
                 {"batstat", battery.status},
                 {"mem", memory ? memory->GetEstimatedMemoryUsageInMegaBytes() : -1}});
}

void addSessionContext(AnalyticsEventData& event) {
  const auto* time = IServiceManager::Find<IServerTimeService>();
  const auto* popups = Injection::Get<MoravelUIMonetisationPopupTrackingController>();
  const auto* assets = Injection::Get<AssetBundleContentDeliveryService>();
  const ITestEnvironmentConfig* world = Injection::Need<EnvironmentModel>().TestEnvironmentConfig();
  const IBoardManager* board = boardOf(event);
  // Writes the board on the screen into an event that named none, so that later steps work on the
  // same board. A name that led to no board is left as it is.
  if (board) event.boardId = board->boardId().id;
  event.session = toJson(
      {{"ts", event.timeStamp},
       {"sts", time ? time->GetServerTime() : std::nullopt},
       {"bid", MIRROWEN_VERSION},
       {"ssid", Injection::Need<SessionTracker>().sessionId()},
       {"csid", Injection::Need<PlayerModel>().segmentation.traits.GetInt(PlayerTraitKeys::CoreSessionCount)},
       {"svid", Json()},
       {"vid", popups ? popups->PopupSessionId() : std::string()},
       {"cmsv", Injection::Need<CMSContentDeliveryService>().activeManifest().contentVersion},
       {"abv", assets ? assets->contentVersion() : std::string()},
       {"board", board ? board->trackingId() : std::string()},
       {"boids", board ? ordersOf(*board) : Json()},
       {"ptfm", "AND"},
       {"escp", AnalyticsEventGroupScope::TryGetScopeId()},
       {"sp", hasPremiumPass()},
       {"branch", Json()},
       {"perf", performance()},
       {"tenv", world && world->IsActive() ? world->environmentId() : std::string()}});
}

// ---- The story and the wallet

// A goal of nothing is no number.
static float numberOf(float progress) { return std::isnan(progress) ? 0 : progress; }

// Describes the live events for progressionContext, leaving out those that the manager lists but
// whose current phase isn't the running one.
static Json runningEvents() {
  Json list = Json::list();
  // Taken once, so that the remaining times of all events are measured from the same moment.
  const DateTime now = Injection::Need<Clock>().utcNow();
  for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents()) {
    if (!dynamic_cast<const RunningLiveOpPhase*>(event->GetCurrentPhase())) continue;
    const std::string& definition = event->eventDefinition().id();
    const auto* goals = event->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
    const ILiveOpGoal* goal = goals ? goals->ActiveGoal() : nullptr;
    const auto* ranking = event->TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
    // Without an active goal the index is -1 and both kinds of progress are 0. The rank is -1 both
    // for an event without a leaderboard and for a player who has no rank yet. The time is what
    // remains in seconds, and is negative once the end date has passed.
    list.add(toJson({{"id", event->instanceId()},
                     {"it", event->schedule().TrackingId()},
                     {"evt", definition.empty() ? event->schedule().TemplateId() : definition},
                     {"time", int32_t((event->GetEndDate() - now).totalSeconds())},
                     {"goal", goal ? goal->goalIndex() : -1},
                     {"pct", goal ? numberOf(goal->GetProgress()) : 0.0f},
                     {"p", goal ? numberOf(goals->GetTotalProgress()) : 0.0f},
                     {"league", ranking ? ranking->league() : ""},
                     {"lrnk", ranking ? ranking->playerRank().value_or(-1) : -1}}));
  }
  return list;
}

// Puts together where the player stands in the story and what they have used and done in total.
// Energy of events is listed by currency, so a further event currency needs its own pair in the
// list below.
Json progressionContext() {
  const ProgressionValues values = Injection::Need<ProgressionManager>().GetProgressionValues();
  const PlayerTraits& traits = Injection::Need<PlayerModel>().segmentation.traits;
  Json eventEnergy = Json::list();
  for (const auto& [currency, trait] :
       {std::pair(CurrencyId::ArcadeEnergy, PlayerTraitKeys::TotalArcadeEnergyUsed),
        std::pair(CurrencyId::ToyshopEnergy, PlayerTraitKeys::TotalToyshopEnergyUsed)}) {
    eventEnergy.add(toJson({{"nrgt", CurrencyName::FromEnum(currency)}, {"amt", traits.GetInt(trait)}}));
  }
  return toJson({{"goal", values.gameDay},
                 {"tsk", values.task},
                 {"lvl", values.level},
                 {"opnt", values.openTasks},
                 {"xpPct", values.xpPercentToNextLevel},
                 {"teu", traits.GetInt(PlayerTraitKeys::TotalEnergyUsed)},
                 {"teeu", eventEnergy},
                 {"tcs", traits.GetInt(PlayerTraitKeys::TotalCustomersServed)},
                 {"ttc", traits.GetInt(PlayerTraitKeys::TotalTasksCompleted)},
                 {"evts", runningEvents()}});
}

// Takes in each currency that the manager returns, under its tracking name, with the amount
// converted to a 32-bit whole number.
Json walletContext() {
  WalletEventData wallet;
  for (const auto& stat : Injection::Need<CurrencyManager>().GetCurrencies())
    wallet.Add(CurrencyName::FromEnum(stat->id), int32_t(stat->GetValue()));
  return wallet.toJson();
}

// ---- The board

static Json describe(const MergeCoreStateSnapshotComponent& items, int32_t stored) {
  // A flag that isn't set becomes null instead of false, and is passed with IfKnown like the other
  // optional values. The coverage count below treats 0 the same way.
  const auto ifSet = [](bool isSet) { return isSet ? Json(true) : Json(); };
  return toJson(
      {{"objp", items.path},
       {"objl", items.level},
       {"cnt", items.count},
       {"fcnt", stored},
       {"islk", ifSet(items.locked), IfKnown},
       {"objt", items.type, IfKnown},
       {"objs", items.subtype, IfKnown},
       {"isfc", ifSet(items.isFullyCovered), IfKnown},
       {"ispc", ifSet(items.isPartiallyCovered), IfKnown},
       {"pcc", items.partialCoverageCount > 0 ? Json(items.partialCoverageCount) : Json(), IfKnown}});
}

// What lies on the board and in its storage, by item.
static Json snapshotOf(const IBoardManager& board) {
  // Maps the id of an item to its definition and to how many of it are in storage. The definition
  // is kept for the second loop below, which has to find the path of items that aren't on the
  // board.
  std::map<std::string, std::pair<const GameEntityDefinition*, int32_t>> stored;
  for (const InventorySlot* slot :
       board.inventory() ? board.inventory()->GetAllInventorySlots() : std::vector<InventorySlot*>()) {
    const auto* item = GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get());
    // A new id starts at 0 and is then raised; a known one keeps its entry. Two slots with the
    // same item therefore count 0, 1, 2.
    if (item) ++stored.try_emplace(item->id(), item, 0).first->second.second;
  }
  const GridManager& grid = *board.grid();
  Json objects = Json::list(), wreckage = Json::list();
  for (const auto& [id, items] : grid.snapshot().trackingObjects()) {
    const auto found = stored.find(id);
    objects.add(describe(items, found == stored.end() ? 0 : found->second.second));
    // What has been reported with the board is taken out, so that the next loop sees just the
    // items that lie in storage alone. Three shells on the board and two in storage make one entry
    // with cnt 3 and fcnt 2.
    if (found != stored.end()) stored.erase(found);
  }
  const auto* paths = Injection::Get<GameMergeModel>();
  for (const auto& [id, items] : stored) {
    const MergePath* path = paths ? paths->GetPath(*items.first) : nullptr;
    MergeCoreStateSnapshotComponent entry;
    entry.path = path ? path->id() : "N/A";
    // Levels are reported one higher than the path numbers them, so 0 becomes 1. An item without a
    // path gets -1 and "N/A".
    entry.level = path ? path->GetLevelNumber(*items.first) + 1 : -1;
    objects.add(describe(entry, items.second));
  }
  for (const auto& [id, items] : grid.snapshot().trackingWreckage()) wreckage.add(describe(items, 0));
  Json snapshot = Json::object();
  snapshot.set("objects", objects);
  // Without wreckage the key is left out altogether.
  if (wreckage.elements().empty()) return snapshot;
  const int32_t initial = grid.initialWreckageCount();
  // The share that is gone: with 20 at the start and 5 left, 1 - 5 / 20 = 0.75. A board that
  // started with none gives 0 instead of a division by zero.
  const float cleared = initial ? 1 - float(grid.snapshot().wreckageCount()) / float(initial) : 0;
  snapshot.set("wreckage", toJson({{"pctc", cleared}, {"objs", wreckage}}));
  return snapshot;
}

// Sets both parameters in any case. Without a board the snapshot is an empty list of objects and
// the difference an empty object, so the event keeps its shape.
void addBoardContext(AnalyticsEventData& event) {
  // An empty id is not looked up here, since boardOf would then take the board on the screen.
  const IBoardManager* board = event.boardId.empty() ? nullptr : boardOf(event);
  Json snapshot = Json::object();
  snapshot.set("objects", Json::list());
  event.parameters.set("csnp", board ? snapshotOf(*board) : snapshot);
  event.parameters.set(
      "cdff", board ? Injection::Need<CoreStateDiffManager>().TakeStateDiff(event.boardId) : Json::object());
}

}  // namespace mirrowen
