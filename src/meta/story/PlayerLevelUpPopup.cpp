/*
 * Raises the player's level as one step of a queue and fills the popup that celebrates it. The
 * queue item asks for the popup, and raises the level only when the popup is being set up, so that
 * the rewards on their way can be handed to it. Without a popup controller, or when loading fails,
 * the level is raised all the same and the step ends without a popup. Each way has to reach End,
 * or the queue would stay on this step.
 */
#include "meta/story/PlayerLevelUpPopup.h"

#include "content/CMSService.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/IRewardPresenter.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ProgressionManager.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(PlayerLevelUpPopup, GodRayRewardPopup, (m_levelUpLabels, m_title))

void PlayerLevelUpPopup::SetupLevelUp(const ExperienceProgressionNode& level,
                                      Ref<MergerRewardUISequenceQueue> rewardSequence) {
  for (const Weak<Label>& label : m_levelUpLabels) {
    if (label) label->m_text = std::to_string(level.playerLevel());
  }
  if (m_title) m_title->m_text = Loc::TranslateLevelText("ui-level", level.playerLevel());
  Setup(level.rewardItems(), std::move(rewardSequence));
}

PlayerLevelUpQueueItem::PlayerLevelUpQueueItem(ExperienceProgressionNode& current,
                                               ExperienceProgressionNode& next)
    : m_currentNode(&current), m_nextNode(&next) {}

PlayerLevelUpQueueItem::~PlayerLevelUpQueueItem() = default;

Ref<MergerRewardUISequenceQueue> PlayerLevelUpQueueItem::levelUp() {
  // Set before anything is spent or granted; both popup callbacks test it, so the level is paid
  // for and rewarded once.
  m_isDone = true;
  ExperienceProgressionPath& path = Injection::Need<ProgressionManager>().playerLevel()->path();
  // Spends what the current level asks, not all that the player has: with 25 against a level of
  // 20, 20 is spent and the rest counts towards the next.
  Injection::Need<CurrencyManager>().SpendCurrency(
      CurrencyId::Experience, float(m_currentNode->experience()), true, "LevelUp");
  path.ProcessStep(ProgressionStep::Completed, *m_currentNode);
  // Before its rewards, which may be experience: nobody else must grant them then.
  path.ProcessStep(ProgressionStep::Started, *m_nextNode);

  // Stays null when the new level brings no rewards, and the popup is then set up without a
  // sequence.
  Ref<MergerRewardUISequenceQueue> sequence;
  const Rewards rewards = m_nextNode->rewardItems();
  if (!rewards.empty()) {
    const ApplyRewardData grant(rewards,
                                RewardContext::Progression(),
                                RewardReasonProgression::LevelUp(),
                                std::to_string(m_nextNode->playerLevel()));
    sequence =
        Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::UI).flight;
  }
  return sequence;
}

void PlayerLevelUpQueueItem::Execute() {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups) {
    levelUp();
    return End();
  }
  const Guid source = assetGuid(CMS::settings()->m_metaModule->m_playerLevelUpPopup);
  // The captured Ref keeps this item alive for as long as the setup callback is held, since the
  // popup may be loaded after the call returns.
  const Ref<PopupInstance> popup =
      popups->ShowPopup<PlayerLevelUpPopup>(source, [this, kept = Ref(this)](PlayerLevelUpPopup& popup) {
        if (m_isDone) return;
        // The level is raised while the arguments are evaluated, so spending and granting are over
        // before the labels are filled in.
        popup.SetupLevelUp(*m_nextNode, levelUp());
        popup.onHidden.add(*this, [this](IUiShowHide&) { End(); });
      });
  // A popup that can't be loaded must not keep the player from the level.
  popup->onComplete.add(*this, [this](AbstractQueueItem& loaded) {
    // Any result but Fail is left alone here, because the step then ends when the popup is hidden.
    if (loaded.result() != ExecutionQueueResult::Fail || m_isDone) return;
    levelUp();
    End();
  });
}

}  // namespace mirrowen
