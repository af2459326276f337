/*
 * Lists the fields of the player levels and flattens a timeline, which can nest collections and
 * other timelines, into one list of levels. GetProgressionNodes starts a depth-first walk with two
 * empty vectors, and appendLevels passes both down: one gathers the levels, the other holds the
 * path to the current timeline.
 */
#include "content/data/orders/PlayerLevels.h"

#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(PlayerLevelDefinition,
                FIELD(1, m_experience),
                FIELD(2, m_rewardItems).of(RewardItemInheritance),
                FIELD(4, m_predefinedOrders).of(CustomerOrderDefinitionInheritance),
                FIELD(6, m_concurrentOrders),
                FIELD(7, m_proceduralOrders))

MIRROWEN_UNION(PlayerLevelDefinitionInheritance, {&PlayerLevelDefinition::Record, 0})

MIRROWEN_FIELDS(PlayerLevelDataDefinition)

MIRROWEN_FIELDS(PlayerLevelCollectionDefinition, FIELD(1, m_levels))

MIRROWEN_FIELDS(PlayerLevelTimelineDefinition, FIELD(1, m_progression))

MIRROWEN_UNION(PlayerLevelDataDefinitionInheritance,
               {&PlayerLevelDataDefinition::Record, 0},
               {&PlayerLevelTimelineDefinition::Record, 1},
               {&PlayerLevelCollectionDefinition::Record, 2})

using Timelines = std::vector<const PlayerLevelTimelineDefinition*>;

// `open` holds the timelines that are being walked: one that contains itself is not entered again.
static void appendLevels(const PlayerLevelTimelineDefinition& timeline,
                         Timelines& open,
                         std::vector<IProgressionDefinition*>& levels) {
  // If A holds B and B holds A, the second visit to A is logged and adds nothing; the remaining
  // entries of B and A are still walked.
  if (contains(open, &timeline)) {
    Log::Error("The player levels of " + timeline.m_Id + " contain themselves");
    return;
  }
  open.push_back(&timeline);
  for (const auto& reference : timeline.m_progression) {
    // A reference that leads nowhere gives null, fails both casts and is skipped silently, so
    // nulls in the result come from collections alone.
    PlayerLevelDataDefinition* entry = reference.value();
    if (const auto* inner = dynamic_cast<const PlayerLevelTimelineDefinition*>(entry)) {
      appendLevels(*inner, open, levels);
    } else if (const auto* collection = dynamic_cast<const PlayerLevelCollectionDefinition*>(entry)) {
      for (const auto& level : collection->m_levels) levels.push_back(level.value());
    }
  }
  // Without this, a timeline listed twice in a row would pass for one that contains itself; as it
  // is, its levels are added twice. The early return comes before the push and so must not pop.
  open.pop_back();
}

std::vector<IProgressionDefinition*> PlayerLevelTimelineDefinition::GetProgressionNodes() const {
  Timelines open;
  std::vector<IProgressionDefinition*> levels;
  appendLevels(*this, open, levels);
  return levels;
}

}  // namespace mirrowen
