#pragma once

#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLiveOpDataComponentDefinition;
class AbstractLiveOpFeatureDefinition;
class AbstractLiveOpPhaseDefinition;
class LiveOpEventDefinition;
class LiveOpEventId;
class LiveOpThemeId;
class MapAreaDefinition;
class RewardModifierDefinition;
class SkinObjectDefinition;

// How the end of an event's starting and running phases is found.
enum class LiveOpEventDurationOption : int32_t {
  None = 0,            // the end that the schedule gives
  ForceFromStart = 1,  // the event's duration, counted from the start of the phase
};

// What events and templates for events have in common.
class AbstractLiveOpEventDefinition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventDefinition> m_baseDefinition;
  VeskItemReference<LiveOpEventId> m_LiveOpId;
  LocString m_Name;
  VeskItemReference<LiveOpThemeId> m_ThemeId;
  VeskItemReference<SkinObjectDefinition> m_skin;
  SkinItemReference m_skinEntrypoint;
  SkinItemReference m_skinDeeplink;
  VeskItemReference<MapAreaDefinition> m_mapArea;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  std::vector<Ref<AbstractLiveOpPhaseDefinition>> m_phases;
  std::vector<Ref<AbstractLiveOpFeatureDefinition>> m_featureComponents;
  std::vector<Ref<AbstractLiveOpDataComponentDefinition>> m_dataComponents;
  TimeSpan m_eventDuration;
  LiveOpEventDurationOption m_durationType = LiveOpEventDurationOption::None;
  MIRROWEN_RECORD(AbstractLiveOpEventDefinition, VeskTableItem)
};

// One live event: its phases in order, its logic features and its data components, which each add one aspect.
// All three are merged along the chain of base definitions.
class LiveOpEventDefinition : public AbstractLiveOpEventDefinition {
  MIRROWEN_RECORD(LiveOpEventDefinition, AbstractLiveOpEventDefinition)
};

// A pattern that the content tools make new events from.
class LiveOpEventDefinitionTemplate : public AbstractLiveOpEventDefinition {
 public:
  std::string m_prefix;
  bool m_duplicateSkin = false;
  MIRROWEN_RECORD(LiveOpEventDefinitionTemplate, AbstractLiveOpEventDefinition)
};

extern const IVeskUnion AbstractLiveOpEventDefinitionInheritance;

}  // namespace mirrowen
