/*
 * Fills a progress bar with its count, and sets up the prizes along such a bar. Both components
 * write straight into the parts linked to them and skip a part that is not linked.
 */
#include "meta/hud/ProgressBarReward.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

COMPONENT_TYPE(CountedProgressBar, Component, (m_progressBarFill, m_progressBarText))
COMPONENT_TYPE(ProgressBarReward, Component, (m_label, m_animator, m_tier1, m_tier2, m_tier3), (OnClicked))

void CountedProgressBar::SetProgress(float target, float progress, const std::string* customText) {
  // Capped before both uses: 12 of 10 fills the bar and reads "10/10". A negative progress leaves
  // the bar empty but keeps its sign in the text.
  progress = std::min(progress, target);
  if (m_progressBarFill) m_progressBarFill->m_value = target > 0 ? std::max(progress / target, 0.f) : 1;
  if (!m_progressBarText) return;
  m_progressBarText->m_text =
      customText ? *customText : std::to_string(int32_t(progress)) + "/" + std::to_string(int32_t(target));
}

void ProgressBarReward::Initialize(CollectionGoalImportance tier,
                                   bool reached,
                                   float goal,
                                   const std::string& customLabel) {
  const std::array tiers{&m_tier1, &m_tier2, &m_tier3};
  // The tier's number is the index, so one object at most stays on; a tier beyond the three turns
  // them all off.
  for (size_t i = 0; i < tiers.size(); ++i) {
    if (*tiers[i]) (*tiers[i])->setActive(i == size_t(tier));
  }
  UpdateTick(reached);
  // Until this has run, goalScore() gives -1.
  m_goalScore = goal;
  if (m_label) m_label->m_text = customLabel.empty() ? MoravelStringUtil::Digits(goal) : customLabel;
}

void ProgressBarReward::UpdateTick(bool reached) {
  if (m_animator) m_animator->setBool("Collected", reached);
}

void ProgressBarReward::OnClicked() {
  if (m_animator) m_animator->setTrigger("ShowGoal");
}

}  // namespace mirrowen
