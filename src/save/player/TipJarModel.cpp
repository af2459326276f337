/*
 * Tracks one tip jar through its status, the announcements seen, the time it became full and its
 * id, and copies these to and from the save. StartTipJarFill begins a new round; Reset returns to
 * a state without a jar.
 */
#include "save/player/TipJarModel.h"

#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

void TipJarModel::setStatus(TipJarStatus status) {
  m_tipJarStatus = status;
  RegisterChange();
}

void TipJarModel::RecordAnnouncementSeen(float percentage) {
  m_announcementLevelsSeen.push_back(percentage);
  RegisterChange();
}

void TipJarModel::SetFullStateStartDateTime(DateTime time) {
  m_reachedFullStatusDateTime = time;
  RegisterChange();
}

std::string TipJarModel::activeTipJarId() const {
  // A jar that was never started gives an empty string instead of the text form of an empty Guid.
  return m_activeTipJarId.empty() ? std::string() : m_activeTipJarId.toString();
}

void TipJarModel::StartTipJarFill() {
  // A new id sets this round apart from the last, whose announcements and full time must not carry
  // over. setStatus comes last because it also reports the change for the lines before it.
  m_activeTipJarId = Guid::unique();
  m_announcementLevelsSeen.clear();
  m_reachedFullStatusDateTime = {};
  setStatus(TipJarStatus::Filling);
}

void TipJarModel::Reset() {
  m_tipJarStatus = TipJarStatus::Unavailable;
  m_announcementLevelsSeen.clear();
  m_reachedFullStatusDateTime = {};
  m_activeTipJarId = {};
}

void TipJarModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_tipJar = make<TipJarModelDto>();
  dto.m_tipJar->m_status = m_tipJarStatus;
  dto.m_tipJar->m_announcementLevelsSeen = m_announcementLevelsSeen;
  dto.m_tipJar->m_reachedFullStatusDateTime = m_reachedFullStatusDateTime;
  dto.m_tipJar->m_activeTipJarId = m_activeTipJarId.toString();
}

void TipJarModel::LoadFromDto(const PlayerModelDto& dto) {
  // Starts from a clean state, so a save without a tip jar does not keep the jar of an earlier
  // load.
  Reset();
  if (!dto.m_tipJar) return;
  m_tipJarStatus = dto.m_tipJar->m_status;
  m_announcementLevelsSeen = dto.m_tipJar->m_announcementLevelsSeen;
  m_reachedFullStatusDateTime = dto.m_tipJar->m_reachedFullStatusDateTime;
  Guid::parse(dto.m_tipJar->m_activeTipJarId, m_activeTipJarId);
}

}  // namespace mirrowen
