/*
 * Turns the saved ranking records into live objects at start and writes their records back after a
 * change. Enlisting, loading and completing return a request at once, while a coroutine waits for
 * connect() to yield a time and then settles it; without a time the request fails. That time
 * drives Advance(), so here opponents move on when a ranking is joined, loaded or completed, not
 * when the player's score is set or a ranking restored. Most changes end in onChanged(), which
 * saves before it tells the listeners.
 */
#include "liveops/leaderboards/LocalLeaderboards.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "engine/World.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "save/gameplay/GameplayModel.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/ISocialProfileService.h"
#include "state/TimeUtil.h"

namespace mirrowen {

// One minute. A server time refreshed 59 seconds ago still counts in connect(), one of 60 seconds
// is asked for anew.
static constexpr TimeSpan trustedFor(TimeSpan::TicksPerMinute);
static constexpr double secondsOfConnecting = 1;

// Without the service the profile is a default one, so a ranking can still be built.
static SocialProfile playersProfile() {
  const auto* service = IServiceManager::Find<ISocialProfileService>();
  return service ? SocialProfile{service->DisplayName(), service->AvatarUrl()} : SocialProfile();
}

// He stays where he is, with what he has.
static void reportIdleOpponents(const LocalLeaderboardDto& record) {
  // Only logs and changes nothing in the record. The two messages tell a missing definition from
  // one of the wrong type.
  for (const Ref<LocalLeaderboardPlayerDto>& opponent : record.m_players) {
    const std::string who = "Leaderboard Player definition id=" + opponent->m_definitionId;
    const auto* known = CMS::liveOps()->m_leaderboardPlayers->FindById(opponent->m_definitionId);
    if (!known) {
      Log::Error(who + " not found! Player will not be simulated.");
    } else if (!dynamic_cast<const LocalLeaderboardPlayerDefinition*>(known)) {
      Log::Error(who + "(" + std::string(known->recordType().name) +
                 ") is not a LocalLeaderboardPlayerDefinition. Player will not be simulated.");
    }
  }
}

void LocalLeaderboards::Initialize() {
  const auto& saved = Injection::Get<GameplayModel>()->localLeaderboards().saved();
  for (const Ref<LocalLeaderboardDto>& record : saved.m_leaderboards) {
    // Of two records with one id the first wins. A record passed over here gets no object, so the
    // next save() leaves it out.
    if (Find(record->m_leaderboardId)) continue;
    const auto* row = CMS::liveOps()->m_leaderboards->FindById(record->m_definitionId);
    if (const auto* definition = dynamic_cast<const LocalLeaderboardDefinition*>(row)) {
      // Not through onChanged(): save() clears and refills the list of records that this loop is
      // walking over.
      add(*definition, record);
      reportIdleOpponents(*record);
    } else if (MoravelStringUtil::IsBlank(record->m_definitionId)) {
      Log::Error("Leaderboard definition id null/empty, skipping.");
    } else {
      Log::Error("Leaderboard definition with id=" + record->m_definitionId +
                 (row ? " is not a LocalLeaderboardDefinition" : " not found") +
                 ". Skipping leaderboard loading.");
    }
  }
  auto* profiles = IServiceManager::Find<ISocialProfileService>();
  if (!profiles) return;
  profiles->onSocialProfileUpdated.add(*this, [this](const SocialProfile& profile) {
    // Goes over a copy of the list, since a listener may add or remove rankings while it is being
    // told. The copied references also keep each one alive until its turn is over.
    for (const Ref<LocalLeaderboard>& leaderboard : std::vector(m_leaderboards)) {
      leaderboard->SetProfile(profile);
      onLeaderboardUpdate.raise(*leaderboard);
    }
  });
}

// With it end the requests that still wait.
void LocalLeaderboards::Destroy() {
  m_leaderboards.clear();
  markDestroyed();
}

// The pointer is borrowed from the list. Who goes on to raise events with it should hold a Ref, as
// SetScore() and load() do.
LocalLeaderboard* LocalLeaderboards::Find(const std::string& id) const {
  const auto found = std::ranges::find(m_leaderboards, id, &LocalLeaderboard::leaderboardId);
  return found == m_leaderboards.end() ? nullptr : found->get();
}

// Neither saves nor tells anybody; that is left to the caller. The returned reference is to the
// object, not to its slot, so it stays good when the list grows.
LocalLeaderboard& LocalLeaderboards::add(const LocalLeaderboardDefinition& definition,
                                         const Ref<LocalLeaderboardDto>& record) {
  m_leaderboards.push_back(make<LocalLeaderboard>(definition, record));
  m_leaderboards.back()->SetProfile(playersProfile());
  return *m_leaderboards.back();
}

void LocalLeaderboards::save() {
  auto& records = Injection::Get<GameplayModel>()->localLeaderboards().edit().m_leaderboards;
  // Rebuilt from the live list, so removed rankings vanish from the save without any extra step.
  records.clear();
  for (const Ref<LocalLeaderboard>& leaderboard : m_leaderboards) records.push_back(leaderboard->record());
}

void LocalLeaderboards::onChanged(LocalLeaderboard& leaderboard) {
  // Saved first, so that a listener who reads the model finds the new state there.
  save();
  onLeaderboardUpdate.raise(leaderboard);
}

void LocalLeaderboards::SetScore(const std::string& id, int64_t score) {
  const Ref<LocalLeaderboard> leaderboard(Find(id));
  // An unknown id is ignored, and an unchanged score causes neither a save nor an event.
  if (!leaderboard || leaderboard->GetPlayerEntry().score == score) return;
  leaderboard->SetScore(score);
  onChanged(*leaderboard);
}

Async<std::optional<DateTime>> LocalLeaderboards::connect() {
  auto* service = IServiceManager::Find<IServerTimeService>();
  if (!service) co_return std::nullopt;
  if (service->GetTimeSinceRefresh() >= trustedFor) {
    // Asks the server and waits for its answer. A failed request gives an empty time, which the
    // callers report as NotConnected.
    const auto request = co_await answerOf(service->RefreshServerTime());
    co_return request->isSuccess() ? request->GetResponseData() : std::nullopt;
  }
  World& world = *Injection::Get<World>();
  // Measured in unscaled time and checked once a frame: begun at 100.0, the wait ends with the
  // first frame at 101.0 or later. The time returned below is read after it.
  const double began = world.time.unscaledNow;
  while (world.time.unscaledNow - began < secondsOfConnecting) co_await world.nextFrame;
  co_return TimeUtil::now();
}

// The definition is kept by reference through the wait and then by the ranking itself, so it must
// outlive both.
Request<Ref<ILeaderboard>> LocalLeaderboards::Enlist(const LocalLeaderboardDefinition& definition,
                                                     DateTime start,
                                                     DateTime end) {
  const Answer request = make<ServiceRequest<Ref<ILeaderboard>>>();
  (void)enlist(request, definition, start, end);
  return request;
}

Async<> LocalLeaderboards::enlist(Answer request,
                                  const LocalLeaderboardDefinition& definition,
                                  DateTime start,
                                  DateTime end) {
  const std::optional<DateTime> now = co_await connect();
  if (!now) {
    request->RaiseError(FrameworkError::NotConnected);
    co_return;
  }
  // The record is made only after the wait, so the player joins at the time that connect() gave
  // and a failed connection leaves nothing behind.
  const Ref<LocalLeaderboard> joined(
      &add(definition, LocalLeaderboard::MakeRecord(definition, start, end, *now, m_chance)));
  joined->Advance(*now, m_chance);
  // Whoever asked gets his answer first; the save and the event for all listeners follow.
  request->RaiseSuccess(joined);
  onChanged(*joined);
}

Request<Ref<ILeaderboard>> LocalLeaderboards::Load(const std::string& id) {
  const Answer request = make<ServiceRequest<Ref<ILeaderboard>>>();
  (void)load(request, id, false);
  return request;
}

Request<Ref<ILeaderboard>> LocalLeaderboards::Complete(const std::string& id) {
  const Answer request = make<ServiceRequest<Ref<ILeaderboard>>>();
  (void)load(request, id, true);
  return request;
}

// The id is a copy, because the caller's string may be gone when the coroutine goes on.
Async<> LocalLeaderboards::load(Answer request, std::string id, bool isLast) {
  const std::optional<DateTime> now = co_await connect();
  // Looked up after the wait, as the ranking may have been removed meanwhile.
  const Ref<LocalLeaderboard> leaderboard(Find(id));
  request->SetResponseData(leaderboard);  // also as it was last known
  if (!now || !leaderboard) {
    // Without a time the answer is NotConnected, even if the ranking is missing too.
    request->RaiseError(now ? FrameworkError::LocalLeaderboard_MissingLeaderboard
                            : FrameworkError::NotConnected);
    co_return;
  }
  // Reached only with a time, so a failed attempt leaves the ranking open and can be repeated.
  if (isLast) leaderboard->Complete();
  leaderboard->Advance(*now, m_chance);
  request->RaiseSuccess(leaderboard);
  onChanged(*leaderboard);
}

void LocalLeaderboards::Restore(const std::string& id,
                                const LocalLeaderboardDefinition& definition,
                                DateTime start,
                                DateTime end,
                                DateTime joined) {
  // A ranking that exists keeps its opponents and scores; nothing is drawn again.
  if (Find(id)) return;
  const Ref<LocalLeaderboardDto> record =
      LocalLeaderboard::MakeRecord(definition, start, end, joined, m_chance);
  // Set before add(), so that the ranking is listed under the id that the caller will look for.
  // Opponents are not advanced here; the next Load() or Complete() brings them up to the present.
  record->m_leaderboardId = id;
  onChanged(add(definition, record));
}

void LocalLeaderboards::KeepOnly(const std::vector<std::string>& ids) {
  const auto isOver = [&ids](const Ref<LocalLeaderboard>& leaderboard) {
    if (contains(ids, leaderboard->leaderboardId())) return false;
    Log::MessageRelease("LocalServices_LeaderboardService: Removing obsolete leaderboard with id: " +
                        leaderboard->leaderboardId());
    return true;
  };
  // Saves only if something went. An empty list of ids removes every ranking.
  if (std::erase_if(m_leaderboards, isOver) > 0) save();
}

}  // namespace mirrowen
