#pragma once

#include <vector>

#include "engine/Event.h"
#include "engine/canvas/Graphic.h"
#include "foundation/LockRefCounter.h"

namespace mirrowen {

// Lets one button at a time be pressed in the area that it covers: from the tap on one until 0.2 s after the
// last finger has left the screen, the others take no touch. A second tap in its place is still meant for it,
// not for what has come to light where it has gone with its popup, nor for what has come up over it. It also
// asks a ConsideredButton whether it is meant.
class UISingleButtonInterceptor final : public Graphic {
 public:
  static const ComponentType Type;

  // The button that was tapped.
  Event<Button&> onButtonTracked;

  // The next touch doesn't go on from it.
  void ForgetLastTouch() { m_touchedAt = 0; }

  // As if the button had been tapped: until the last finger has left the screen, no other can be pressed.
  void Lock(Button& button) { m_lockTarget = &button; }
  // Ends that, by way of the moment in which no button takes a touch, or at once and without it.
  void ResetLock(bool setDelay);
  void ResetDelay() { m_delayedUntil = 0; }

  bool takesTouch(Vector2 screenPoint) override;
  void draw(Painter&, Vector2) override {}

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void update() override;

 private:
  void onTouched(const Pointer& pointer);
  void onTapped(const Pointer& pointer);
  // With its popup, say.
  bool isTappedGone() const;
  bool isDoubleTap(Vector2 screenPoint) const;
  bool isMeant(Button& button, Vector2 screenPoint, double rested);
  void letGo();

  // The last touch, whatever it met.
  Vector2 m_touchPlace;
  double m_touchedAt = 0;
  // Since then, touches go on in that place.
  double m_tapsBegan = 0;
  // While fingers are left on the screen, only this one can be pressed.
  Weak<Button> m_lockTarget;
  // Then, for a moment, none.
  double m_delayedUntil = 0;
  Weak<Button> m_tapped;
  double m_tappedAt = 0;
  Vector2 m_tapPlace;
  double m_doubleTapUntil = 0;
  // Buttons whose touch isn't meant for them, until the next one or until no finger is left on the screen.
  std::vector<Weak<CanvasGroup>> m_heldOff;
};

// A button with this beside it neither locks the others nor is locked by them.
class SingleButtonInterceptorIgnore final : public Component {
 public:
  static const ComponentType Type;
};

// Beside a button that costs something, can't be taken back, or comes up where players tap again and again:
// taps that go on in one place from before it came up, or since it was pressed, aren't meant for it. The
// player means it once his finger has rested, or paused a little after he has had time to look. A
// CurrencyButtonContent brings one along.
class ConsideredButton final : public Component {
 public:
  static const ComponentType Type;

  // In seconds, more than between the taps of a leisurely player. Where he would lose a lot, 1.5: by then he
  // has had time to look.
  float m_rest = 0.8f;

  // It lies where something else was a moment ago.
  void ComeUp();
  // A touch begins. What was tapped before may have covered the button until then.
  bool IsMeant(double rested, double began, double uncovered);

 protected:
  void onCreated() override;
  void onEnabled() override { ComeUp(); }

 private:
  double m_since = 0;
};

// Switches off all buttons of a popup for as long as anybody holds it.
class UIDisableInput final : public Component {
 public:
  static const ComponentType Type;

  // Of the popup around the component, or else of its object.
  static UIDisableInput& BlockInput(Component& behaviour, Object& requester);
  static void ReleaseInput(Component& behaviour, Object& requester);

  void HoldTarget(Object& requester);
  void ReleaseTarget(Object& requester);

 protected:
  void onCreated() override { UpdateProperties(); }

 private:
  void UpdateProperties();

  const Ref<LockRefCounter> m_targetList = make<LockRefCounter>();
};

// Tells of every touch anywhere but on some rectangles, and takes some objects off the screen with it: an
// open menu closes when the player turns to something else.
class ScreenInputNotifier final : public Component {
 public:
  static const ComponentType Type;

  std::vector<Weak<SceneObject>> ignoredTargets, disableTargets;

  Event<ScreenInputNotifier&> onInputDetected;

  void VerifyInput(Vector2 screenPosition);

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace mirrowen
