#pragma once

#include "content/data/story/ProgressionDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class CharacterDefinition;
class CutsceneDefinition;
class DayIntroDataDefinition;
class DayOutroDataDefinition;
class DayTaskDataDefinition;
class IVeskUnion;
class MapObjectDefinition;
class ProgressionResponderDefinition;
class RewardItem;
class StoryProgressionTimelineDefinition;

// The story is a timeline of days. A day has tasks, which the player pays with coins, and may begin with an
// intro and end with an outro. What else holds while the player is on a stretch of it, responders say
// (ProgressionResponders.h).

// What the story's nodes ask of a day or an item of a day.
class IStoryProgressionDefinition : public IProgressionDefinition {
 public:
  virtual const LocString& title() const = 0;
  virtual const std::vector<Ref<RewardItem>>& rewardItems() const;
  virtual CutsceneDefinition* cutscene() const { return nullptr; }
  virtual VeskAssetReferenceWrapper* icon() const { return nullptr; }
  virtual int32_t coinCost() const { return 0; }
};

// A row that a timeline can list.
class ProgressionDataDefinition : public VeskTableItem {
  MIRROWEN_RECORD(ProgressionDataDefinition, VeskTableItem)

 protected:
  ProgressionDataDefinition() = default;
};

class StoryProgressionDataDefinition : public ProgressionDataDefinition {
  MIRROWEN_RECORD(StoryProgressionDataDefinition, ProgressionDataDefinition)

 protected:
  StoryProgressionDataDefinition() = default;
};

class StoryProgressionTimelineDefinition : public StoryProgressionDataDefinition,
                                           public IProgressionTimelineDefinition {
 public:
  // Days and further timelines.
  std::vector<VeskItemReference<StoryProgressionDataDefinition>> m_progressionList;

  const std::string& id() const override { return m_Id; }
  // All days in the order of play, those of timelines inside this one in their place; without days that are
  // still being written.
  std::vector<IProgressionDefinition*> GetProgressionNodes() const override;
  MIRROWEN_RECORD(StoryProgressionTimelineDefinition, StoryProgressionDataDefinition)
};

class StoryProgressionDayDefinition : public StoryProgressionDataDefinition,
                                      public IStoryProgressionDefinition {
 public:
  bool m_inDevelopment = false;
  LocString m_title;
  Ref<DayIntroDataDefinition> m_intro;
  Ref<DayOutroDataDefinition> m_outro;
  std::vector<Ref<DayTaskDataDefinition>> m_tasks;
  std::vector<Ref<ProgressionResponderDefinition>> m_dayResponders;

  const Guid& guid() const override { return m_Guid; }
  const std::string& id() const override { return m_Id; }
  const LocString& title() const override { return m_title; }
  std::vector<IProgressionDefinition*> GetChildren() const override;
  MIRROWEN_RECORD(StoryProgressionDayDefinition, StoryProgressionDataDefinition)
};

extern const IVeskUnion ProgressionDataDefinitionInheritance;

// An intro, a task or an outro. Its place in the day is its identity: content that changes the order of a
// day's items moves the player's progress with it.
class StoryProgressionDayItemDefinition : public VeskItem,
                                          public IStoryProgressionDefinition,
                                          public IProgressionItemTemporaryGuid {
 public:
  int32_t m_coinCost = 0;
  LocString m_title;
  Ref<VeskAssetReferenceWrapper> m_icon;
  VeskItemReference<CutsceneDefinition> m_cutscene;  // also names the map upgrade that a task carries out
  // The story's bubble hangs over the character while it is on the map, else over the object.
  VeskItemReference<CharacterDefinition> m_referenceCharacter;
  VeskItemReference<MapObjectDefinition> m_referenceObject;
  std::vector<Ref<RewardItem>> m_rewardItems;

  const Guid& guid() const override { return temporaryGuid; }
  const std::string& id() const override;
  const LocString& title() const override { return m_title; }
  const std::vector<Ref<RewardItem>>& rewardItems() const override { return m_rewardItems; }
  CutsceneDefinition* cutscene() const override;
  VeskAssetReferenceWrapper* icon() const override { return m_icon.get(); }
  int32_t coinCost() const override { return m_coinCost; }
  MIRROWEN_RECORD(StoryProgressionDayItemDefinition, VeskItem)

 protected:
  StoryProgressionDayItemDefinition() = default;
};

class DayIntroDataDefinition : public StoryProgressionDayItemDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_dayStartFadeOverride;  // shown in place of the usual end-of-day screen
  MIRROWEN_RECORD(DayIntroDataDefinition, StoryProgressionDayItemDefinition)
};

class DayOutroDataDefinition : public StoryProgressionDayItemDefinition {
  MIRROWEN_RECORD(DayOutroDataDefinition, StoryProgressionDayItemDefinition)
};

class DayTaskDataDefinition : public StoryProgressionDayItemDefinition {
 public:
  bool m_hasMiniMilestone = false;  // marked in the row of its day
  MIRROWEN_RECORD(DayTaskDataDefinition, StoryProgressionDayItemDefinition)
};

extern const IVeskUnion StoryProgressionDayItemDefinitionInheritance;

class ProgressionConfig : public VeskItem {
 public:
  VeskItemReference<StoryProgressionTimelineDefinition> m_storyProgression;  // the story that is played
  float m_finalDayCostMultiplier = 1;  // on coin costs of the last day there is
  MIRROWEN_RECORD(ProgressionConfig, VeskItem)
};

}  // namespace mirrowen
