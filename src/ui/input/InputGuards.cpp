/*
 * Holds back touches that the player probably didn't mean. The interceptor notes touches and taps:
 * after a tap it locks out other buttons until release and shortly beyond, and it holds off a
 * button whose touch looks like part of an earlier series of taps. ConsideredButton judges that by
 * how long it has been in sight and how long the screen rested. UIDisableInput blocks a popup or
 * object while anyone asks for it, and ScreenInputNotifier switches objects off at a touch outside
 * its ignored ones.
 */
#include "ui/input/InputGuards.h"

#include <algorithm>
#include <cmath>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

COMPONENT_TYPE(UISingleButtonInterceptor, Graphic, ())
COMPONENT_TYPE(SingleButtonInterceptorIgnore, Component, ())
COMPONENT_TYPE(ConsideredButton, Component, (m_rest))
COMPONENT_TYPE(UIDisableInput, Component, ())
COMPONENT_TYPE(ScreenInputNotifier, Component, (ignoredTargets, disableTargets))

static constexpr double inputLockDelay = 0.2, doubleTapTime = 0.4, lookTime = 1.5, tapOnTime = 0.5,
                        reactionTime = 0.25;

// None at the end of the program.
static Stage* stage() { return Injection::Get<Stage>(); }

static bool covers(const SceneObject& object, Vector2 screenPoint) {
  RectTransform* rect = rectOf(object);
  return rect && rect->contains(screenPoint);
}

// The reach is a part of the window's height.
static bool isNear(Vector2 a, Vector2 b, float reach) {
  // In a window 1000 high, a reach of 0.05 means less than 50 away.
  return std::hypot(a.x - b.x, a.y - b.y) < stage()->size().y * reach;
}

static Button* buttonAt(const Pointer& pointer) {
  return pointer.pressed ? pointer.pressed->findAbove<Button>() : nullptr;
}

static CanvasGroup& groupOf(SceneObject& object) {
  auto* group = object.find<CanvasGroup>();
  return group ? *group : object.add<CanvasGroup>();
}

void UISingleButtonInterceptor::onEnabled() {
  stage()->touched.add(*this, [this](const Pointer& pointer) { onTouched(pointer); });
  stage()->tapped.add(*this, [this](const Pointer& pointer) { onTapped(pointer); });
}

void UISingleButtonInterceptor::onDisabled() {
  // update no longer runs once this is disabled, so buttons still held off have to be let go here.
  stopListening();
  m_lockTarget.reset();
  letGo();
}

void UISingleButtonInterceptor::onTouched(const Pointer& pointer) {
  const bool isElsewhere = !isNear(pointer.position, m_touchPlace, 0.05f);
  // A touch elsewhere counts as rested for lookTime, however soon it comes. Otherwise the rest
  // runs from the last touch or tap, as onTapped sets m_touchedAt too.
  const double rested = isElsewhere ? lookTime : world().time.unscaledNow - m_touchedAt;
  m_touchedAt = world().time.unscaledNow;
  m_touchPlace = pointer.position;
  // Touches in one place with pauses of up to 0.5 seconds form one series, and m_tapsBegan keeps
  // its start. With pauses of 0.3 the start stays; after one of 0.6 a new series begins.
  if (rested > tapOnTime) m_tapsBegan = m_touchedAt;
  Button* button = buttonAt(pointer);
  if (!button) return;
  // While a thumb rests on the screen, the last touch may still hold it off.
  if (auto* group = button->object().find<CanvasGroup>()) group->letGo(*this);
  if (isMeant(*button, pointer.position, rested)) return;
  m_heldOff.emplace_back(&groupOf(button->object()))->holdOff(*this);
}

bool UISingleButtonInterceptor::isMeant(Button& button, Vector2 screenPoint, double rested) {
  const bool isGone = isTappedGone();
  auto* considered = button.object().find<ConsideredButton>();
  // When the tapped button is gone, the moment of that tap counts as the earliest at which this
  // one came into view. Otherwise 0 leaves its own time as it is.
  if (considered && !considered->IsMeant(rested, m_tapsBegan, isGone ? m_tappedAt : 0)) return false;
  // The check for isGone comes first because it also covers a null m_tapped, which is used right
  // after.
  const bool isOverTapped = !isGone && m_tapped != &button && covers(m_tapped->object(), screenPoint);
  return !isOverTapped || !isDoubleTap(screenPoint) || button.object().find<SingleButtonInterceptorIgnore>();
}

void UISingleButtonInterceptor::letGo() {
  for (const Weak<CanvasGroup>& group : std::exchange(m_heldOff, {})) {
    if (group) group->letGo(*this);
  }
}

void UISingleButtonInterceptor::onTapped(const Pointer& pointer) {
  m_touchedAt = world().time.unscaledNow;
  if (!pointer.pressed) {  // it has gone with what it closed, like an ad
    m_tapped.reset();
    m_tappedAt = m_touchedAt;
  }
  Button* button = buttonAt(pointer);
  if (!button) return;
  // An ignored button neither locks the others nor counts as the last one tapped, but it is still
  // reported.
  if (!button->object().find<SingleButtonInterceptorIgnore>()) {
    m_lockTarget = m_tapped = button;
    m_tappedAt = m_touchedAt;
    m_tapPlace = pointer.position;
  }
  onButtonTracked.raise(*button);
}

void UISingleButtonInterceptor::ResetLock(bool setDelay) {
  m_delayedUntil = setDelay && m_lockTarget ? world().time.now + inputLockDelay : 0;
  m_lockTarget.reset();
}

void UISingleButtonInterceptor::update() {
  if (stage()->isTouched()) return;
  letGo();
  if (!m_lockTarget) return;
  // Has to come before ResetLock, which clears m_lockTarget. After a release at 10.0 other buttons
  // are locked until 10.2 and a double tap counts until 10.4. These times use the scaled clock,
  // while m_touchedAt and m_tappedAt use the unscaled one, so the two kinds must not be compared.
  if (m_lockTarget == m_tapped) m_doubleTapUntil = world().time.now + doubleTapTime;
  ResetLock(true);
}

bool UISingleButtonInterceptor::isTappedGone() const {
  return !m_tapped || !m_tapped->object().activeInHierarchy() || !m_tapped->interactable();
}

bool UISingleButtonInterceptor::isDoubleTap(Vector2 screenPoint) const {
  return world().time.now <= m_doubleTapUntil && isNear(screenPoint, m_tapPlace, 0.03f);
}

bool UISingleButtonInterceptor::takesTouch(Vector2 screenPoint) {
  // One that has shrunk to nothing with its tap seems to lie everywhere, and locks nobody out.
  if (m_lockTarget) return !covers(m_lockTarget->object(), screenPoint);
  // With no locked button, touches are taken only during the delay, or near the last tap within
  // the double tap time when the tapped button is gone.
  if (world().time.now > m_delayedUntil && !(isTappedGone() && isDoubleTap(screenPoint))) return false;
  // Needs a canvas above it. The whole tree below the root canvas is searched, and the touch is
  // taken only if an interactable button that isn't ignored lies there. If none does, the touch
  // passes and the waiting ends early.
  const auto buttons = object().findAbove<Canvas>()->root().object().findAllBelow<Button>();
  const bool isLocked = std::ranges::any_of(buttons, [&](const Button* button) {
    return button->interactable() && covers(button->object(), screenPoint) &&
           !button->object().find<SingleButtonInterceptorIgnore>();
  });
  if (isLocked) return true;
  ResetDelay();
  m_doubleTapUntil = 0;
  return false;
}

void ConsideredButton::onCreated() {
  // Each click starts the time in sight anew, so the next tap in a quick series is judged as if
  // the button had just come up.
  if (auto* button = object().find<Button>()) button->clicked.add(*this, [this] { ComeUp(); });
}

void ConsideredButton::ComeUp() { m_since = world().time.unscaledNow; }

bool ConsideredButton::IsMeant(double rested, double began, double uncovered) {
  m_since = std::max(m_since, uncovered);
  const double seenFor = world().time.unscaledNow - m_since;
  // A long series of taps is accepted if it began after the button came up. With m_rest 0.5, a
  // button up since 10.0 and taps since 10.2, a tap at 11.1 passes, as 1.1 is more than 1.0. Had
  // the taps begun at 9.8, it would need a rest of 0.5 first.
  const bool hasLooked = began > m_since && seenFor > 2 * m_rest;
  // Where the player would lose a lot, a tap on the last goods of a day doesn't buy what takes their place at
  // midnight.
  const bool hasSeen = m_rest < lookTime || seenFor >= reactionTime;
  return hasSeen && (rested >= m_rest || hasLooked);
}

UIDisableInput& UIDisableInput::BlockInput(Component& behaviour, Object& requester) {
  // The guard sits on the popup if there is one, so requests from different parts of it share one
  // guard and one count.
  auto* popup = behaviour.object().findAbove<PopupBase>();
  SceneObject& holder = popup ? popup->object() : behaviour.object();
  auto* guard = holder.find<UIDisableInput>();
  if (!guard) guard = &holder.add<UIDisableInput>();
  guard->HoldTarget(requester);
  return *guard;
}

void UIDisableInput::ReleaseInput(Component& behaviour, Object& requester) {
  if (auto* guard = behaviour.object().findAbove<UIDisableInput>()) guard->ReleaseTarget(requester);
}

void UIDisableInput::HoldTarget(Object& requester) {
  m_targetList->Retain(requester);
  UpdateProperties();
}

void UIDisableInput::ReleaseTarget(Object& requester) {
  m_targetList->Release(requester);
  UpdateProperties();
}

void UIDisableInput::UpdateProperties() {
  CanvasGroup& group = groupOf(object());
  // Input returns only when the count is back at zero: with two requesters, the first release
  // changes nothing.
  m_targetList->retainCount() == 0 ? group.letGo(*this) : group.holdOff(*this);
}

void ScreenInputNotifier::onEnabled() {
  stage()->touched.add(*this, [this](const Pointer& pointer) {
    // Only pointers with an id of 0 or below count; further fingers are left out.
    const bool isFirst = pointer.id <= 0;
    if (isFirst) VerifyInput(pointer.position);
  });
}

void ScreenInputNotifier::onDisabled() { stopListening(); }

void ScreenInputNotifier::VerifyInput(Vector2 screenPosition) {
  // Only the rectangle is tested, so an ignored target also counts while it is inactive. A touch
  // on one neither disables anything nor raises the event.
  const bool isIgnored = std::ranges::any_of(
      ignoredTargets, [&](const auto& target) { return target && covers(*target, screenPosition); });
  if (isIgnored) return;
  for (const Weak<SceneObject>& target : disableTargets) {
    if (target) target->setActive(false);
  }
  onInputDetected.raise(*this);
}

}  // namespace mirrowen
