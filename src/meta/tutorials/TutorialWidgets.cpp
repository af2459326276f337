/*
 * Ties screen components to the TutorialManager and to a lesson's film. A trigger requests its
 * lesson once its layer element is shown, a badge follows the manager's waiting tutorials, and the
 * film's loop point sets an animator flag. The badge and the film subscribe when enabled and drop
 * their listeners when disabled, so each enabling starts afresh.
 */
#include "meta/tutorials/TutorialWidgets.h"

#include <algorithm>

#include "content/data/tutorials/TutorialDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/cutscenes/CutsceneVideo.h"
#include "meta/tutorials/TutorialManager.h"

namespace mirrowen {

COMPONENT_TYPE(TutorialUITrigger, Component, (m_manualTrigger, m_layerElement, m_tutorialIdentifier))
COMPONENT_TYPE(TutorialNotificationUIController, Component, (m_notificationBadge, m_tutorialsToCheck))
COMPONENT_TYPE(TutorialVideoPlayer, Component, (m_videoRunner, m_animator))

static TutorialManager& lessons() { return Injection::Need<TutorialManager>(); }

void TutorialUITrigger::onCreated() {
  // An element set in the content wins; otherwise the nearest match above this object is used.
  // With neither, nothing is requested from here.
  if (!m_layerElement) m_layerElement = object().findAbove<BaseLayerElement>();
  if (m_manualTrigger || !m_layerElement) return;
  // The listener below would miss a showing that has already happened.
  if (m_layerElement->isShown()) return TryTriggerTutorial();
  m_layerElement->onShown.add(*this, [this](IUiShowHide& shown) {
    // Unsubscribes first, so hiding and showing the element again doesn't request the lesson
    // twice.
    shown.onShown.remove(*this);
    TryTriggerTutorial();
  });
}

void TutorialUITrigger::TryTriggerTutorial() {
  // While another lesson is active the request is dropped, not queued.
  if (!lessons().hasActiveTutorial()) lessons().RequestTutorial(m_tutorialIdentifier);
}

bool TutorialUITrigger::isTeaching() const {
  // Popups still hang there while the game begins anew.
  const auto* manager = Injection::Get<TutorialManager>();
  // No manager, no running lesson, another kind of definition or a missing identifier all end in
  // false.
  const TutorialState* running = manager ? manager->activeTutorial() : nullptr;
  const auto* lesson = running ? dynamic_cast<const TutorialDefinition*>(&running->definition()) : nullptr;
  const TutorialIdentifier* identifier = lesson ? lesson->m_identifier.value() : nullptr;
  return identifier && identifier->id() == m_tutorialIdentifier;
}

void TutorialNotificationUIController::onEnabled() {
  // Completions during the disabled time weren't heard, so the badge is worked out anew.
  UpdateView();
  if (auto* known = Injection::Get<TutorialManager>())
    known->onActiveTutorialCompleted.add(*this, [this] { UpdateView(); });
}

void TutorialNotificationUIController::onDisabled() { stopListening(); }

void TutorialNotificationUIController::UpdateView() {
  const auto* lessons = Injection::Get<TutorialManager>();
  // One that can't come now is no news.
  const auto isStillToCome = [this](const Weak<TutorialDefinition>& lesson) {
    const TutorialIdentifier* taught = lesson ? lesson->m_identifier.value() : nullptr;
    return taught && contains(m_tutorialsToCheck, taught->id());
  };
  // Without a manager the badge is hidden.
  const bool hasNews = lessons && std::ranges::any_of(lessons->waitingTutorials(), isStillToCome);
  setActive(m_notificationBadge, hasNews);
}

void TutorialVideoPlayer::onEnabled() {
  // Taken back on each enabling, so the film has to reach its loop point again.
  if (m_animator) m_animator->setBool("ShowContinue", false);
  if (!m_videoRunner) return;
  m_videoRunner->loopPointReached.add(*this, [this] {
    if (m_animator) m_animator->setBool("ShowContinue", true);
  });
}

void TutorialVideoPlayer::onDisabled() { stopListening(); }

}  // namespace mirrowen
