/*
 * Supplies the player's levels to the general progression: what each level asks for and gives,
 * where the player stands, and which content the timeline is built from. The path keeps level and
 * step as plain values, set from outside before an evaluation and updated as the player moves.
 */
#include "meta/story/ExperienceProgressionTimeline.h"

#include <algorithm>
#include <stdexcept>

#include "content/CMSService.h"
#include "content/data/orders/ProgressionDatabase.h"

namespace mirrowen {

const PlayerLevelDefinition* ExperienceProgressionNode::level() const {
  // Null where the definition isn't a level; the getters below then answer with their defaults.
  return dynamic_cast<const PlayerLevelDefinition*>(definition.get());
}

// The highest number stands in where there is no level, so no lesser experience reaches it.
int32_t ExperienceProgressionNode::experience() const { return level() ? level()->m_experience : INT32_MAX; }

Rewards ExperienceProgressionNode::rewardItems() const {
  return level() ? level()->m_rewardItems : Rewards();
}

int32_t ExperienceProgressionNode::concurrentOrders() const {
  return level() ? level()->m_concurrentOrders : PlayerLevelDefinition::unlimited;
}

PlayerLevelProceduralOrderMode ExperienceProgressionNode::proceduralOrders() const {
  return level() ? level()->m_proceduralOrders : PlayerLevelProceduralOrderMode::Disabled;
}

ExperienceProgressionPath::ExperienceProgressionPath()
    : ProgressionPath({ProgressionStep::Unlocked, ProgressionStep::Started, ProgressionStep::Completed}) {}

void ExperienceProgressionPath::SetProgression(int32_t level,
                                               ProgressionStep step,
                                               std::vector<Guid> disabledResponders) {
  m_level = level;
  m_step = step == ProgressionStep::None ? ProgressionStep::Unlocked : step;
  m_disabledResponders = std::move(disabledResponders);
}

ProgressionNode* ExperienceProgressionPath::savedNode() const {
  if (!timeline) return nullptr;
  const int32_t last = int32_t(timeline->nodeIndex.GetAllNodes().size()) - 1;
  // A saved level beyond the content lands on the last node: 12 among 10 nodes becomes 9. The
  // inner max keeps the upper bound from being -1 when there are no nodes, which clamp doesn't
  // allow.
  return timeline->nodeIndex.GetNode(std::clamp(m_level, 0, std::max(last, 0)));
}

void ExperienceProgressionPath::onMoved(ProgressionNode& node) {
  m_level = node.pathIndex;
  // The end has nothing left to do, so it counts as completed at once.
  m_step = node.isEndOfPath() ? ProgressionStep::Completed : node.completedStep();
}

const IProgressionTimelineDefinition& ExperienceProgressionTimeline::GetDefinition() const {
  const ProgressionDatabase* content = CMS::progression();
  const auto* levels = content && content->m_experienceSettings
                           ? content->m_experienceSettings->m_experienceTimeline.value()
                           : nullptr;
  if (!levels) throw std::runtime_error("The content has no levels.");
  return *levels;
}

void addExperienceNodes(ProgressionFrameworkItemIndex& types) {
  types.Add<PlayerLevelDefinition, ExperienceProgressionNode>();
  types.Add<ExperienceProgressionTimeline, ExperienceProgressionEndNode>();
}

}  // namespace mirrowen
