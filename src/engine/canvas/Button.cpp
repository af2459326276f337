/*
 * Turns touches into clicks and lets the button sink under the finger. A pointer going down arms
 * one tap, which the first click uses up; click() then plays the style's sound, raises the event
 * and makes the calls. Each update moves the depth towards pressed or released, and show() carries
 * it to the rectangle, the panel and the label.
 */
#include "engine/canvas/Button.h"

#include <algorithm>
#include <utility>

#include "engine/ComponentType.h"
#include "engine/Easing.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Theme.h"

namespace engine {

COMPONENT_TYPE(Button, Component, (m_style, m_interactable, m_calls))

bool Button::interactable() const { return m_interactable && running() && isInteractable(object()); }

void Button::click() {
  if (!interactable()) return;
  // A listener may let go of the last reference to the button; this one keeps it until the calls
  // are made.
  const Ref<Button> alive(this);
  if (!m_style.empty()) Audio::current().play(Theme::current().button(m_style).sound);
  // Copied before the event, so that nobody changes the list while the loop runs over it.
  const std::vector<ComponentCall> calls = m_calls;
  clicked.raise();
  for (const ComponentCall& call : calls) call();
}

void Button::pointerDown(const Pointer&) {
  m_pressed = interactable();
  m_awaitsTap = true;
}
void Button::pointerUp(const Pointer&) { m_pressed = false; }
void Button::pointerClick(const Pointer&) {
  if (std::exchange(m_awaitsTap, false)) click();
}

void Button::update() {
  // Down at once, up more gently.
  const float step = float(world().time.unscaledDelta) * (m_pressed ? 18.f : 9.f);
  // At 60 frames a second a press adds 0.3 a frame and is all the way down after four; the release
  // takes 0.15 a frame and needs seven.
  m_depth = std::clamp(m_depth + (m_pressed ? step : -step), 0.f, 1.f);
  show();
}

void Button::onDisabled() {
  // Back at once instead of gliding, so that it doesn't return half pressed.
  m_pressed = false;
  m_depth = 0;
  show();
}

void Button::show() {
  static const ButtonStyle plain;
  const ButtonStyle& style = m_style.empty() ? plain : Theme::current().button(m_style);
  // With a pressedScale of 0.9 the factor goes from 1 at rest to 0.9 at full depth.
  needRect(object()).m_swell = 1 + (style.pressedScale - 1) * eased(Ease::OutQuad, m_depth);
  Panel* panel = object().find<Panel>();
  if (panel) panel->m_sunk = m_depth;
  if (m_style.empty()) return;
  if (panel) panel->m_style = m_interactable ? style.panel : style.disabledPanel;
  if (Label* label = object().findBelow<Label>())
    label->m_style = m_interactable ? style.text : style.disabledText;
}

}  // namespace engine
