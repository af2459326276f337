/*
 * Describes a live event as plain data without behaviour. Phases, data components and features
 * hang on the event through Ref as abstract types, while map area, reward modifiers, identifiers,
 * skin and base event are named through VeskItemReference.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLiveOpDataComponentDefinition;
class AbstractLiveOpFeatureDefinition;
class AbstractLiveOpPhaseDefinition;
class LiveOpEventId;
class LiveOpThemeId;
class MapAreaDefinition;
class RewardModifierDefinition;
class SkinObjectDefinition;

// Needed ahead of the abstract class, whose m_baseDefinition refers to this class derived from it.
class LiveOpEventDefinition;

enum class LiveOpEventDurationOption : int32_t {
  None = 0,
  ForceFromStart = 1,
};

class AbstractLiveOpEventDefinition : public VeskTableItem {
 public:
  LocString m_Name;
  std::vector<Ref<AbstractLiveOpPhaseDefinition>> m_phases;
  TimeSpan m_eventDuration;
  VeskItemReference<MapAreaDefinition> m_mapArea;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  VeskItemReference<LiveOpEventId> m_LiveOpId;
  VeskItemReference<LiveOpThemeId> m_ThemeId;
  // Empty braces mean value 0, which is None here.
  LiveOpEventDurationOption m_durationType = {};
  VeskItemReference<LiveOpEventDefinition> m_baseDefinition;
  std::vector<Ref<AbstractLiveOpDataComponentDefinition>> m_dataComponents;
  VeskItemReference<SkinObjectDefinition> m_skin;
  SkinItemReference m_skinDeeplink;
  SkinItemReference m_skinEntrypoint;
  std::vector<Ref<AbstractLiveOpFeatureDefinition>> m_featureComponents;
  MIRROWEN_RECORD(AbstractLiveOpEventDefinition, VeskTableItem)
};

// DRAFT
class LiveOpEventDefinition : public AbstractLiveOpEventDefinition {
  MIRROWEN_RECORD(LiveOpEventDefinition, AbstractLiveOpEventDefinition)
};

extern const IVeskUnion AbstractLiveOpEventDefinitionInheritance;

}  // namespace mirrowen
