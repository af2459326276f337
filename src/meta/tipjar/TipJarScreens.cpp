/*
 * Shows the state of the tip jar in its popup, on the town's screen and beside the board. Nothing
 * about the jar is kept here: each component asks TipJarManager when it refreshes, and is prompted
 * by changes of the points, by the manager's events or by being enabled. Buttons lead back to the
 * manager, which opens the buy popup. The manager and the template parts are mostly optional, so a
 * missing one leaves its piece out. What the display writes back is the milestone that the player
 * has seen.
 */
#include "meta/tipjar/TipJarScreens.h"

#include <cmath>

#include "content/data/shops/TipJarDefinition.h"
#include "economy/CurrencyManager.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/tipjar/TipJarManager.h"
#include "ui/framework/PopupBase.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(TipJarDisplay,
               Component,
               (m_amount,
                m_fill,
                m_timer,
                m_lockedText,
                m_offer,
                m_beside,
                m_empty,
                m_some,
                m_most,
                m_full,
                m_someThreshold,
                m_mostThreshold,
                m_fullThreshold),
               (OnInfoButton))
COMPONENT_TYPE(TipJarMilestone, Component, (m_goal, m_reached))
COMPONENT_TYPE(TipJarProgressBar, Component, (m_count, m_milestone, m_finalMilestone))
COMPONENT_TYPE(TipJarEntrypoint, AbstractEntrypointItem, (m_display), (OnEntryPointButton))
COMPONENT_TYPE(TipJarDeeplink, AbstractCoreDeeplinkItem, ())
COMPONENT_TYPE(TipJarFeedbackCell, AbstractGameplayFeedbackCell, (m_jar, m_text))

static TipJarManager* tipJar() { return Injection::Get<TipJarManager>(); }

static CurrencyStat* tipPoints() {
  return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::TipJarPoints);
}

// Draws once at once, as the callback only comes with the next change of the points.
void TipJarDisplay::onEnabled() {
  RefreshVisuals();
  if (CurrencyStat* stat = tipPoints())
    stat->changeCallback.add(*this, [this](StatValue&, float, float) { RefreshVisuals(); });
  // In its popup: what was reached is told once the player sees it.
  if (auto* popup = object().find<PopupBase>()) {
    // Only a display inside a popup records milestones; one placed elsewhere just draws. At fill
    // 0.8 with unseen levels 0.5 and 0.75, it records 0.75 when the popup is shown.
    popup->onShown.add(*this, [](IUiShowHide&) {
      const auto reached = tipJar() ? tipJar()->GetReachedMilestone() : std::nullopt;
      if (reached) tipJar()->RecordMilestoneSeen(*reached);
    });
  }
}

void TipJarDisplay::onDisabled() {
  stopListening();
  if (m_timer) m_timer->Cleanup();
}

// Also called by TipJarEntrypoint, so it has to stand being run at any time. Without a jar or a
// definition, what was drawn before stays.
void TipJarDisplay::RefreshVisuals() {
  const TipJarManager* jar = tipJar();
  if (!jar || !TipJarManager::definition()) return;
  if (m_amount) m_amount->m_text = std::to_string(jar->GetCurrentTipJarRewardAmount());
  // The fill can exceed 1, the bar is held at 1.
  if (m_fill) m_fill->m_value = std::min(jar->GetFillPercentage(), 1.f);
  showFill(jar->GetFillPercentage());
  if (m_timer) {
    // The sleep date follows from when the jar became full, so it has a meaning for the countdown
    // only in that state.
    const bool waits = jar->status() == TipJarStatus::Full;
    m_timer->object().setActive(waits);
    if (waits) m_timer->Initialise(jar->hibernationStartTime());
  }
  setActive(m_offer, jar->CanBuyTipJar());
  setActive(m_beside, !jar->CanBuyTipJar());
  // Everything below needs the label, so steps for other parts belong above this return.
  if (!m_lockedText) return;
  const int32_t needed = TipJarManager::definition()->m_minGemsToBuy;
  m_lockedText->object().setActive(!jar->CanBuyTipJar());
  m_lockedText->m_text =
      Loc::TranslateWithReplacement("ui-popup-tipjar-description-locked", "minGems", std::to_string(needed));
}

void TipJarDisplay::showFill(float fill) {
  const Weak<SceneObject>& look = fill >= m_fullThreshold   ? m_full
                                  : fill >= m_mostThreshold ? m_most
                                  : fill >= m_someThreshold ? m_some
                                                            : m_empty;
  for (const Weak<SceneObject>& each : {m_empty, m_some, m_most, m_full}) {
    if (each) each->setActive(each == look);
  }
}

void TipJarDisplay::OnInfoButton() {
  if (TipJarManager* jar = tipJar()) jar->ShowTipJarBuyPopup();
}

// Built when enabled and not updated afterwards. The old marks go first, or a second enabling
// would put new ones on top of them.
void TipJarProgressBar::onEnabled() {
  const TipJarManager* jar = tipJar();
  const TipJarDefinition* definition = TipJarManager::definition();
  for (const auto& mark : object().findAllBelow<TipJarMilestone>()) mark->object().destroy();
  if (!jar || !definition) return;
  const int32_t most = jar->GetMaxGems();
  if (m_count)
    m_count->m_text = std::to_string(jar->GetCurrentTipJarRewardAmount()) + "/" + std::to_string(most);
  for (const Ref<TipJarMilestones>& milestone : definition->m_tipJarMilestones) {
    const float place = milestone->m_percentage;
    const bool isReached = place <= jar->GetFillPercentage(), isLast = place >= 1;
    // A reached mark is left out unless content wants it kept. The mark at 1 or beyond appears
    // only when the jar can be bought. At fill 0.8, a mark at 0.5 without m_showWhenReached is
    // dropped and one at 0.9 is drawn.
    if ((isReached && !milestone->m_showWhenReached) || (isLast && !jar->CanBuyTipJar())) continue;
    TipJarMilestone& mark = *(isLast ? m_finalMilestone : m_milestone).instantiate(object());
    // Rounded up, so that the number shown is enough to reach the mark: half of 75 is 37.5 and
    // reads 38.
    mark.m_goal->m_text = std::to_string(int32_t(std::ceil(place * float(most))));
    mark.m_reached->setActive(isReached);
    RectTransform& rect = needRect(mark.object());
    // Both anchors at the same fraction tie the mark to that point of its parent's width: 0.5 is
    // the middle.
    rect.m_anchorMin.x = rect.m_anchorMax.x = place;
  }
}

// Without a timer there is no deadline, which max() stands for. The entrypoint below falls back to
// the same value.
TimeSpan TipJarDisplay::GetTimeLeft() const { return m_timer ? m_timer->GetTimeLeft() : TimeSpan::max(); }

TimeSpan TipJarEntrypoint::GetTimeLeft() const {
  return m_display ? m_display->GetTimeLeft() : TimeSpan::max();
}

void TipJarEntrypoint::UpdateViewState() {
  if (m_display) m_display->RefreshVisuals();
}

void TipJarEntrypoint::OnEntryPointButton() {
  if (TipJarManager* jar = tipJar()) jar->ShowTipJarBuyPopup();
}

// The pointers lead into the manager itself, so they must not be kept beyond its life. Without a
// manager the list is empty and nothing is listened to.
static std::vector<Event<>*> changesOf(TipJarManager* jar) {
  if (!jar) return {};
  return {&jar->onCollectGemsFull,
          &jar->onTipJarStart,
          &jar->onBuyTipJarStarted,
          &jar->onBuyTipJarComplete,
          &jar->onTipJarHibernate};
}

void TipJarDeeplink::ActivateListeners() {
  // Drops earlier listeners first, so that activating twice doesn't make each event count twice.
  DeactivateListeners();
  for (Event<>* change : changesOf(tipJar())) change->add(m_changes, [this] { CheckVisibility(); });
}

bool TipJarDeeplink::ShouldBeShown() const { return tipJar() && tipJar()->status() == TipJarStatus::Full; }

void TipJarDeeplink::OnDeeplinkButtonClicked() {
  if (TipJarManager* jar = tipJar()) jar->ShowTipJarBuyPopup();
}

// Show time, picture and listener are in place before the base class goes on with its own part.
void TipJarFeedbackCell::Initialise(IFeedbackCellNotifier& owner) {
  if (const TipJarDefinition* definition = TipJarManager::definition()) {
    m_showTime = definition->m_feedbackShowTime;
    if (m_jar) m_jar->Show(assetGuid(definition->m_tipJarCoreNotificationAsset));
  }
  if (CurrencyStat* stat = tipPoints())
    stat->changeCallback.add(*this, [this](StatValue&, float, float) { Progress(); });
  AbstractGameplayFeedbackCell::Initialise(owner);
}

// The trigger is set on every call while the jar is Full, not just on the first.
void TipJarFeedbackCell::UpdateVisuals() {
  if (m_text && tipJar()) m_text->m_text = std::to_string(tipJar()->GetCurrentTipJarRewardAmount());
  auto* const animator = object().find<Animator>();
  if (animator && tipJar() && tipJar()->status() == TipJarStatus::Full) animator->setTrigger("Complete");
}

}  // namespace mirrowen
