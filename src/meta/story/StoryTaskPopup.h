#pragma once

#include <vector>

#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class IGoalChildNode;
class PopupInstance;
class RewardsPanel;

enum class TaskTimelineCellState : int32_t {
  Locked = 0,
  CurrentInProgress = 1,
  CurrentReadyToComplete = 2,
  Claimed = 3
};

// A task in the row of its day: done, next, or still to come. A tap shows the task.
class TaskTimelineCell final : public Component {
 public:
  static const ComponentType Type;

  void Setup(IGoalChildNode& node, TaskTimelineCellState state);
  void SetSelected(bool isSelected);
  IGoalChildNode* node() const { return m_node.get(); }

  Weak<AssetImage> m_icon;
  Weak<Image> m_picture;  // the same
  Weak<Panel> m_field;
  Weak<SceneObject> m_doneMark, m_selectedMark;
  Weak<Button> m_button;

 private:
  Weak<IGoalChildNode> m_node;
};

// The row begins with the day's number.
class TaskTimelineCellStart final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_dayText;
};

// The day that the player is on: its tasks in a row, and of one of them what it is, what it costs and what it
// brings. With enough coins the player does the next one here, without them the way leads to the board.
class StoryTaskPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Null without a screen.
  static Ref<PopupInstance> ShowPopup();

  void OnGoButton();
  void OnPlayButton();

  Weak<Label> m_dayLabel, m_taskLabel, m_barProgressLabel, m_taskCostLabel;
  Weak<Label> m_stateLabel;      // of a task that is not next
  Weak<SceneObject> m_taskCost;  // with its coin
  Weak<AssetImage> m_taskIcon;
  Weak<ProgressBar> m_bar;
  Weak<RewardsPanel> m_rewards;
  Weak<SceneObject> m_timelineHolder;
  TemplateOf<TaskTimelineCellStart> m_startCell;
  TemplateOf<TaskTimelineCell> m_taskTemplate, m_taskWithDecorationTemplate, m_miniMilestoneTemplate,
      m_endTemplate;
  // One of them is there: to do the task, or to earn coins for it.
  Weak<SceneObject> m_goButton, m_playButton;
  Weak<SceneObject> m_pendingRewardsBreadcrumb;

 protected:
  void DoShow() override;

 private:
  void showTimeline();
  const TemplateOf<TaskTimelineCell>& templateFor(const IGoalChildNode& node) const;
  void showTask(IGoalChildNode& node);

  Weak<TaskTimelineCellStart> m_start;
  std::vector<Weak<TaskTimelineCell>> m_cells;
  Weak<IGoalChildNode> m_currentTaskNode;
};

}  // namespace mirrowen
