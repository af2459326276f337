/*
 * Lists the fields of the live event database and its settings. Tables whose items come in several
 * types name the union that tells those types apart, and the three event definition tables share
 * one. The tables of event, theme, feature and rule ids and of schedule overwrites hold a single
 * type and name none. Only the settings are marked as required.
 */
#include "content/data/liveops/LiveOpsDatabase.h"

#include "content/data/shared/EntrypointDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers belong to the class that lists them: 1 is the offline popup here, but the event
// definitions in the database below.
MIRROWEN_FIELDS(LiveOpSettings,
                FIELD(0, m_notLivePopup),
                FIELD(1, m_offlinePopup),
                FIELD(2, m_endOfContentEntrypoint),
                FIELD(3, m_endOfContentDeeplink),
                FIELD(4, m_endOfContentUnavailablePopup))

MIRROWEN_FIELDS(LiveOpsDatabase,
                FIELD(7, m_eventIds),
                FIELD(9, m_themeIds),
                FIELD(11, m_featureIds),
                FIELD(14, m_liveOpItemIds).of(LiveOpItemIdInheritance),
                FIELD(17, m_eventDefinitionTemplates).of(AbstractLiveOpEventDefinitionInheritance),
                FIELD(1, m_eventDefinitions).of(AbstractLiveOpEventDefinitionInheritance),
                FIELD(13, m_legacyEventDefinitions).of(AbstractLiveOpEventDefinitionInheritance),
                FIELD(2, m_legacyEventSchedule).of(AbstractLiveOpScheduleDefinitionInheritance),
                FIELD(3, m_leaderboards).of(AbstractLeaderboardDefinitionInheritance),
                FIELD(4, m_leaderboardPlayers).of(AbstractLeaderboardPlayerDefinitionInheritance),
                FIELD(5, m_leaderboardPlayerNames).of(AbstractLeaderboardNameDefinitionInheritance),
                FIELD(8, m_communityGoalTracks).of(AbstractCommunityGoalTrackDefinitionInheritance),
                FIELD(10, m_notifications).of(NotificationDefinitionInheritance),
                FIELD(12, m_scheduleOverwrites),
                FIELD(15, m_presentationRuleIds),
                FIELD(16, m_presentationRules).of(AbstractLiveOpPresentationRuleDefinitionInheritance),
                FIELD(6, m_settings).required())

}  // namespace mirrowen
