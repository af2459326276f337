/*
 * Shows the day of the current story node as a row of cells, with the details of one selected task
 * below the same popup's control. DoShow finds the current node, builds the row and then selects
 * that node; a tap on a cell runs the same showTask for another one. The buttons act on the
 * current node, whichever cell is selected. They don't change the story themselves but send events
 * on the meta game's bus and close the popup.
 */
#include "meta/story/StoryTaskPopup.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/story/StoryProgression.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Log.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(TaskTimelineCell, Component, (m_icon, m_picture, m_field, m_doneMark, m_selectedMark, m_button))
SCREEN_TYPE(TaskTimelineCellStart, Component, (m_dayText))
SCREEN_TYPE(StoryTaskPopup,
            DefaultSoundsPopupBase,
            (m_dayLabel,
             m_taskLabel,
             m_barProgressLabel,
             m_taskCostLabel,
             m_stateLabel,
             m_taskCost,
             m_taskIcon,
             m_bar,
             m_rewards,
             m_timelineHolder,
             m_startCell,
             m_taskTemplate,
             m_taskWithDecorationTemplate,
             m_miniMilestoneTemplate,
             m_endTemplate,
             m_goButton,
             m_playButton,
             m_pendingRewardsBreadcrumb),
            (OnGoButton, OnPlayButton))

static void showIcon(const Weak<AssetImage>& image, const IGoalChildNode& node) {
  // Without an icon the image keeps what it showed before.
  if (image && node.icon()) image->Show(assetGuid(Ref(node.icon())));
}

// This is the plain value of the stat. Unlike the node's isAffordable(), it takes no offset into
// account.
static float coins() {
  const CurrencyStat* stat = CurrencyManager::Coins();
  return stat ? stat->GetValue() : 0;
}

void TaskTimelineCell::Setup(IGoalChildNode& node, TaskTimelineCellState state) {
  m_node = &node;
  showIcon(m_icon, node);
  const bool isLocked = state == TaskTimelineCellState::Locked;
  if (m_picture) m_picture->m_grey = isLocked;
  if (m_field) {
    // CurrentInProgress has no test of its own and gets the last style.
    m_field->m_style = state == TaskTimelineCellState::Claimed                  ? "tileGreen"
                       : state == TaskTimelineCellState::CurrentReadyToComplete ? "tile"
                       : isLocked                                               ? "icon"
                                                                                : "tileTeal";
  }
  setActive(m_doneMark, state == TaskTimelineCellState::Claimed);
}

void TaskTimelineCell::SetSelected(bool isSelected) { setActive(m_selectedMark, isSelected); }

Ref<PopupInstance> StoryTaskPopup::ShowPopup() {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const SettingsDatabase* settings = CMS::settings();
  // The settings name the popup's asset, so without them there is nothing to open.
  if (!settings) return nullptr;
  return popups.ShowPopup<StoryTaskPopup>(assetGuid(settings->m_metaModule->m_storyTaskPopup));
}

void StoryTaskPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto* node = Injection::Need<ProgressionManager>().currentStoryNode();
  // The cast fails for null as well as for a day, the gate or the end, which have no row to show.
  // Then the popup logs an error and fills in nothing. The const has to go because cells keep a
  // mutable node.
  m_currentTaskNode = dynamic_cast<IGoalChildNode*>(const_cast<ProgressionNode*>(node));
  if (!m_currentTaskNode)
    return Log::Error("Current node is not child of goal node! " + (node ? node->ToString() : "none"));

  // The row must exist before showTask, which marks the selected cell in it.
  showTimeline();
  showTask(*m_currentTaskNode);
  const IBoardManager* board = Injection::Need<MultipleBoardsManager>().defaultBoardManager();
  setActive(m_pendingRewardsBreadcrumb, board && board->itemQueue() && board->itemQueue()->GetNextItem());
}

const TemplateOf<TaskTimelineCell>& StoryTaskPopup::templateFor(const IGoalChildNode& node) const {
  // The order decides where several fit: a task with both a mini milestone and an upgrade gets the
  // milestone cell.
  if (dynamic_cast<const GoalOutroProgressionNode*>(&node)) return m_endTemplate;
  const auto* task = dynamic_cast<const DayTaskDataDefinition*>(node.definition.get());
  if (task && task->m_hasMiniMilestone) return m_miniMilestoneTemplate;
  return node.upgrade() ? m_taskWithDecorationTemplate : m_taskTemplate;
}

// The beginning of a day has no place in the row: it is over when the tasks are there.
void StoryTaskPopup::showTimeline() {
  // The row is built anew on each showing, so the old cells have to go first or they would stand
  // beside the new ones. The references are weak, as a cell may already be gone.
  for (const Weak<TaskTimelineCell>& cell : m_cells) {
    if (cell) cell->object().destroy();
  }
  m_cells.clear();
  if (m_start) m_start->object().destroy();
  if (!m_timelineHolder) return;
  m_start = m_startCell.instantiate(*m_timelineHolder);
  m_start->m_dayText->m_text = m_currentTaskNode->parent()->saveId();
  for (ProgressionNode* child : m_currentTaskNode->parent()->children) {
    auto& node = static_cast<IGoalChildNode&>(*child);
    if (dynamic_cast<GoalIntroProgressionNode*>(child)) continue;
    TaskTimelineCell& cell = *templateFor(node).instantiate(*m_timelineHolder);
    // The first match wins, so a completed task stays Claimed whatever the coins are. For a
    // visible task that costs 40, 25 coins give CurrentInProgress and 40 give
    // CurrentReadyToComplete.
    cell.Setup(node,
               node.isCompleted()                                 ? TaskTimelineCellState::Claimed
               : !node.HasCompletedStep(ProgressionStep::Visible) ? TaskTimelineCellState::Locked
               : coins() < float(node.coinCost())                 ? TaskTimelineCellState::CurrentInProgress
                                                  : TaskTimelineCellState::CurrentReadyToComplete);
    if (cell.m_button) {
      // The node is held weakly, because it may be gone by the time of the tap; then nothing
      // happens.
      cell.m_button->clicked.add(*this, [this, shown = Weak<IGoalChildNode>(&node)] {
        if (shown) showTask(*shown);
      });
    }
    m_cells.emplace_back(&cell);
  }
}

void StoryTaskPopup::showTask(IGoalChildNode& node) {
  // Any cell of the row can lead here, so the bar and the buttons depend on whether this is the
  // task that is next.
  const bool isCurrent = m_currentTaskNode == &node;
  const bool isAffordable = coins() >= float(node.coinCost());
  for (const Weak<TaskTimelineCell>& cell : m_cells) {
    if (cell) cell->SetSelected(cell->node() == &node);
  }
  showIcon(m_taskIcon, node);
  if (m_dayLabel)
    m_dayLabel->m_text = Loc::TranslateWithReplacement("ui-day-number", "0", node.parent()->saveId());
  if (m_taskLabel) m_taskLabel->m_text = node.title();
  if (m_rewards) m_rewards->SetRewards(node.rewardItems());

  const std::string cost = std::to_string(node.coinCost());
  if (m_taskCostLabel) m_taskCostLabel->m_text = cost;
  setActive(m_taskCost, node.coinCost() > 0);
  if (m_barProgressLabel) {
    // Coins are cut to whole numbers and to the price: 55 coins for a price of 40 read "40/40".
    m_barProgressLabel->m_text = std::to_string(std::min(int32_t(coins()), node.coinCost())) + "/" + cost;
  }
  if (m_bar) {
    // The divisor is at least 1, so a free task doesn't divide by zero. With 10 coins for a price
    // of 40 the bar stands at 0.25.
    m_bar->m_value = std::clamp(coins() / std::max(1.f, float(node.coinCost())), 0.f, 1.f);
    m_bar->object().setActive(isCurrent && node.coinCost() > 0);
  }
  if (m_stateLabel) {
    const bool isEndOfDay = dynamic_cast<const GoalOutroProgressionNode*>(&node);
    // The end of a day keeps its label even when it is next. In the text below, being done comes
    // before being the end of the day.
    m_stateLabel->object().setActive(!isCurrent || isEndOfDay);
    m_stateLabel->m_text = Loc::GetTranslationById(node.isCompleted() ? "ui-story-done"
                                                   : isEndOfDay       ? "ui-story-end-of-day"
                                                                      : "ui-story-later");
  }
  // The next task shows exactly one of the two buttons, other tasks show neither.
  setActive(m_goButton, isCurrent && isAffordable);
  setActive(m_playButton, isCurrent && !isAffordable);
}

void StoryTaskPopup::OnGoButton() {
  // Coins are checked again at the press, since they may have changed after the button was shown.
  // If they don't suffice, the popup stays open.
  if (!m_currentTaskNode || coins() < float(m_currentTaskNode->coinCost())) {
    return Log::Error("Story task popup in wrong state for currency amount");
  }
  // The start is requested once the manager reports the story assets as there; the popup closes in
  // both cases.
  if (Injection::Need<ProgressionManager>().RequireStoryAssets()) tellMeta(StartStoryProgressionNodeEvent{});
  Close();
}

// Coins are not checked here: showTask decides when this button can be seen.
void StoryTaskPopup::OnPlayButton() {
  tellMeta(CoinsNeededEvent{});
  tellMeta(GameEvents::RequestPlayCore("default"));
  Close();
}

}  // namespace mirrowen
