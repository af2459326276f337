#include "meta/hud/LiveOpSingleGoalProgressBarBase.h"

#include <algorithm>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpGoal.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpSingleGoalProgressBarBase, Component, (m_barFill, m_progressText1, m_targetDisplay))

void LiveOpSingleGoalProgressBarBase::Initialise(const ILiveOpPhase& phase) {
  const ILiveOpEvent& event = phase.liveOpEvent();
  m_rewardBehaviourLiveOpFeature = event.TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>();
  if (!m_rewardBehaviourLiveOpFeature) {
    Log::Error(event.eventDefinition().id() + " has no Reward Behaviour Feature Component");
  }
  Refresh();
}

void LiveOpSingleGoalProgressBarBase::Refresh() {
  const ILiveOpGoal* goal =
      m_rewardBehaviourLiveOpFeature ? m_rewardBehaviourLiveOpFeature->GetActiveGoal() : nullptr;
  if (!goal) return;
  if (m_barFill) m_barFill->m_value = std::clamp(goal->GetProgress(), 0.f, 1.f);
  if (m_progressText1)
    m_progressText1->m_text = m_rewardBehaviourLiveOpFeature->GetActiveGoalProgressString();
  if (!m_targetDisplay) return;
  m_targetDisplay->Clear();
  for (const Ref<AbstractLiveOpTargetDefinition>& target : goal->GetTargetDefinitions()) {
    const auto* currency = dynamic_cast<const CurrencyTargetDefinition*>(target.get());
    if (currency) return m_targetDisplay->SetReward(currency->m_currencyId);
  }
}

}  // namespace mirrowen
