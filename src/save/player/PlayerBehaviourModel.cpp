#include "save/player/PlayerBehaviourModel.h"

#include <algorithm>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "save/records/player/PlayerModelDto.h"
#include "services/ServiceManager.h"
#include "state/TimeUtil.h"

namespace mirrowen {

void PlayerBehaviourModel::StartSession(const std::string& sessionId, DateTime startTime) {
  PlayerBehaviourSession session{{}, startTime, MIRROWEN_VERSION};
  Guid::parse(sessionId, session.id);
  m_isFirstSession = !m_installSession;
  if (!m_installSession) m_installSession = session;
  m_currentSession = session;
  addSession(session);
  updateVersionBreadcrumbs();
  RegisterChange();
}

void PlayerBehaviourModel::addSession(PlayerBehaviourSession session) {
  constexpr size_t keptSessions = 20;
  m_previousSessions.push_back(std::move(session));
  while (m_previousSessions.size() > keptSessions) m_previousSessions.erase(m_previousSessions.begin());
}

// Error reports tell which versions the player comes from.
void PlayerBehaviourModel::updateVersionBreadcrumbs() const {
  const auto* services = Injection::Get<ServiceManager>();
  if (!services) return;
  const auto leave = [&](const char* key, const std::string& version) {
    if (!version.empty()) services->aggregates.crashReporting.SetBreadcrumb(key, version);
  };
  if (m_installSession) leave("InstallSessionVersion", m_installSession->version);
  if (const auto* previous = GetPreviousSession()) leave("PrevSessionVersion", previous->version);
}

bool PlayerBehaviourModel::UpdateSaveId(const std::string& saveId) {
  if (!MoravelStringUtil::IsBlank(m_saveId)) return false;
  m_saveId = saveId;
  RegisterChange();
  return true;
}

const PlayerBehaviourSession* PlayerBehaviourModel::GetPreviousSession() const {
  const size_t count = m_previousSessions.size();
  return count < 2 ? nullptr : &m_previousSessions[count - 2];
}

bool PlayerBehaviourModel::DidVersionUpgradeOccurThisSession() const {
  const PlayerBehaviourSession* previous = GetPreviousSession();
  return previous && m_currentSession && previous->version != m_currentSession->version;
}

bool PlayerBehaviourModel::IsNewPlayer() const { return !m_properties->m_playerSeenMeta || m_isFirstSession; }

void PlayerBehaviourModel::setFlag(bool BehaviourPropertiesDto::*flag) {
  if ((*m_properties).*flag) return;
  (*m_properties).*flag = true;
  RegisterChange();
}

void PlayerBehaviourModel::IncrementAdsWatched() {
  ++m_properties->m_totalAdsWatched;
  m_properties->m_lastAdWatchedTime = TimeUtil::deviceTime();
  RegisterChange();
}

void PlayerBehaviourModel::SetChestWarningSeen(const GameplayMergePathDefinition& mergePath) {
  m_properties->m_chestWarningsAccepted.emplace_back(mergePath);
  RegisterChange();
}

bool PlayerBehaviourModel::HasSeenChestWarning(const GameplayMergePathDefinition& mergePath) const {
  return std::ranges::any_of(m_properties->m_chestWarningsAccepted,
                             [&](const CmsId& seen) { return seen.Equals(mergePath); });
}

void PlayerBehaviourModel::SetForceUpdateNotification(bool forced) {
  const Ref<ForceUpdateNotification> notification = make<ForceUpdateNotification>();
  notification->m_version = MIRROWEN_VERSION;
  notification->m_timestamp = TimeUtil::deviceTime();
  (forced ? m_properties->m_forcedUpdateNotification : m_properties->m_promotedUpdateNotification) =
      notification;
}

const ForceUpdateNotification* PlayerBehaviourModel::GetForceUpdateNotification(bool forced) const {
  return (forced ? m_properties->m_forcedUpdateNotification : m_properties->m_promotedUpdateNotification)
      .get();
}

static Ref<BehaviourSessionDto> toDto(const PlayerBehaviourSession& session) {
  Ref<BehaviourSessionDto> dto = make<BehaviourSessionDto>();
  dto->m_sessionId = session.id;
  dto->m_startTime = session.startTime;
  dto->m_version = session.version;
  return dto;
}

static PlayerBehaviourSession fromDto(const BehaviourSessionDto& dto) {
  return {dto.m_sessionId, dto.m_startTime, dto.m_version};
}

void PlayerBehaviourModel::SaveToDto(PlayerModelDto& dto) {
  const auto saved = dto.m_behaviour = make<PlayerBehaviourModelDto>();
  if (m_installSession) saved->m_installSession = toDto(*m_installSession);
  for (const PlayerBehaviourSession& session : m_previousSessions) {
    saved->m_previousSessions.push_back(toDto(session));
  }
  saved->m_properties = m_properties;
  saved->m_saveId = m_saveId;
}

void PlayerBehaviourModel::LoadFromDto(const PlayerModelDto& dto) {
  m_previousSessions.clear();
  if (!dto.m_behaviour) return;
  const PlayerBehaviourModelDto& saved = *dto.m_behaviour;
  m_saveId = saved.m_saveId;
  if (saved.m_installSession) {
    m_installSession = fromDto(*saved.m_installSession);
    m_isFirstSession = false;
  }
  bool hasCurrent = false;
  for (const Ref<BehaviourSessionDto>& session : saved.m_previousSessions) {
    if (!session) continue;
    m_previousSessions.push_back(fromDto(*session));
    hasCurrent |= m_currentSession && session->m_sessionId == m_currentSession->id;
  }
  if (m_currentSession && !hasCurrent) addSession(*m_currentSession);
  m_properties = saved.m_properties ? saved.m_properties : make<BehaviourPropertiesDto>();
}

}  // namespace mirrowen
