/*
 * Builds the story's data records and walks them. Field lists give the members of each record
 * their numbers, and two unions give the kinds of row and of day item theirs. On top of that data,
 * a timeline flattens itself and the timelines inside it into one list of days, and a day lists
 * its intro, tasks and outro. Both walks return raw pointers to the definitions, not copies, and
 * leave out entries that are null.
 */
#include "content/data/story/StoryProgression.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/story/ProgressionResponders.h"
#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

// A number belongs to its member, not to its place in the list: m_inDevelopment is 8 and still
// stands first. Numbers are distinct within one list only, so DayIntroDataDefinition uses 1
// although its base StoryProgressionDayItemDefinition uses 1 as well.
MIRROWEN_FIELDS(ProgressionDataDefinition)

MIRROWEN_FIELDS(StoryProgressionDataDefinition)

MIRROWEN_FIELDS(StoryProgressionTimelineDefinition, FIELD(1, m_progressionList))

MIRROWEN_FIELDS(StoryProgressionDayDefinition,
                FIELD(8, m_inDevelopment),
                FIELD(7, m_title),
                FIELD(1, m_intro),
                FIELD(2, m_outro),
                FIELD(3, m_tasks).of(StoryProgressionDayItemDefinitionInheritance),
                FIELD(5, m_dayResponders).of(ProgressionResponderDefinitionInheritance))

MIRROWEN_UNION(ProgressionDataDefinitionInheritance,
               {&ProgressionDataDefinition::Record, 0},
               {&StoryProgressionDataDefinition::Record, 1},
               {&StoryProgressionDayDefinition::Record, 2},
               {&StoryProgressionTimelineDefinition::Record, 3})

MIRROWEN_FIELDS(StoryProgressionDayItemDefinition,
                FIELD(0, m_coinCost),
                FIELD(6, m_title),
                FIELD(1, m_icon),
                FIELD(2, m_cutscene),
                FIELD(3, m_referenceCharacter),
                FIELD(7, m_referenceObject),
                FIELD(4, m_rewardItems).of(RewardItemInheritance))

MIRROWEN_FIELDS(DayIntroDataDefinition, FIELD(1, m_dayStartFadeOverride))

MIRROWEN_FIELDS(DayOutroDataDefinition)

MIRROWEN_FIELDS(DayTaskDataDefinition, FIELD(1, m_hasMiniMilestone))

MIRROWEN_UNION(StoryProgressionDayItemDefinitionInheritance,
               {&StoryProgressionDayItemDefinition::Record, 0},
               {&DayIntroDataDefinition::Record, 1},
               {&DayOutroDataDefinition::Record, 2},
               {&DayTaskDataDefinition::Record, 3})

MIRROWEN_FIELDS(ProgressionConfig, FIELD(0, m_storyProgression), FIELD(1, m_finalDayCostMultiplier))

const std::vector<Ref<RewardItem>>& IStoryProgressionDefinition::rewardItems() const {
  // The method returns a reference, so the empty list has to outlive the call. Days don't override
  // it and share this one list.
  static const std::vector<Ref<RewardItem>> none;
  return none;
}

using Timelines = std::vector<const StoryProgressionTimelineDefinition*>;

// `open` holds the timelines that are being walked: one that contains itself is not entered again.
static void appendDays(const StoryProgressionTimelineDefinition& timeline,
                       Timelines& open,
                       std::vector<IProgressionDefinition*>& days) {
  // Ends the recursion. If A lists B and B lists A, `open` is A, B when A comes up again, and that
  // visit adds nothing. The test has to come before the push, or each timeline would find itself.
  if (contains(open, &timeline)) return;
  open.push_back(&timeline);
  for (const auto& reference : timeline.m_progressionList) {
    // A null entry is passed over without a test of its own: dynamic_cast of a null pointer gives
    // null, so neither branch is taken.
    StoryProgressionDataDefinition* entry = reference.value();
    if (auto* inner = dynamic_cast<StoryProgressionTimelineDefinition*>(entry)) {
      // The days inside go in here, before the rest of this list. With d1, B, d2 in the outer
      // timeline and d3 in B, the result is d1, d3, d2.
      appendDays(*inner, open, days);
    } else if (auto* day = dynamic_cast<StoryProgressionDayDefinition*>(entry);
               day && !day->m_inDevelopment) {
      days.push_back(day);
    }
  }
  // Only the path down to the current timeline stays in `open`. A timeline that is listed twice
  // side by side is therefore walked twice, and its days appear twice. The early return above
  // comes before the push, so pushes and pops stay balanced.
  open.pop_back();
}

// Walks the whole tree anew on each call and caches nothing. An empty timeline gives an empty
// list.
std::vector<IProgressionDefinition*> StoryProgressionTimelineDefinition::GetProgressionNodes() const {
  Timelines open;
  std::vector<IProgressionDefinition*> days;
  appendDays(*this, open, days);
  return days;
}

// The order is fixed: intro, tasks as listed, outro. Missing parts leave no gap, so indices shift:
// with an intro the first task is at 1, without one at 0.
std::vector<IProgressionDefinition*> StoryProgressionDayDefinition::GetChildren() const {
  std::vector<IProgressionDefinition*> children;
  if (m_intro) children.push_back(m_intro.get());
  for (const Ref<DayTaskDataDefinition>& task : m_tasks) {
    if (task) children.push_back(task.get());
  }
  if (m_outro) children.push_back(m_outro.get());
  return children;
}

// Items of a day have no id of their own and all give the same empty string; guid() returns their
// temporaryGuid. The string is static because a reference to a local one would dangle.
const std::string& StoryProgressionDayItemDefinition::id() const {
  static const std::string none;
  return none;
}

CutsceneDefinition* StoryProgressionDayItemDefinition::cutscene() const { return m_cutscene.value(); }

}  // namespace mirrowen
