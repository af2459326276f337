/*
 * Declares the story as plain records without behaviour. The config refers to one timeline, a
 * timeline lists rows that are days or further timelines, and a day holds its intro and outro.
 * Intro, outro and task share one item base with cost, title, icon and references to a cutscene, a
 * character and a map object.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// These three serve only as arguments of VeskItemReference here, so their names are enough and
// their headers are left to the source file.
class CharacterDefinition;
class CutsceneDefinition;
class MapObjectDefinition;

// The day points to its intro and outro, but those derive from the item class that is defined
// after the day, so the names must be known first.
class DayIntroDataDefinition;
class DayOutroDataDefinition;
class StoryProgressionDataDefinition;
class StoryProgressionTimelineDefinition;

// DRAFT
class StoryProgressionDataDefinition : public VeskTableItem {
  MIRROWEN_RECORD(StoryProgressionDataDefinition, VeskTableItem)
};

class StoryProgressionTimelineDefinition : public StoryProgressionDataDefinition {
 public:
  // Typed by the base of days and timelines, so a timeline can also list another one, or itself.
  // Code that walks the list has to expect cycles.
  std::vector<VeskItemReference<StoryProgressionDataDefinition>> m_progressionList;
  MIRROWEN_RECORD(StoryProgressionTimelineDefinition, StoryProgressionDataDefinition)
};

class StoryProgressionDayDefinition : public StoryProgressionDataDefinition {
 public:
  bool m_inDevelopment = false;
  LocString m_title;
  Ref<DayIntroDataDefinition> m_intro;
  Ref<DayOutroDataDefinition> m_outro;
  int32_t m_tasks = 0;  // DRAFT array of union StoryProgressionDayItemDefinitionInheritance (values, type ids)
  int32_t m_dayResponders = 0;  // DRAFT array of union ProgressionResponderDefinitionInheritance (values, type ids;
  MIRROWEN_RECORD(StoryProgressionDayDefinition, StoryProgressionDataDefinition)
};

// Base of intro, outro and task: a member added here is carried by all three, and its number goes
// into this class's field list, not theirs.
class StoryProgressionDayItemDefinition : public VeskItem {
 public:
  int32_t m_coinCost = 0;
  LocString m_title;
  Ref<VeskAssetReferenceWrapper> m_icon;
  VeskItemReference<CutsceneDefinition> m_cutscene;
  VeskItemReference<CharacterDefinition> m_referenceCharacter;
  VeskItemReference<MapObjectDefinition> m_referenceObject;
  int32_t m_rewardItems = 0;  // DRAFT array of union RewardItemInheritance (values, type ids;
  MIRROWEN_RECORD(StoryProgressionDayItemDefinition, VeskItem)
};

// DRAFT
class DayOutroDataDefinition : public StoryProgressionDayItemDefinition {
  MIRROWEN_RECORD(DayOutroDataDefinition, StoryProgressionDayItemDefinition)
};

class DayIntroDataDefinition : public StoryProgressionDayItemDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_dayStartFadeOverride;
  MIRROWEN_RECORD(DayIntroDataDefinition, StoryProgressionDayItemDefinition)
};

class DayTaskDataDefinition : public StoryProgressionDayItemDefinition {
 public:
  bool m_hasMiniMilestone = false;
  MIRROWEN_RECORD(DayTaskDataDefinition, StoryProgressionDayItemDefinition)
};

class ProgressionConfig : public VeskItem {
 public:
  VeskItemReference<StoryProgressionTimelineDefinition> m_storyProgression;
  // A factor, so 1 is neutral: a cost of 200 stays 200, while 1.5 would make it 300. A default of
  // 0 would make such costs vanish.
  float m_finalDayCostMultiplier = 1.0f;
  MIRROWEN_RECORD(ProgressionConfig, VeskItem)
};

extern const IVeskUnion StoryProgressionDayItemDefinitionInheritance;

}  // namespace mirrowen
