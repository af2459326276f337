#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DeeplinkDefinition;
class EntrypointDefinition;

class LiveOpSettings;

class LiveOpsDatabase : public VeskDatabase {
 public:
  int32_t m_eventDefinitions = 0;  // DRAFT table "eventDefinitions"
  int32_t m_legacyEventSchedule = 0;  // DRAFT table "legacyEventSchedule"
  int32_t m_leaderboards = 0;  // DRAFT table "leaderboards"
  int32_t m_leaderboardPlayers = 0;  // DRAFT table "leaderboardPlayers"
  int32_t m_leaderboardPlayerNames = 0;  // DRAFT table "leaderboardPlayerNames"
  Ref<LiveOpSettings> m_settings;
  int32_t m_eventIds = 0;  // DRAFT table "eventIds"
  int32_t m_communityGoalTracks = 0;  // DRAFT table "communityGoalTracks"
  int32_t m_themeIds = 0;  // DRAFT table "themeIds"
  int32_t m_notifications = 0;  // DRAFT table "notifications"
  int32_t m_featureIds = 0;  // DRAFT table "featureIds"
  int32_t m_scheduleOverwrites = 0;  // DRAFT table "scheduleOverwrites"
  int32_t m_legacyEventDefinitions = 0;  // DRAFT table "legacyEventDefinitions"
  int32_t m_liveOpItemIds = 0;  // DRAFT table "liveOpItemIds"
  int32_t m_presentationRuleIds = 0;  // DRAFT table "presentationRuleIds"
  int32_t m_presentationRules = 0;  // DRAFT table "presentationRules"
  Ref<VeskAssetReferenceWrapper> m_eventDefinitionTemplates;
  MIRROWEN_RECORD(LiveOpsDatabase, VeskDatabase)
};

class LiveOpSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_notLivePopup;
  Ref<VeskAssetReferenceWrapper> m_offlinePopup;
  VeskItemReference<EntrypointDefinition> m_endOfContentEntrypoint;
  VeskItemReference<DeeplinkDefinition> m_endOfContentDeeplink;
  Ref<VeskAssetReferenceWrapper> m_endOfContentUnavailablePopup;
  MIRROWEN_RECORD(LiveOpSettings, VeskItem)
};

}  // namespace mirrowen
