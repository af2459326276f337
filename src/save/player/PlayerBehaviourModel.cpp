/*
 * Records play sessions and what the player has seen or done. StartSession() makes the current
 * session and appends it to the saved list, whose last entry it then is; GetPreviousSession() and
 * the version check build on that. LoadFromDto() puts the running session into the loaded list, so
 * that this still holds when a save arrives in the middle of a session.
 */
#include "save/player/PlayerBehaviourModel.h"

#include <algorithm>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "services/ServiceManager.h"
#include "state/TimeUtil.h"

namespace mirrowen {

void PlayerBehaviourModel::StartSession(const std::string& sessionId, DateTime startTime) {
  m_currentSession = make<PlayerBehaviourSession>();
  Guid::parse(sessionId, m_currentSession->m_sessionId);
  m_currentSession->m_startTime = startTime;
  m_currentSession->m_version = MIRROWEN_VERSION;
  // Must be read before the next line fills in the install session.
  m_isFirstSession = !installSession();
  if (m_isFirstSession) m_record->m_installSession = m_currentSession;
  // Comes before the breadcrumbs, which take the last entry but one for the previous session.
  addCurrentSession();
  updateVersionBreadcrumbs();
  RegisterChange();
}

void PlayerBehaviourModel::addCurrentSession() {
  constexpr size_t keptSessions = 20;
  auto& sessions = m_record->m_previousSessions;
  sessions.push_back(m_currentSession);
  // Drops from the front, where the oldest are: with 21 sessions the first one goes.
  if (sessions.size() > keptSessions) sessions.erase(sessions.begin(), sessions.end() - keptSessions);
}

// Error reports tell which versions the player comes from.
void PlayerBehaviourModel::updateVersionBreadcrumbs() const {
  const auto* services = Injection::Get<ServiceManager>();
  if (!services) return;
  const auto leave = [&](const char* key, const std::string& version) {
    if (!version.empty()) services->aggregates.crashReporting.SetBreadcrumb(key, version);
  };
  if (installSession()) leave("InstallSessionVersion", installSession()->m_version);
  if (const auto* previous = GetPreviousSession()) leave("PrevSessionVersion", previous->m_version);
}

bool PlayerBehaviourModel::UpdateSaveId(const std::string& saveId) {
  // An id that is set is never replaced here, and the caller learns it from the result.
  if (!MoravelStringUtil::IsBlank(SaveId())) return false;
  edit().m_saveId = saveId;
  return true;
}

const PlayerBehaviourSession* PlayerBehaviourModel::GetPreviousSession() const {
  const auto& sessions = GetAllPreviousSessions();
  // The last entry is the current session, so a single entry means that there is no previous one.
  return sessions.size() < 2 ? nullptr : sessions.end()[-2].get();
}

bool PlayerBehaviourModel::DidVersionUpgradeOccurThisSession() const {
  const PlayerBehaviourSession* previous = GetPreviousSession();
  return previous && m_currentSession && previous->m_version != m_currentSession->m_version;
}

bool PlayerBehaviourModel::IsNewPlayer() const { return !properties().m_playerSeenMeta || m_isFirstSession; }

void PlayerBehaviourModel::setFlag(bool BehaviourPropertiesDto::*flag) {
  // A flag that is already set causes no further save request, so callers may repeat themselves
  // freely.
  if (properties().*flag) return;
  properties().*flag = true;
  RegisterChange();
}

void PlayerBehaviourModel::IncrementAdsWatched() {
  ++properties().m_totalAdsWatched;
  // Device time, as for the update notifications below, and not the TimeUtil::now() that stamps
  // A/B tests.
  properties().m_lastAdWatchedTime = TimeUtil::deviceTime();
  RegisterChange();
}

void PlayerBehaviourModel::SetChestWarningSeen(const GameplayMergePathDefinition& mergePath) {
  properties().m_chestWarningsAccepted.emplace_back(mergePath);
  RegisterChange();
}

bool PlayerBehaviourModel::HasSeenChestWarning(const GameplayMergePathDefinition& mergePath) const {
  return std::ranges::any_of(properties().m_chestWarningsAccepted,
                             [&](const CmsId& seen) { return seen.Equals(mergePath); });
}

void PlayerBehaviourModel::SetForceUpdateNotification(bool forced) {
  // A new object each time: the forced and the promoted notice are kept apart, each with the
  // version and time of its latest showing.
  const Ref<ForceUpdateNotification> notification = make<ForceUpdateNotification>();
  notification->m_version = MIRROWEN_VERSION;
  notification->m_timestamp = TimeUtil::deviceTime();
  (forced ? properties().m_forcedUpdateNotification : properties().m_promotedUpdateNotification) =
      notification;
}

const ForceUpdateNotification* PlayerBehaviourModel::GetForceUpdateNotification(bool forced) const {
  return (forced ? properties().m_forcedUpdateNotification : properties().m_promotedUpdateNotification).get();
}

void PlayerBehaviourModel::LoadFromDto(const PlayerModelDto& dto) {
  // Holds on to the record from before the load, as parts of it are needed again below.
  const Ref<PlayerBehaviourModelDto> former = m_record;
  KeptSubModel::LoadFromDto(dto);
  // A save without behaviour data takes over what was known before, except for the list of
  // sessions.
  if (!dto.m_behaviour) {
    *m_record = *former;
    m_record->m_previousSessions.clear();
    return;
  }
  if (installSession()) {
    m_isFirstSession = false;
  } else {
    // The loaded save knows no install session, so the one known before stays, and
    // m_isFirstSession is left as it was.
    m_record->m_installSession = former->m_installSession;
  }
  // properties() dereferences without a check, so there must be an object even if the save has
  // none.
  if (!m_record->m_properties) Reset();
  const auto isCurrent = [&](const auto& session) {
    return session->m_sessionId == m_currentSession->m_sessionId;
  };
  // Compared by id, so a save written during this session doesn't get it twice. Without a current
  // session the test stops before isCurrent could use it.
  if (m_currentSession && std::ranges::none_of(GetAllPreviousSessions(), isCurrent)) addCurrentSession();
}

}  // namespace mirrowen
