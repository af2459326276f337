/*
 * Fills a bar, its text, the goal's number, the prizes and the list of what counts from one goal
 * of a live event. Refresh reads all of it anew on each call and keeps nothing between calls.
 */
#include "meta/hud/LiveOpSingleGoalProgressBarBase.h"

#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "liveops/ILiveOpGoal.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/story/EndOfContentManager.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpSingleGoalProgressBarBase,
               LiveOpView,
               (m_barFill, m_progressText1, m_reached, m_goalIndex, m_targetDisplay, m_goalTiers))

void LiveOpSingleGoalProgressBarBase::Refresh() {
  const auto* goals = feature<IRewardBehaviourLiveOpFeature>();
  const ILiveOpGoal* goal = goals ? goals->GetActiveGoal() : nullptr;
  // Who has all of them sees the last one, reached.
  if (!goal && goals && !goals->GoalProviders().empty()) goal = goals->GoalProviders().front()->ActiveGoal();
  // Without a goal the widgets keep what they showed before.
  if (!goal) return;
  if (m_barFill) m_barFill->m_value = goal->shownProgress();
  if (m_progressText1) {
    m_progressText1->m_text = goals->GetActiveGoalProgressString();
    m_progressText1->object().setActive(!goal->IsCompleted());
  }
  setActive(m_reached, goal->IsCompleted());
  // The index counts from zero and the player from one: index 0 shows as "1".
  if (m_goalIndex) m_goalIndex->m_text = std::to_string(goal->goalIndex() + 1);
  const Ref<RewardDefinition> reward = goal->reward();
  // A goal without a reward gives an empty list, which switches off all the places below.
  const Rewards prizes = reward ? reward->m_rewardItems : Rewards();
  for (size_t i = 0; i < m_goalTiers.size(); ++i) {
    SceneObject& place = m_goalTiers[i]->object();
    // With three places and two prizes the first two are filled and the third is switched off, so
    // nothing of an earlier goal stays visible there.
    place.setActive(i < prizes.size());
    if (i < prizes.size()) m_goalTiers[i]->SetReward(*prizes[i], true);
    // A tap on a prize that waits leads to where it is taken.
    if (auto* way = place.find<Button>())
      way->m_interactable = goal->IsCompleted() && !goal->HasRewardBeenCollected();
  }
  if (!m_targetDisplay) return;
  std::vector<CurrencyId> wanted;
  for (const Ref<AbstractLiveOpTargetDefinition>& target : goal->GetTargetDefinitions()) {
    // Only targets that count a currency are shown; the cast gives null for the others, and they
    // are skipped.
    const auto* currency = dynamic_cast<const CurrencyTargetDefinition*>(target.get());
    // Nobody knows of stars before the end of the story.
    const bool isStar = currency && currency->m_currencyId == CurrencyId::Stars;
    if (currency && (!isStar || EndOfContentManager::IsAtEndOfContent()))
      wanted.push_back(currency->m_currencyId);
  }
  m_targetDisplay->Clear();
  m_targetDisplay->SetReward(wanted);
}

}  // namespace mirrowen
