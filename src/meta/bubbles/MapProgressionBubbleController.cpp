/*
 * Shows the current story node in a bubble: a price or a sign for talking, what has been saved,
 * and a highlight when the node can be paid. SetupForState() reads the node anew on placing, on
 * showing and at each change of the coin stat, so nothing about the node is stored here. A tap
 * either starts the node or opens the story popup, depending on its cost.
 */
#include "meta/bubbles/MapProgressionBubbleController.h"

#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "meta/story/StoryTaskPopup.h"

namespace mirrowen {

COMPONENT_TYPE(MapProgressionBubbleController, BubbleController, (m_active, m_starCostLabel, m_price, m_talk))

static const AbstractStoryProgressionNode* currentTask() {
  const StoryProgressionTimeline* story = Injection::Need<ProgressionManager>().storyProgressionPath();
  return story ? story->path().currentNode() : nullptr;
}

void MapProgressionBubbleController::DoPlace() {
  BubbleController::DoPlace();
  SetupForState();
}

void MapProgressionBubbleController::DoShow() {
  BubbleController::DoShow();
  if (CurrencyStat* stat = CurrencyManager::Coins()) {
    stat->changeCallback.add(*this, [this](StatValue&, float, float) { SetupForState(); });
  }
  SetupForState();
}

void MapProgressionBubbleController::SetupForState() {
  const AbstractStoryProgressionNode* node = currentTask();
  // Without a current node or the coin stat, the parts keep the state they had.
  if (!node || !CurrencyManager::Coins()) return;
  const int32_t cost = node->coinCost();
  setActive(m_active, !node->isBlocked() && node->isAffordable());
  setActive(m_price, cost > 0);
  setActive(m_talk, cost <= 0);
  if (m_starCostLabel) m_starCostLabel->m_text = node->savings();
}

void MapProgressionBubbleController::OnButtonClicked() {
  // Who only wants to talk begins at once, if what comes then is on the device.
  if (currentTask() && currentTask()->coinCost() <= 0) {
    if (Injection::Need<ProgressionManager>().RequireStoryAssets())
      tellMeta(StartStoryProgressionNodeEvent());
  } else {
    // Reached with a cost above zero, and also when there is no current task.
    StoryTaskPopup::ShowPopup();
  }
  BubbleController::OnButtonClicked();
}

}  // namespace mirrowen
