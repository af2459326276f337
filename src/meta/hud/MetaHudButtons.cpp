/*
 * Shows the HUD's buttons and the small components beside them that keep badges and portraits up
 * to date. A button subscribes in DoShow and then sets its badge once itself, since an event tells
 * only of later changes; DoHide ends the listening. Presses arrive at OnButtonPressed, which sends
 * a meta event, opens a popup or opens the bank. What a badge tells is read afresh from the
 * injected managers at each update; only the play button keeps state between calls, two flags that
 * put off its hiding.
 */
#include "meta/hud/MetaHudButtons.h"

#include "board/BoardEvents.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/GameplayOrderSlot.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/InstancePlaceholder.h"
#include "foundation/MetaBus.h"
#include "meta/ITutorialManager.h"
#include "meta/SettingsManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryCustomerPopups.h"
#include "meta/story/StoryEvents.h"
#include "meta/story/StoryTaskPopup.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(MetaHudButton, AnimatedLayerElement, (m_feature, m_endsWith, m_automatically))
COMPONENT_TYPE(MetaHudPlayButton, MetaHudButton, (m_pendingRewardsBreadcrumb, m_animator, m_flyTarget))
COMPONENT_TYPE(MetaHudStoryProgressButton, MetaHudButton, (m_animator, m_badge, m_savings))
COMPONENT_TYPE(MetaHudAppointmentButton, MetaHudButton, ())
COMPONENT_TYPE(MetaLevelGoalController, Component, (m_imageHolder, m_counterText))
COMPONENT_TYPE(MetaHudSettingsButton, MetaHudButton, (m_breadcrumb))
COMPONENT_TYPE(MetaHudShopButton, MetaHudButton, (m_breadcrumb))
COMPONENT_TYPE(StoryCustomerPlaceholderAnimator, Component, ())
COMPONENT_TYPE(StoryCustomerAlert, Component, (m_badge))
COMPONENT_TYPE(MetaHudStoryCustomerButton, AbstractEntrypointItem, (m_portrait), (OnClick))

void MetaHudButton::DoPlace() {
  AnimatedLayerElement::DoPlace();
  // The list holds the interceptors by Ref, so they live as long as the button. The two settings
  // are independent: a button may have both interceptors, one or neither.
  if (!m_feature.empty()) m_interceptors.push_back(make<MetaHudFeatureShowInterceptor>(*this, m_feature));
  if (m_endsWith != ContentPath::None)
    m_interceptors.push_back(make<MetaHudContentVisibilityInterceptor>(*this, m_endsWith, m_automatically));
}

void MetaHudButton::DoShow() {
  // Whoever is shown twice without a hide between would otherwise hear each press twice. It also
  // drops what subclasses have subscribed to, so they must call this method first and subscribe
  // afterwards.
  stopListening();
  // Inactive objects are searched too, so the handler is also attached when the Button is still
  // switched off at this moment.
  if (auto* button = object().findBelow<Button>(Inactive::Include)) {
    button->clicked.add(*this, [this] { OnButtonPressed(); });
  }
  AnimatedLayerElement::DoShow();
}

void MetaHudButton::DoHide() {
  // Comes before the hiding itself, so a press or event during it is no longer answered.
  stopListening();
  AnimatedLayerElement::DoHide();
}

void MetaHudPlayButton::DoShow() {
  MetaHudButton::DoShow();
  hearMeta<ItemQueueChangedEvent>(*this,
                                  [this](const ItemQueueChangedEvent&) { ShowPendingRewardsBreadcrumb(); });
  ShowPendingRewardsBreadcrumb();
}

void MetaHudPlayButton::ShowPendingRewardsBreadcrumb() {
  if (!m_pendingRewardsBreadcrumb) return;
  const auto& board = Injection::Need<IDefaultBoardManager>();
  // A board without an item queue counts as one with nothing waiting, and the badge goes off.
  m_pendingRewardsBreadcrumb->setActive(board.itemQueue() && board.itemQueue()->GetNextItem());
}

void MetaHudPlayButton::OnButtonPressed() { tellMeta(GameEvents::RequestPlayCore(BoardId::Default)); }

// Tries three places in turn: the queue of an open board, then m_flyTarget, then the button's own
// object. So there is a target even when the template names none.
SceneObject& MetaHudPlayButton::GetTarget() {
  // Who opens the board before all has left finds the rest there.
  if (auto* queue = CoreDeeplinkRewardQueueItem::OfOpenBoard()) return queue->GetTarget();
  return m_flyTarget ? *m_flyTarget : object();
}

void MetaHudPlayButton::OnItemComplete() {
  if (m_animator) m_animator->setTrigger("Flash");
}

void MetaHudPlayButton::OnSequenceStart() {
  // Set before Show, so that a Hide coming from there on is put off. Show itself clears
  // m_queuedHide, and a request from before the sequence is forgotten.
  m_blockHiding = true;
  Show();
}

void MetaHudPlayButton::OnRewardFlyQueueItemComplete() {
  // Must be cleared before Hide is called, or Hide would only queue itself again and the button
  // would stay. Example: OnSequenceStart, then Hide sets m_queuedHide and the button remains; here
  // the exchange yields true, resets the flag, and the real Hide runs.
  m_blockHiding = false;
  if (std::exchange(m_queuedHide, false)) Hide();
}

void MetaHudPlayButton::Show() {
  // The last request wins: Hide followed by Show during a flight leaves the button on the screen
  // after the landing.
  m_queuedHide = false;
  MetaHudButton::Show();
}

void MetaHudPlayButton::Hide() {
  if (m_blockHiding) {
    m_queuedHide = true;
  } else {
    MetaHudButton::Hide();
  }
}

// Null while there is no progression path; callers have to check.
static StoryProgressionPath* story() {
  const auto& progression = Injection::Need<ProgressionManager>();
  return progression.storyProgressionPath() ? &progression.storyProgressionPath()->path() : nullptr;
}

void MetaHudStoryProgressButton::DoShow() {
  MetaHudButton::DoShow();
  // Coins decide whether the next node is affordable, so each change of them refreshes badge and
  // animator.
  if (CurrencyStat* stat = CurrencyManager::Coins()) {
    stat->changeCallback.add(*this, [this](StatValue&, float, float) { UpdateState(); });
  }
  UpdateState();
}

void MetaHudStoryProgressButton::UpdateState() {
  const StoryProgressionPath* path = story();
  const AbstractStoryProgressionNode* node = path ? path->currentNode() : nullptr;
  // No path gives no node, and no node counts as the end. Because of this order, path is only
  // followed when a node, and therefore a path, exists.
  const bool isAtEnd = !node || path->IsEndOfContent();
  const bool canPay = !isAtEnd && node->isAffordable();
  const bool isNewDay = dynamic_cast<const GoalIntroProgressionNode*>(node) != nullptr;
  const bool hasBegun = node && node->HasCompletedStep(ProgressionStep::Unlocked);
  // A GoalIntroProgressionNode lights the badge whatever the coins. Another node does so only
  // while it can be paid and isn't Unlocked yet: with enough coins the badge is on, and after
  // unlocking it goes off, though StoryAvailable below stays true as long as canPay does.
  setActive(m_badge, isNewDay || (canPay && !hasBegun));
  if (m_savings) {
    m_savings->m_text = isAtEnd ? "" : node->savings();
    // Switches the label's parent, so that what the text lies on goes with it when the text is
    // empty.
    m_savings->object().parent()->setActive(!m_savings->m_text.empty());
  }
  if (!m_animator) return;
  m_animator->setBool("EndOfContent", isAtEnd);
  m_animator->setBool("StoryAvailable", canPay);
}

void MetaHudStoryProgressButton::OnButtonPressed() {
  if (m_animator) m_animator->setTrigger("Tapped");
  StoryProgressionPath* path = story();
  auto& popups = Injection::Need<MoravelUIPopupController>();
  // The tap animation has been triggered by now; without a path nothing else follows.
  if (!path) return;
  AbstractStoryProgressionNode* node = path->currentNode();
  // Asked first, so the end wins over whatever kind of node is current.
  if (path->IsEndOfContent()) {
    popups.ShowPopup(assetGuid(CMS::settings()->m_metaModule->m_endOfStoryPopup));
  } else if (dynamic_cast<GoalIntroProgressionNode*>(node)) {
    // A new day begins.
    path->ProcessStep(ProgressionStep::Visible, *node);
    // Seen follows Visible, and the event comes last, so its listeners are called after both steps
    // have been requested for the node.
    path->ProcessStep(ProgressionStep::Seen, *node);
    tellMeta(StartStoryProgressionNodeEvent());
  } else {
    StoryTaskPopup::ShowPopup();
  }
}

void MetaHudSettingsButton::DoShow() {
  MetaHudButton::DoShow();
  Injection::Need<SettingsManager>().onBreadcrumbCheckUpdate.add(*this, [this] { OnBreadcrumbUpdate(); });
  OnBreadcrumbUpdate();
}

void MetaHudSettingsButton::OnBreadcrumbUpdate() {
  if (m_breadcrumb) m_breadcrumb->setActive(Injection::Need<SettingsManager>().ShouldShowNotificationBadge());
}

void MetaHudSettingsButton::OnButtonPressed() {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  auto parameters = make<PopupParameters>();
  parameters->LayerDefinition = &DefaultLayers::Settings;
  popups.ShowPopup(assetGuid(CMS::settings()->m_metaModule->m_settingsPopup), parameters);
}

void MetaHudShopButton::DoPlace() {
  MetaHudButton::DoPlace();
  // The button is its own interceptor: CanShow below decides about the button itself.
  RegisterInterceptor(*this);
}

// Uses Get, which may yield null, where the methods that need a bank use Need.
bool MetaHudShopButton::CanShow(IUiShowHide&) { return Injection::Get<IBank>() != nullptr; }

void MetaHudShopButton::DoShow() {
  MetaHudButton::DoShow();
  auto* bank = Injection::Get<IBank>();
  if (!bank) return;
  bank->onProductsChanged.add(*this, [this] { CheckIfShouldShowBreadcrumb(); });
  CheckIfShouldShowBreadcrumb();
}

void MetaHudShopButton::CheckIfShouldShowBreadcrumb() {
  // Nobody is sent there before the shop has been explained.
  static const CmsId introduction = CmsId::parse("Game-StoreIntroduction");
  const auto* lessons = Injection::Get<ITutorialManager>();
  // Without a tutorial manager there is no lesson to wait for, and the shop counts as known.
  const bool isKnown = !lessons || lessons->IsTutorialCompleted(introduction);
  // Need is enough here: the calls come from DoShow after its check for a bank, or from the bank's
  // own event.
  if (m_breadcrumb) m_breadcrumb->setActive(isKnown && Injection::Need<IBank>().HasUnseenProducts());
}

void MetaHudShopButton::OnButtonPressed() { Injection::Need<IBank>().ShowBank(); }

// Relies on the template having set m_counterText.
void MetaLevelGoalController::SetCount(int32_t count) { m_counterText->m_text = std::to_string(count); }

void StoryCustomerPlaceholderAnimator::onEnabled() {
  auto* place = object().find<SceneObjectInstancePlaceholder>();
  if (!place) return;
  // The animator can only be looked for once the instance is attached. The wait of 0.4 seconds and
  // its callback then belong to the portrait, not to this component.
  place->onAttached(*this, [this, place](AbstractInstancePlaceholder&) {
    auto* portrait = place->instance() ? place->instance()->object().findBelow<Animator>() : nullptr;
    if (!portrait) return;
    // Once they have come up.
    tweenWait(world(), *portrait, 0.4f)->completed.add(*portrait, [portrait] { portrait->play("Thankful"); });
  });
}

void StoryCustomerAlert::onEnabled() {
  hearMeta<ActiveOrdersChangedEvent>(*this, [this](const ActiveOrdersChangedEvent&) { showAlert(); });
  showAlert();
}

void StoryCustomerAlert::showAlert() {
  const auto* orders = Injection::Need<IDefaultBoardManager>().orders();
  const NarrativeOrderManager* story = orders ? orders->narrativeOrderManager() : nullptr;
  // With no orders or no narrative order manager the badge goes off.
  setActive(m_badge, story && story->narrativeSlot().IsAvailable());
}

void MetaHudStoryCustomerButton::Initialize(const StoryCustomerOrderDefinition& definition) {
  m_definition = &definition;
  if (m_portrait) m_portrait->Show(assetGuid(definition.m_entryPoint));
}

void MetaHudStoryCustomerButton::OnClick() {
  // The definition is reset when the item returns to its pool, so a click before the next
  // Initialize does nothing.
  if (m_definition) StoryCustomerIntroPopup::ShowPopup(*m_definition);
}

}  // namespace mirrowen
