#include "content/data/liveops/LiveOpsDatabase.h"

#include "content/framework/Fields.h"
#include "content/data/map/EntrypointDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(LiveOpsDatabase,
                FIELD(1, m_eventDefinitions),
                FIELD(2, m_legacyEventSchedule),
                FIELD(3, m_leaderboards),
                FIELD(4, m_leaderboardPlayers),
                FIELD(5, m_leaderboardPlayerNames),
                FIELD(6, m_settings),
                FIELD(7, m_eventIds),
                FIELD(8, m_communityGoalTracks),
                FIELD(9, m_themeIds),
                FIELD(10, m_notifications),
                FIELD(11, m_featureIds),
                FIELD(12, m_scheduleOverwrites),
                FIELD(13, m_legacyEventDefinitions),
                FIELD(14, m_liveOpItemIds),
                FIELD(15, m_presentationRuleIds),
                FIELD(16, m_presentationRules),
                FIELD(17, m_eventDefinitionTemplates))

MIRROWEN_FIELDS(LiveOpSettings,
                FIELD(0, m_notLivePopup),
                FIELD(1, m_offlinePopup),
                FIELD(2, m_endOfContentEntrypoint),
                FIELD(3, m_endOfContentDeeplink),
                FIELD(4, m_endOfContentUnavailablePopup))

}  // namespace mirrowen
