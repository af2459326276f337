/*
 * Supplies what a currency counter shows besides its plain number: level and progress, colour,
 * icon and time left. The components read the stat of the counter they belong to and remember what
 * they showed last, so that Execute, which may run often, touches the picture or label only on a
 * change. Level and timer also listen to their managers and call DispatchChange when something
 * other than the stat has changed. A stat that isn't a CurrencyStat counts as no currency.
 */
#include "meta/hud/CurrencyDisplayComponents.h"

#include <algorithm>
#include <cmath>

#include "board/BoardEvents.h"
#include "board/grid/IGridHandler.h"
#include "economy/CurrencyStat.h"
#include "economy/TimersManager.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "foundation/MetaBus.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/story/ProgressionManager.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(CafeRankUpCurrencyDisplayValueComponent, CurrencyDisplayValueComponent, (imageProgressBar))
COMPONENT_TYPE(CurrencyDisplayColorAdjustmentComponent,
               AbstractCurrencyDisplayComponent,
               (m_image, m_settings))
COMPONENT_TYPE(CurrencyDisplayDynamicIconComponent, AbstractCurrencyDisplayComponent, (m_icon))
COMPONENT_TYPE(CurrencyDisplayTimerComponent,
               AbstractCurrencyDisplayComponent,
               (timerLabel, m_field, m_endless, m_number))

static const CurrencyStat* currencyOf(const AbstractCurrencyDisplayComponent& component) {
  // Null when there is no stat or it is of another kind, so callers have to check.
  return dynamic_cast<const CurrencyStat*>(component.statValue());
}

static const ExperienceProgressionNode* currentLevel() {
  const auto& progression = Injection::Need<ProgressionManager>();
  // Null both before there is a player level and when its path has no current node.
  return progression.playerLevel() ? progression.playerLevel()->path().currentNode() : nullptr;
}

void CafeRankUpCurrencyDisplayValueComponent::Activate() {
  CurrencyDisplayValueComponent::Activate();
  // The number shown is the level and not the stat's own value, so a change in progression has to
  // be announced here.
  Injection::Need<ProgressionManager>().onChange.add(
      *this, [this](ProgressionTimeline&, ProgressionNode*) { DispatchChange(); });
}

float CafeRankUpCurrencyDisplayValueComponent::GetValue(const StatValueWithOffset&) const {
  // The stat passed in is ignored. Without a level the counter shows 1.
  const auto* level = currentLevel();
  return level ? float(level->playerLevel()) : 1;
}

float CafeRankUpCurrencyDisplayValueComponent::GetProgressValue() const {
  const auto* level = currentLevel();
  if (level && !level->nextSibling) return 1;  // nothing follows: an empty bar would ask for stars for good
  const float needed = level ? float(level->experience()) : 0;
  // The offset counts as well, so the bar goes by the same sum as value and offset together: 12
  // with an offset of 3 against a needed 20 gives 0.75. More than is needed stays at 1, and a need
  // of 0 gives 0 instead of a division by zero.
  const float owned = statValue()->GetValue() + statValue()->GetOffsetValue();
  return needed > 0 ? std::clamp(owned / needed, 0.f, 1.f) : 0;
}

void CafeRankUpCurrencyDisplayValueComponent::Execute() {
  CurrencyDisplayValueComponent::Execute();
  const float progress = GetProgressValue();
  // The comparison is with what was last drawn, so small steps add up: from 0.50, 0.505 is skipped
  // and 0.512 is drawn. The start at -1 lets the first value through, even 0.
  if (!imageProgressBar || std::abs(progress - m_shownProgress) < 0.01f) return;
  imageProgressBar->m_value = m_shownProgress = progress;
}

void CurrencyDisplayColorAdjustmentComponent::Activate() {
  hearMeta<BoardShownEvent>(*this, [this](const BoardShownEvent&) {
    // Plays only a change that Execute left pending; a board shown without one stays still.
    if (m_animate) TriggerAnimation();
  });
}

void CurrencyDisplayColorAdjustmentComponent::Execute() {
  const CurrencyStat* stat = currencyOf(*this);
  // The last currency starts as Energy, so a counter that begins with energy keeps the colour of
  // its template and plays nothing.
  if (!stat || stat->id == m_lastCurrency) return;
  const auto setting =
      std::ranges::find_if(m_settings, [&](const ColorSetting& s) { return s.currency == stat->id; });
  // A currency without a setting leaves the colour as it was and isn't remembered, so a later
  // return to the last coloured one plays nothing either.
  if (setting == m_settings.end()) return;
  m_lastCurrency = stat->id;
  if (m_image) m_image->m_color = setting->color;
  // Set before the check, because TriggerAnimation clears it. With the grid visible it stays set
  // until the next BoardShownEvent.
  m_animate = true;
  if (!Injection::Need<IGridHandler>().isVisible()) TriggerAnimation();
}

void CurrencyDisplayColorAdjustmentComponent::TriggerAnimation() {
  m_animate = false;
  if (auto* animator = object().find<Animator>()) animator->setTrigger("CurrencySwitch");
}

void CurrencyDisplayDynamicIconComponent::Execute() {
  const CurrencyStat* stat = currencyOf(*this);
  if (!stat || !m_icon || stat->id == m_shownCurrency) return;
  // Remembered before the settings are looked up, so a currency that has none is asked for once
  // and not at each Execute.
  m_shownCurrency = stat->id;
  const auto* look = Injection::Need<RewardSettingsController>().GetRewardSettingsForCurrencyId(stat->id);
  if (look) Injection::Need<AddressableManagedPool>().LinkPlaceholder(assetGuid(look->m_icon), *m_icon);
}

void CurrencyDisplayTimerComponent::Initialize() {
  // Brings the label in line with m_shownTime from the start, since Execute leaves the text alone
  // while the time differs from it by less than a second.
  if (timerLabel) timerLabel->m_text = Loc::FormatTimeSpan(m_shownTime);
}

void CurrencyDisplayTimerComponent::Activate() {
  auto& timers = Injection::Need<TimersManager>();
  // A tick only redraws the time; which timer counts is looked up again when a timer changes its
  // state. The call at the end covers one that was running before this began to listen.
  timers.onTick.add(*this, [this] { Execute(); });
  timers.onTimerStateChange.add(*this, [this](TimerState&) { UpdateCurrentTimer(); });
  UpdateCurrentTimer();
}

void CurrencyDisplayTimerComponent::UpdateCurrentTimer() {
  const CurrencyStat* stat = currencyOf(*this);
  const auto& timers = Injection::Need<TimersManager>();
  TimerState* timer = stat ? timers.GetPriorityTimerForCurrency(stat->id) : nullptr;
  // A timer that stands still is treated as none, which hides the field and the label.
  if (timer && !timer->isRunning) timer = nullptr;
  // The cast gives null for a null timer, so without one this is false and the number is seen.
  const bool isUnlimited = dynamic_cast<EnergyUnlimitedTimerState*>(timer);
  if (m_field) m_field->setActive(timer != nullptr);
  if (m_endless) m_endless->setActive(isUnlimited);
  if (m_number) m_number->setActive(!isUnlimited);
  if (auto* animator = object().find<Animator>()) {
    animator->setBool("Timer", timer != nullptr);
    animator->setBool("UnlimitedLives", isUnlimited);
  }
  // One that ran out while nobody saw it is gone: it looks like none here.
  if (timer == m_currentTimer.get()) return;
  // Stored before the change is announced, so that a listener who asks currentTimer() gets the new
  // one.
  m_currentTimer = timer;
  DispatchChange();
}

void CurrencyDisplayTimerComponent::Execute() {
  if (!timerLabel) return;
  timerLabel->object().setActive(bool(m_currentTimer));
  const TimeSpan left = m_currentTimer ? m_currentTimer->GetRemainingTime() : TimeSpan();
  // Measured against the time last written: after 10 s, 9.4 s is skipped and 9 s is written. The
  // absolute value also lets through a jump upwards, as when a longer timer takes over.
  if (std::abs((left - m_shownTime).totalSeconds()) < 1) return;
  m_shownTime = left;
  timerLabel->m_text = Loc::FormatTimeSpan(left);
}

}  // namespace mirrowen
