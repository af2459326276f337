/*
 * Keeps a switch, its group and its looks in step. A tap goes through pointerClick to set, which
 * changes the state by setSilently and then raises the events; show runs on enabling and on every
 * update and brings mark, knob and panel style in line with m_on. The group's m_current is the
 * shared state.
 */
#include "engine/canvas/Toggle.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Easing.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

COMPONENT_TYPE(Toggle, Component, (m_on, m_interactable, m_group, m_mark, m_knob, m_onStyle, m_offStyle))
COMPONENT_TYPE(ToggleGroup, Component, (m_allowNone))

void Toggle::set(bool on) {
  if (on == m_on) return;
  // A listener may let go of this toggle while `changed` is being raised.
  const Ref<Toggle> alive(this);
  // The one that goes off speaks first.
  Toggle* before = on && m_group && m_group->m_current != this ? m_group->m_current.get() : nullptr;
  // Both toggles have their new state before either event is raised.
  setSilently(on);
  if (before) before->changed.raise(false);
  changed.raise(on);
}

void Toggle::setSilently(bool on) {
  m_on = on;
  if (!m_group) return;
  if (on) {
    if (m_group->m_current && m_group->m_current != this) m_group->m_current->m_on = false;
    m_group->m_current = this;
  } else if (m_group->m_current == this) {
    m_group->m_current = {};
  }
}

void Toggle::pointerClick(const Pointer&) {
  if (!m_interactable || !isInteractable(object())) return;
  // In such a group, only tapping another toggle turns this one off.
  if (m_on && m_group && !m_group->m_allowNone) return;
  Audio::current().play("tab");
  set(!m_on);
}

// A whole second is more than the slide takes, so the knob starts at its end.
void Toggle::onEnabled() { show(1); }

void Toggle::update() { show(float(world().time.unscaledDelta)); }

void Toggle::show(float seconds) {
  // One that was made or switched on without a word joins its group here.
  if (m_on && m_group && m_group->m_current != this) setSilently(true);
  // The full way takes a sixth of a second.
  m_way = std::clamp(m_way + (m_on ? seconds : -seconds) * 6, 0.f, 1.f);
  if (m_mark) m_mark->setActive(m_on);
  if (m_knob) {
    const float x = eased(Ease::InOutSine, m_way);
    m_knob->m_anchorMin.x = m_knob->m_anchorMax.x = m_knob->m_pivot.x = x;
  }
  const std::string& style = m_on ? m_onStyle : m_offStyle;
  if (Panel* panel = style.empty() ? nullptr : object().find<Panel>()) panel->m_style = style;
}

}  // namespace engine
