/*
 * Offers a gift and the choice to go back in the story or stay. The task decides in Initialise()
 * whether the popup is due and queues its template, which must be loaded before Enter() can put it
 * on the screen. Both buttons go through resolve(), which gives the gift and sets a saved flag;
 * that flag keeps the popup away from then on.
 */
#include "meta/popups/ProgressionIssuePopup.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "shell/IMetaReloader.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

SCREEN_TYPE(ProgressionIssuePopup,
            DefaultSoundsPopupBase,
            (m_rewardsPanel),
            (ResolveRestartDay36, ResolveStayPut))

static PlayerBehaviourModel& behaviour() { return Injection::Need<PlayerModel>().behaviour; }

static void setResolved() {
  behaviour().properties().m_progression36IssueResolved = true;
  behaviour().RegisterChange();
}

void ProgressionIssuePopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  m_rewardsPanel->SetRewards(CMS::settings()->m_uiSettings->m_progressionIssuePopupRewardItems);
}

bool ProgressionIssuePopup::resolve() {
  // Guards the gift: pressing one button twice, or both in turn, still gives it once.
  if (behaviour().properties().m_progression36IssueResolved) return false;
  // Has to be alive while the reward is applied.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData(CMS::settings()->m_uiSettings->m_progressionIssuePopupRewardItems));
  setResolved();
  return true;
}

void ProgressionIssuePopup::ResolveRestartDay36() {
  const bool isFirstChoice = resolve();
  Close();
  // Only the first choice may move the story, so a late press after choosing to stay changes
  // nothing.
  if (!isFirstChoice) return;
  Injection::Need<ProgressionManager>().ForceProgressionToAddress("36.Intro");
  // The story is moved first, so that the reload finds the new place.
  Injection::Need<IMetaReloader>().TryReload();
}

void ProgressionIssuePopup::ResolveStayPut() {
  resolve();
  Close();
}

// Null where there is no more to play.
static const AbstractStoryProgressionNode* playersPlace(const StoryProgressionPath& story) {
  const AbstractStoryProgressionNode* current = story.currentNode();
  if (const auto* gate = dynamic_cast<const StoryGateProgressionNode*>(current)) {
    // A gate is judged by the node it stands for, but only once the content reaches that far: at
    // 35 the answer is null, at 36 it is the proxy.
    return EndOfContentManager::StoryContentGate() < 36 ? nullptr : gate->proxyNode();
  }
  return dynamic_cast<const StoryEndProgressionNode*>(current) ? nullptr : current;
}

void ProgressionIssueTask::Initialise() {
  if (behaviour().properties().m_progression36IssueResolved) return;
  const StoryProgressionPath& story = Injection::Need<ProgressionManager>().storyProgressionPath()->path();
  const AbstractStoryProgressionNode* place = playersPlace(story);
  // In a shorter story this is its end, which nobody has passed.
  const auto* issue = story.GetNodeFromAddress(StoryProgressionNodeAddress("36.10"));
  if (!place || !issue) return;
  // Whoever stands earlier is settled for good: index 4 against 9 sets the flag, and passing the
  // place later brings no popup. The same index or a higher one does. With no place to compare,
  // the return above leaves the flag unset, and the next start asks again.
  if (place->pathIndex < issue->pathIndex) return setResolved();
  m_popupLoadItem =
      make<LoadAddressableQueueItem>(assetGuid(CMS::settings()->m_uiSettings->m_progressionIssuePopup));
  m_loadQueue->Add(m_popupLoadItem);
}

void ProgressionIssueTask::Enter() {
  const auto* look = m_popupLoadItem ? m_popupLoadItem->Asset<Template>() : nullptr;
  // Without a loaded template nothing is shown, and the flag stays unset for another try.
  if (!look) return;
  auto& screen = Injection::Need<OstrelUIController>();
  SceneObject& object = look->instantiate(screen.object());
  m_popupInstance = &object;
  auto& popup = *object.find<ProgressionIssuePopup>();
  popup.m_destroyOnClose = true;
  screen.AddPopup(popup, DefaultLayers::SystemPopups);
}

void ProgressionIssueTask::Dispose() {
  // The reference is weak, so a popup that was destroyed on closing is not destroyed again.
  if (m_popupInstance) m_popupInstance->destroy();
}

}  // namespace mirrowen
