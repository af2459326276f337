/*
 * Shows the savings for the current story node and, on a tap, either starts that node or opens the
 * task popup. Node and readiness are worked out anew at each call. What is remembered is whether
 * the task was ready at the last look, so that becoming ready sounds and scrolls the row once, not
 * at every change of coins.
 */
#include "board/hud/CoreDeeplinkTaskItem.h"

#include "board/hud/MergerUIGoalsController.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Glow.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "meta/story/StoryTaskPopup.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(CoreDeeplinkTaskItem, AbstractCoreDeeplinkItem, (m_savings, m_glow, m_ready))

// Null at the end of the story, and while it has to wait.
static const AbstractStoryProgressionNode* nextTask() {
  const auto* story = Injection::Need<ProgressionManager>().storyProgressionPath();
  const AbstractStoryProgressionNode* node =
      story && !story->path().IsEndOfContent() ? story->path().currentNode() : nullptr;
  // A blocked node counts as no task, which hides the shortcut as well as making it unready.
  return node && !node->isBlocked() ? node : nullptr;
}

bool CoreDeeplinkTaskItem::IsTaskReady() {
  const AbstractStoryProgressionNode* task = nextTask();
  return task && CurrencyManager::Coins() && task->isAffordable();
}

void CoreDeeplinkTaskItem::ActivateListeners() {
  DeactivateListeners();
  if (CurrencyStat* stat = CurrencyManager::Coins()) {
    stat->changeCallback.add(m_changes, [this](StatValue&, float, float) {
      CheckVisibility();
      showSavings();
    });
  }
}

bool CoreDeeplinkTaskItem::ShouldBeShown() const { return nextTask(); }

void CoreDeeplinkTaskItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  // Forgotten at each showing, so a task that is ready by then sounds and scrolls into view again.
  m_wasReady = false;
  showSavings();
}

void CoreDeeplinkTaskItem::showSavings() {
  const AbstractStoryProgressionNode* task = nextTask();
  if (!task) return;
  // From false to true goes on to the sound below; from true to true stops before it. Falling back
  // to false arms it for the next time.
  const bool isReady = IsTaskReady(), wasReady = std::exchange(m_wasReady, isReady);
  if (m_savings) {
    m_savings->m_text = task->savings();
    m_savings->object().parent()->setActive(!m_savings->m_text.empty());
  }
  if (m_glow) m_glow->m_on = isReady;
  setActive(m_ready, isReady);
  if (!isReady || wasReady) return;
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayTaskReadySound();
  // Who looks at customers further on sees it shine.
  if (auto* row = object().findAbove<MergerUIGoalsController>()) row->ScrollToTarget(this, 0, 0.3f);
}

void CoreDeeplinkTaskItem::OnDeeplinkButtonClicked() {
  if (!IsTaskReady()) {
    StoryTaskPopup::ShowPopup();
  } else if (Injection::Need<ProgressionManager>().RequireStoryAssets()) {
    // Sent only when RequireStoryAssets() returns true; otherwise this tap starts nothing.
    tellMeta(StartStoryProgressionNodeEvent{});
  }
}

}  // namespace mirrowen
