#include "board/hud/CoreDeeplinkTaskItem.h"

#include <cmath>

#include "board/GameEvents.h"
#include "board/hud/MergerUIGoalsController.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "meta/story/StoryTaskPopup.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(CoreDeeplinkTaskItem, AbstractCoreDeeplinkItem, ())

// Null also once the meta game is gone, which the item may outlive.
static CurrencyStat* coins() {
  auto* currencies = Injection::Get<CurrencyManager>();
  return currencies ? currencies->GetCurrency(CurrencyId::Coins) : nullptr;
}

static const StoryProgressionPath* story() {
  const auto& progression = Injection::Need<ProgressionManager>();
  return progression.storyProgressionPath() ? &progression.storyProgressionPath()->path() : nullptr;
}

bool CoreDeeplinkTaskItem::IsTaskReady() {
  const StoryProgressionPath* path = story();
  const AbstractStoryProgressionNode* node = path && !path->IsEndOfContent() ? path->currentNode() : nullptr;
  return node && !node->isBlocked() && coins() &&
         std::nearbyint(coins()->GetValue()) >= float(node->coinCost());
}

void CoreDeeplinkTaskItem::ActivateListeners() {
  DeactivateListeners();
  if (CurrencyStat* stat = coins()) {
    stat->changeCallback.add(*this, [this](StatValue&, float, float) { CheckVisibility(); });
  }
}

void CoreDeeplinkTaskItem::DeactivateListeners() {
  if (CurrencyStat* stat = coins()) stat->changeCallback.remove(*this);
}

void CoreDeeplinkTaskItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayTaskReadySound();
  // Who looks at customers further on sees it come.
  if (auto* row = object().findAbove<MergerUIGoalsController>()) row->ScrollToTarget(this, 0, 0.3f);
}

void CoreDeeplinkTaskItem::OnDeeplinkButtonClicked() {
  // A day's intro costs nothing and asks nothing.
  if (story() && dynamic_cast<const GoalIntroProgressionNode*>(story()->currentNode())) {
    if (!Injection::Need<ProgressionManager>().RequireStoryAssets()) return;
    tellMeta(StartStoryProgressionNodeEvent{});
    Close();
  } else {
    StoryTaskPopup::ShowPopup();
  }
}

}  // namespace mirrowen
