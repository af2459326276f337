/*
 * Keeps the player's place in the story as an address and a step, and turns it back into a node
 * when the path is evaluated. After a rebuild the timeline first numbers days and tasks, since
 * addresses are made of those numbers, and then notes which node decorates what. Moves pass
 * through the gate check, and a move from one day to another can announce the earlier day as
 * completed. Completed tasks are passed on from the path's step event to onTaskCompleted.
 */
#include "meta/story/StoryProgressionTimeline.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "content/CMSService.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/story/ProgressionResponders.h"
#include "foundation/Injection.h"
#include "meta/story/EndOfContentManager.h"

namespace mirrowen {

// Started is not among the steps of this path, which is why SetProgression has to replace it.
StoryProgressionPath::StoryProgressionPath()
    : ProgressionPath({ProgressionStep::Visible, ProgressionStep::Unlocked, ProgressionStep::Completed}) {}

void StoryProgressionPath::SetProgression(StoryProgressionNodeAddress current,
                                          ProgressionStep step,
                                          std::vector<Guid> disabledResponders) {
  m_current = std::move(current);
  // Older saves know of tasks that have started.
  m_step = step == ProgressionStep::Started ? ProgressionStep::Unlocked : step;
  m_disabledResponders = std::move(disabledResponders);
}

bool StoryProgressionPath::canBeAutomatic(ProgressionStep step, const ProgressionNode& node) const {
  // The gate and the end are not days either, so beyond Visible they take no step by themselves.
  return step == ProgressionStep::Visible || dynamic_cast<const GoalProgressionNode*>(&node);
}

int32_t StoryProgressionPath::totalOfGameDays() const {
  return timeline ? int32_t(timeline->nodeIndex.GetRoot().children.size()) : 0;
}

AbstractStoryProgressionNode* StoryProgressionPath::GetNodeFromAddress(
    const StoryProgressionNodeAddress& address) const {
  if (!timeline || !address.hasAddress()) return nullptr;
  const auto find = [](const std::vector<ProgressionNode*>& nodes, const std::string& saveId) {
    for (ProgressionNode* node : nodes) {
      auto* story = static_cast<AbstractStoryProgressionNode*>(node);
      if (story->saveId() == saveId) return story;
    }
    return static_cast<AbstractStoryProgressionNode*>(nullptr);
  };
  AbstractStoryProgressionNode* day = find(timeline->nodeIndex.GetRoot().children, address.goal());
  if (!day) {
    // With 10 days, "12" leads to the end. Text that is not a number reads as 0 and so leads to
    // null.
    const bool isBehind = std::atoi(address.goal().c_str()) > totalOfGameDays();
    return isBehind ? static_cast<AbstractStoryProgressionNode*>(timeline->nodeIndex.GetEndOfPath())
                    : nullptr;
  }
  AbstractStoryProgressionNode* item = find(day->children, address.task());
  return item ? item : day;
}

ProgressionNode* StoryProgressionPath::savedNode() const {
  if (ProgressionNode* node = GetNodeFromAddress(m_current)) return node;
  // A new player, or one whose address leads nowhere, starts at the first node.
  return timeline ? timeline->nodeIndex.GetNode(0) : nullptr;
}

ProgressionNode& StoryProgressionPath::checkGate(ProgressionNode& node) {
  auto& story = static_cast<AbstractStoryProgressionNode&>(node);
  // Without this the gate could become its own proxy, and its saveId() would call itself without
  // end.
  if (&story == m_progressionGateNode.get()) return node;
  // An item is judged by the index of its day. With a gate at 5, index 4 passes and index 5 is
  // replaced by the gate.
  if (node.GetTopLevelNode().index < EndOfContentManager::StoryContentGate()) return node;
  m_progressionGateNode->SetGateProxy(story);
  return *m_progressionGateNode;
}

void StoryProgressionPath::onMoved(ProgressionNode& node) {
  const auto& story = static_cast<const AbstractStoryProgressionNode&>(node);
  // The old address is kept for the comparison of days below: a move from "3.4" to "4" reports day
  // 3, while a move from "3.1" to "3.2" reports nothing.
  const StoryProgressionNodeAddress before = std::exchange(m_current, story.address());
  m_step = node.completedStep();
  if (&node == m_progressionGateNode.get() || !before.hasAddress() || before.goal() == m_current.goal())
    return;
  if (node.isEndOfPath() && m_current < before) return;  // he waits there for a day that isn't here yet
  Injection::Need<EventDispatcher>().Dispatch(
      GameEvents::GameDayCompleted{{}, std::atoi(before.goal().c_str())});
}

bool StoryProgressionPath::IsEndOfContent() const {
  const AbstractStoryProgressionNode* node = currentNode();
  // A day that is completed and still current counts as the end as well, because the path has not
  // moved on from it.
  return node &&
         (node->isEndOfPath() || (dynamic_cast<const GoalProgressionNode*>(node) && node->isCompleted()));
}

int32_t StoryProgressionPath::CalculateAvailableTasks(float coins) const {
  int32_t count = 0;
  int64_t sum = 0;
  for (const ProgressionNode* node = currentNode(); node; node = node->nextInPath) {
    const auto* task = dynamic_cast<const TaskProgressionNode*>(node);
    if (!task) continue;
    sum += task->coinCost();
    // Prices add up along the path: with 35 coins and tasks for 10, 20 and 30, the sums are 10, 30
    // and 60, so the answer is 2. The first task that is too dear ends the count, even if a
    // cheaper one follows.
    if (coins < float(sum)) break;
    ++count;
  }
  return count;
}

StoryProgressionTimeline::StoryProgressionTimeline(Ref<const ProgressionFrameworkItemIndex> types)
    : ProgressionTimeline(make<StoryProgressionPath>(), std::move(types)) {
  path().onStepExecuted.add(*this, [this](ProgressionStep step, ProgressionNode& node) {
    auto* task = dynamic_cast<TaskProgressionNode*>(&node);
    if (task && step == ProgressionStep::Completed) onTaskCompleted.raise(*task);
  });
}

const IProgressionTimelineDefinition& StoryProgressionTimeline::GetDefinition() const {
  const ContentDatabase* content = CMS::content();
  const auto* story = content && content->m_config ? content->m_config->m_storyProgression.value() : nullptr;
  // The result is a reference, so missing content can't be reported as null.
  if (!story) throw std::runtime_error("The content has no story.");
  return *story;
}

std::vector<ProgressionResponderDefinition*> StoryProgressionTimeline::GetGlobalResponders() const {
  std::vector<ProgressionResponderDefinition*> responders;
  for (ProgressionResponderDefinition& responder : *CMS::content()->m_storyRespondersData) {
    responders.push_back(&responder);
  }
  return responders;
}

void StoryProgressionTimeline::onNodesRebuilt() {
  // Both lists point to nodes from before the rebuild and must be emptied before new entries come
  // in.
  m_upgradeNodes.clear();
  m_upgradeVariantNodes.clear();
  const auto countAmong = [](const ProgressionNode& parent) {
    int32_t number = 0;
    for (ProgressionNode* child : parent.children) {
      // Intros and outros are left out, so the task after an intro is still number 1. The count
      // starts anew for each parent.
      const bool isCounted =
          dynamic_cast<GoalProgressionNode*>(child) || dynamic_cast<TaskProgressionNode*>(child);
      if (isCounted) static_cast<NumberedStoryNode*>(child)->number = ++number;
    }
    return number;
  };
  const int32_t days = countAmong(nodeIndex.GetRoot());
  // With 10 days the end gets 11, so its saved address lies past the last day and
  // GetNodeFromAddress finds the end again.
  if (auto* end = dynamic_cast<StoryEndProgressionNode*>(nodeIndex.GetEndOfPath())) end->number = days + 1;
  for (const ProgressionNode* day : nodeIndex.GetRoot().children) {
    countAmong(*day);
    for (ProgressionNode* child : day->children) {
      auto* item = dynamic_cast<IGoalChildNode*>(child);
      if (!item) continue;
      if (MapUpgradeDefinition* upgrade = item->upgrade()) m_upgradeNodes.emplace_back(upgrade, item);
      if (MapUpgradeOption* option = item->upgradeVariant()) m_upgradeVariantNodes.emplace_back(option, item);
    }
  }
}

// Where several nodes decorate the same, the last one counts.
template <class T>
static bool isUnlocked(const std::vector<std::pair<T*, IGoalChildNode*>>& nodes, const T& what) {
  // Entries are compared by identity, and the search runs from the back. Something that no node
  // decorates counts as not unlocked.
  const auto node =
      std::find_if(nodes.rbegin(), nodes.rend(), [&](const auto& entry) { return entry.first == &what; });
  return node != nodes.rend() && (node->second->isCompleted() || node->second->parent()->isCompleted());
}

bool StoryProgressionTimeline::IsUpgradeUnlockedByStory(const MapUpgradeDefinition& upgrade) const {
  return isUnlocked(m_upgradeNodes, upgrade);
}

bool StoryProgressionTimeline::IsUpgradeVariantUnlockedByStory(const MapUpgradeOption& option) const {
  return isUnlocked(m_upgradeVariantNodes, option);
}

}  // namespace mirrowen
