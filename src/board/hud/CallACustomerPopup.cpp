/*
 * Sells one more customer and plays the bell's flight to the counter. SetupPopup takes the manager
 * and shows the price; a press checks that the board is open and the price affordable, locks the
 * bell on the counter, creates the order, and only then charges. The new order is retained until
 * the flight ends in onBellArrived, which frees both order and bell and asks the bar to update.
 * The popup already begins to close while the bell flies, so DoCompleteClose ends what is left of
 * the flight.
 */
#include "board/hud/CallACustomerPopup.h"

#include <algorithm>

#include "board/hud/CallACustomerDeeplink.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "economy/CurrencyManager.h"
#include "economy/TimersManager.h"
#include "engine/Tween.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "services/Analytics.h"

namespace mirrowen {

COMPONENT_TYPE(CallACustomerPopup,
               DefaultSoundsPopupBase,
               (m_close, m_costButton, m_animatedBell, m_bellAnimationGraphic),
               (OnButtonPressed))

static bool isFreeByLesson() {
  return Injection::Need<ITutorialManager>().IsFreePurchase(TutorialFreePurchaseId::CallACustomer);
}

// Leaves out null definitions and those without an identifier.
static std::vector<CmsId> lessonsAbout(const CallACustomerManager& bell) {
  std::vector<CmsId> lessons;
  for (const TutorialDefinition* lesson : bell.GetTutorials()) {
    const TutorialIdentifier* taught = lesson ? lesson->m_identifier.value() : nullptr;
    if (taught) lessons.emplace_back(*taught);
  }
  return lessons;
}

// The first time costs nothing, also for who rings before a lesson says so.
bool CallACustomerPopup::isFree() const {
  const auto isNew = [](const CmsId& lesson) {
    return !Injection::Need<ITutorialManager>().IsTutorialCompleted(lesson);
  };
  // One uncompleted lesson is enough. With no lessons at all, only the tutorial's free purchase
  // makes it free.
  return isFreeByLesson() || std::ranges::any_of(lessonsAbout(*m_manager), isNew);
}

MergerUIGoalsController* CallACustomerPopup::goals() {
  const GameplayScreenController* screen = GameplayScreenController::Current();
  return screen ? screen->goalsController() : nullptr;
}

void CallACustomerPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  // Undoes what ringBell set, should the same popup be placed again.
  setPurchased(false);
}

void CallACustomerPopup::setPurchased(bool purchased) {
  if (auto* animator = object().find<Animator>()) animator->setBool("Purchased", purchased);
}

// Has to run before a press can do anything, as m_manager is null until then. The tick listener
// set here is removed in DoCompleteClose.
void CallACustomerPopup::SetupPopup(CallACustomerManager& manager) {
  m_manager = &manager;
  showPrice();
  // A new day may lower it.
  Injection::Need<TimersManager>().onTick.set(*this, [this] {
    // Only a drop is shown. With 10 on the button, a next cost of 5 redraws it, while 15 leaves
    // the 10, which is also what a press charges.
    if (m_manager && m_manager->GetNextCost()->m_amount < m_cachedCost->m_amount) showPrice();
  });
  // The flight moves the bell itself, so its place is noted here and restored in DoCompleteClose.
  if (m_animatedBell) m_bellStartingPosition = m_animatedBell->place.position;
  // The button is hidden only when both hold: the purchase is free by lesson and a lesson is on.
  setActive(m_close, !isFreeByLesson() || !isLessonOn());
}

void CallACustomerPopup::showPrice() {
  // Cached even without a button, because the press and the tick both read it.
  m_cachedCost = m_manager->GetNextCost();
  if (!m_costButton) return;
  if (isFree()) {
    m_costButton->SetFree(CurrencyId::Gems);
  } else {
    m_costButton->SetValue(*m_cachedCost);
  }
}

void CallACustomerPopup::OnButtonPressed() {
  // A press while the popup is still coming or already going is ignored.
  if (!m_manager || state() != UiShowHideState::Shown) return;
  if (!Injection::Need<IBoardManager>().isOpen()) return Close();  // nobody comes any more
  const bool free = isFree();
  float rest = 0;
  auto& currencies = Injection::Need<CurrencyManager>();
  if (!free && !currencies.CanAffordToSpendCurrency(*m_cachedCost, &rest)) {
    // The popup stays open here, and nothing has been locked or ordered yet.
    return NotEnoughGemsPopup::ShowPopup(
        int32_t(rest), m_cachedCost->m_amount, NotEnoughGemsContext::CallACustomer);
  }
  MergerUIGoalsController* bar = goals();
  m_deeplink = bar && bar->deeplinkController()
                   ? bar->deeplinkController()->GetDeepLinkItem<CallACustomerDeeplink>()
                   : nullptr;
  // Has to come before the order is made: the change of active orders makes the bell check its
  // visibility, and without the lock it could vanish before the flight gets there.
  m_deeplink ? m_deeplink->Lock() : Log::Error("Deeplink is null!");
  const AnalyticsEventGroupScope together;
  // Payment follows only when the order was made, so a failure costs nothing and just unlocks the
  // bell.
  if (m_manager->CreateCallACustomerOrder(free)) {
    if (!free)
      currencies.SpendCurrency(
          m_cachedCost->m_currency, float(m_cachedCost->m_amount), true, "call_a_customer");
    auto& tutorials = Injection::Need<ITutorialManager>();
    if (isFreeByLesson()) {
      // Uses up the free purchase. In the other branch, completing the lessons is what stops
      // isFree from granting the next ring.
      tutorials.TakeFreePurchase(TutorialFreePurchaseId::CallACustomer);
    } else {
      // Who has rung the bell by themselves knows it.
      for (const CmsId& lesson : lessonsAbout(*m_manager)) tutorials.SetTutorialCompleted(lesson);
    }
    ringBell();
  } else if (m_deeplink) {
    m_deeplink->Unlock();
  }
  Close();
}

void CallACustomerPopup::ringBell() {
  setPurchased(true);
  // The card waits for the bell.
  m_order = Ref<GameplayOrder>(Injection::Need<IBoardManager>().orders()->callACustomerSlot()->order());
  m_order->Retain(*this);
  // With nothing to fly or nowhere to fly to, the order is released at once.
  if (!m_animatedBell || !m_deeplink || !m_deeplink->m_bell) return onBellArrived();
  const SceneObject& goal = m_deeplink->m_bell->object();
  // The end is read again when the flight starts. That listener holds the tween by plain
  // reference, since a Ref inside the tween's own listener would keep it alive in a cycle.
  const Ref<Movement> flight = tweenWorldMove(*m_animatedBell, goal.worldPosition(), 1);
  flight->ease(Ease::InBack).delay(0.7f);
  // The customers have moved up meanwhile.
  flight->started.add(goal, [&goal, &flight = *flight] { flight.setEnd(goal.worldPosition()); });
  m_tween = flight;
  m_tween->ended.add(*this, [this] { onBellArrived(); });
}

void CallACustomerPopup::onBellArrived() {
  m_tween = nullptr;
  if (m_bellAnimationGraphic) m_bellAnimationGraphic->play("bell_poof");
  // The bell goes by the manager's answer again, and may hide now.
  if (m_deeplink) m_deeplink->Unlock();
  if (m_order) m_order->Release(*this);
  m_order = nullptr;
  if (MergerUIGoalsController* bar = goals()) bar->SetQueuedOrdersUpdate();
}

void CallACustomerPopup::DoCompleteClose() {
  Injection::Need<TimersManager>().onTick.remove(*this);
  // The local Ref keeps the tween alive through kill, even if m_tween is cleared meanwhile.
  if (const Ref<Tween> tween = m_tween) tween->kill();
  if (m_animatedBell) m_animatedBell->place.position = m_bellStartingPosition;
  DefaultSoundsPopupBase::DoCompleteClose();
}

}  // namespace mirrowen
