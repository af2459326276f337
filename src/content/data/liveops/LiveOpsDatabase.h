/*
 * Gathers the content of live events into one database of named tables, with a single settings
 * object beside them. Each table is created and registered by addTable while the database is
 * constructed, so it exists before any content is filled in. Id tables stand apart from the
 * definitions, which refer to ids and to one another through item references. The older events and
 * their schedules have tables of their own.
 */
#pragma once

#include "content/data/leaderboards/LeaderboardDefinitions.h"
#include "content/data/leaderboards/LeaderboardNameDefinitions.h"
#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/liveops/LiveOpPresentationRules.h"
#include "content/data/liveops/LiveOpSchedules.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/framework/VeskDatabase.h"

namespace mirrowen {

// A declaration is enough for these two, as the settings only refer to them; the source file
// includes their definitions.
class DeeplinkDefinition;
class EntrypointDefinition;

// What the game shows at the end of the story while no event is live.
class LiveOpSettings : public VeskItem {
 public:
  // Held directly by the settings, unlike the entrypoint and deeplink below, which are references
  // to items kept elsewhere.
  Ref<VeskAssetReferenceWrapper> m_notLivePopup;
  Ref<VeskAssetReferenceWrapper> m_offlinePopup;  // when the time is not known
  VeskItemReference<EntrypointDefinition> m_endOfContentEntrypoint;
  VeskItemReference<DeeplinkDefinition> m_endOfContentDeeplink;
  Ref<VeskAssetReferenceWrapper> m_endOfContentUnavailablePopup;  // shown nowhere
  MIRROWEN_RECORD(LiveOpSettings, VeskItem)
};

// All content of live events.
class LiveOpsDatabase : public VeskDatabase {
 public:
  // The base is constructed before the members, which the tables need: their initializers call
  // addTable on it.
  explicit LiveOpsDatabase(std::string id = "LiveOpsDatabase") : VeskDatabase(std::move(id)) {}

  // The pointer is const, so a table's contents may change but the table cannot be swapped for
  // another. Tables are added in the order of their declaration.
  const Ref<VeskTable<LiveOpEventId>> m_eventIds = addTable<LiveOpEventId>("eventIds");
  const Ref<VeskTable<LiveOpThemeId>> m_themeIds = addTable<LiveOpThemeId>("themeIds");
  const Ref<VeskTable<LiveOpFeatureId>> m_featureIds = addTable<LiveOpFeatureId>("featureIds");
  const Ref<VeskTable<LiveOpItemId>> m_liveOpItemIds = addTable<LiveOpItemId>("liveOpItemIds");
  const Ref<VeskTable<LiveOpEventDefinitionTemplate>> m_eventDefinitionTemplates =
      addTable<LiveOpEventDefinitionTemplate>("eventDefinitionTemplates");
  // Has the same item type as the legacy table below, so the table an event sits in is what sets
  // the two kinds apart.
  const Ref<VeskTable<LiveOpEventDefinition>> m_eventDefinitions =
      addTable<LiveOpEventDefinition>("eventDefinitions");
  // Events that the schedules below started.
  const Ref<VeskTable<LiveOpEventDefinition>> m_legacyEventDefinitions =
      addTable<LiveOpEventDefinition>("legacyEventDefinitions");
  // Typed as the abstract schedule, so repeating and calendar schedules share the table.
  const Ref<VeskTable<AbstractLiveOpScheduleDefinition>> m_legacyEventSchedule =
      addTable<AbstractLiveOpScheduleDefinition>("legacyEventSchedule");
  const Ref<VeskTable<AbstractLeaderboardDefinition>> m_leaderboards =
      addTable<AbstractLeaderboardDefinition>("leaderboards");
  const Ref<VeskTable<AbstractLeaderboardPlayerDefinition>> m_leaderboardPlayers =
      addTable<AbstractLeaderboardPlayerDefinition>("leaderboardPlayers");
  const Ref<VeskTable<AbstractLeaderboardNameDefinition>> m_leaderboardPlayerNames =
      addTable<AbstractLeaderboardNameDefinition>("leaderboardPlayerNames");
  const Ref<VeskTable<AbstractCommunityGoalTrackDefinition>> m_communityGoalTracks =
      addTable<AbstractCommunityGoalTrackDefinition>("communityGoalTracks");
  const Ref<VeskTable<AbstractNotificationDefinition>> m_notifications =
      addTable<AbstractNotificationDefinition>("notifications");
  const Ref<VeskTable<ScheduleTemplateOverwrite>> m_scheduleOverwrites =
      addTable<ScheduleTemplateOverwrite>("scheduleOverwrites");
  // Holds only the ids; a rule in the next table points to its id through m_ruleId.
  const Ref<VeskTable<LiveOpPresentationRuleId>> m_presentationRuleIds =
      addTable<LiveOpPresentationRuleId>("presentationRuleIds");
  const Ref<VeskTable<AbstractLiveOpPresentationRuleDefinition>> m_presentationRules =
      addTable<AbstractLiveOpPresentationRuleDefinition>("presentationRules");
  // Not a table, and not created by the constructor: it is null until content is loaded or
  // assigned, so a database built by hand needs it set.
  Ref<LiveOpSettings> m_settings;
  MIRROWEN_RECORD(LiveOpsDatabase, VeskDatabase)
};

}  // namespace mirrowen
