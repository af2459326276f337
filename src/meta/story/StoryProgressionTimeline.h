#pragma once

#include <utility>

#include "foundation/EventDispatcher.h"
#include "meta/story/StoryProgressionNodes.h"
#include "state/progression/ProgressionPath.h"

namespace mirrowen {

// The player's way through the story. Days take their steps by themselves, what belongs to a day waits for
// the player. Where the content for further days is still to come, a gate stands in their place.
class StoryProgressionPath final : public ProgressionPath {
 public:
  StoryProgressionPath();

  AbstractStoryProgressionNode* currentNode() const override {
    return static_cast<AbstractStoryProgressionNode*>(ProgressionPath::currentNode());
  }
  // Before an evaluation: where the player stands.
  void SetProgression(StoryProgressionNodeAddress current,
                      ProgressionStep step,
                      std::vector<Guid> disabledResponders);

  // Where there is no such task, its day. Behind the last day lies the end; null for an address that leads
  // nowhere.
  AbstractStoryProgressionNode* GetNodeFromAddress(const StoryProgressionNodeAddress& address) const;
  // There is nothing left to play.
  bool IsEndOfContent() const;
  // How many tasks in a row the player could pay.
  int32_t CalculateAvailableTasks(float coins) const;
  int32_t totalOfGameDays() const;

 protected:
  bool canBeAutomatic(ProgressionStep step, const ProgressionNode& node) const override;
  ProgressionNode* savedNode() const override;
  ProgressionStep savedStep() const override { return m_step; }
  ProgressionNode& checkGate(ProgressionNode& node) override;
  void onMoved(ProgressionNode& node) override;
  void onStepTaken(ProgressionStep step, ProgressionNode&) override { m_step = step; }

 private:
  StoryProgressionNodeAddress m_current;
  ProgressionStep m_step = ProgressionStep::None;
  const Ref<StoryGateProgressionNode> m_progressionGateNode = make<StoryGateProgressionNode>();
};

class StoryProgressionTimeline final : public ProgressionTimeline {
 public:
  explicit StoryProgressionTimeline(Ref<const ProgressionFrameworkItemIndex> types);

  StoryProgressionPath& path() const {
    return static_cast<StoryProgressionPath&>(ProgressionTimeline::path());
  }

  Event<TaskProgressionNode&> onTaskCompleted;

  // Which node of a day decorates what, whether that has happened or not.
  const std::vector<std::pair<MapUpgradeDefinition*, IGoalChildNode*>>& upgradeToNodeMap() const {
    return m_upgradeNodes;
  }
  bool IsUpgradeUnlockedByStory(const MapUpgradeDefinition& upgrade) const;
  bool IsUpgradeVariantUnlockedByStory(const MapUpgradeOption& option) const;

 protected:
  const IProgressionTimelineDefinition& GetDefinition() const override;
  std::vector<ProgressionResponderDefinition*> GetGlobalResponders() const override;
  void onNodesRebuilt() override;

 private:
  std::vector<std::pair<MapUpgradeDefinition*, IGoalChildNode*>> m_upgradeNodes;
  std::vector<std::pair<MapUpgradeOption*, IGoalChildNode*>> m_upgradeVariantNodes;
};

namespace GameEvents {

// On the shell's bus: a day of the story is over.
struct GameDayCompleted : IEvent {
  int32_t gameDay;
};

}  // namespace GameEvents
}  // namespace mirrowen
