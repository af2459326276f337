/*
 * Keeps the history of play sessions, together with flags and counters of what the player has seen
 * and done. The sessions also serve as a source for the version of the save, which PlayerModelDto
 * looks up in them.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class BehaviourPropertiesDto;
class BehaviourSessionDto;

// Play sessions, and what the player has seen and done. The save id is the account that the save belongs to.
class PlayerBehaviourModelDto : public VeskItem {
 public:
  // May be null. Its version is the fallback when no previous session has one.
  Ref<BehaviourSessionDto> m_installSession;
  // New sessions belong at the end: the version lookup walks from the back and takes the first
  // usable one as the latest.
  std::vector<Ref<BehaviourSessionDto>> m_previousSessions;
  Ref<BehaviourPropertiesDto> m_properties;
  std::string m_saveId;
  MIRROWEN_RECORD(PlayerBehaviourModelDto, VeskItem)
};

class BehaviourSessionDto : public VeskItem {
 public:
  Guid m_sessionId;
  DateTime m_startTime;
  DateTime m_endTime;
  // May be blank; the lookup then moves on to the session before.
  std::string m_version;
  MIRROWEN_RECORD(BehaviourSessionDto, VeskItem)
};

// One type for both the promoted and the forced update; the member that refers to it tells which.
class ForceUpdateNotification : public VeskItem {
 public:
  std::string m_version;
  DateTime m_timestamp;
  MIRROWEN_RECORD(ForceUpdateNotification, VeskItem)
};

class BehaviourPropertiesDto : public VeskItem {
 public:
  bool m_playerSeenMeta = false;
  bool m_playerSeenCore = false;
  Ref<ForceUpdateNotification> m_promotedUpdateNotification;
  Ref<ForceUpdateNotification> m_forcedUpdateNotification;
  int32_t m_totalAdsWatched = 0;
  DateTime m_lastAdWatchedTime;
  bool m_seenIdentityLinkageNotification = false;
  bool m_sentDogNameTracking = false;
  bool m_playerSeenEndOfContent = false;
  bool m_eocIntroCutsceneSeen = false;
  bool m_eocOutroCutsceneSeen = false;
  // Deprecated in the field list, as is the counter below.
  std::vector<std::string> m_surveysOffered;
  int32_t m_surveysOpened = 0;
  bool m_progression36IssueResolved = false;
  std::vector<CmsId> m_chestWarningsAccepted;
  MIRROWEN_RECORD(BehaviourPropertiesDto, VeskItem)
};

}  // namespace mirrowen
