/*
 * Lays out the play sessions, the update notifications and the flags of what a player has seen.
 * The model refers to the sessions and the properties, and the properties in turn refer to the
 * notifications. PlayerModelDto reads the session versions saved here to learn the version of a
 * whole save.
 */
#include "save/records/player/PlayerBehaviourSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// In the properties below, slots start at 3 and skip 5, and the survey fields in 15 and 16 are
// deprecated. The next number after those in use is 19.
MIRROWEN_FIELDS(PlayerBehaviourModelDto,
                FIELD(0, m_installSession),
                FIELD(1, m_previousSessions),
                FIELD(2, m_properties),
                FIELD(3, m_saveId))

MIRROWEN_FIELDS(BehaviourSessionDto,
                FIELD(0, m_sessionId),
                FIELD(1, m_startTime),
                FIELD(2, m_endTime),
                FIELD(3, m_version))

MIRROWEN_FIELDS(ForceUpdateNotification, FIELD(0, m_version), FIELD(1, m_timestamp))

MIRROWEN_FIELDS(BehaviourPropertiesDto,
                FIELD(3, m_playerSeenMeta),
                FIELD(4, m_playerSeenCore),
                FIELD(6, m_promotedUpdateNotification),
                FIELD(7, m_forcedUpdateNotification),
                FIELD(8, m_totalAdsWatched),
                FIELD(9, m_lastAdWatchedTime),
                FIELD(10, m_seenIdentityLinkageNotification),
                FIELD(11, m_sentDogNameTracking),
                FIELD(12, m_playerSeenEndOfContent),
                FIELD(13, m_eocIntroCutsceneSeen),
                FIELD(14, m_eocOutroCutsceneSeen),
                FIELD(15, m_surveysOffered).deprecated(),
                FIELD(16, m_surveysOpened).deprecated(),
                FIELD(17, m_progression36IssueResolved),
                FIELD(18, m_chestWarningsAccepted))

}  // namespace mirrowen
