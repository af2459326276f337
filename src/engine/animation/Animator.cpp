/*
 * The setters only store values; update() takes the state that play() asked for or else looks for
 * a way whose conditions the values meet, and makes the move with leave() and enter(), which stop
 * and start motions and tell the listeners beside the animator. play() on a running animator and
 * onEnabled() call update() directly, so neither waits for the next frame.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/timeline/PlayableDirector.h"

namespace engine {

COMPONENT_STRUCT(AnimatorParameter, m_name, m_type, m_default)
COMPONENT_STRUCT(AnimatorCondition, m_parameter, m_test, m_value)
COMPONENT_STRUCT(AnimatorWay, m_to, m_when, m_afterMotion)
COMPONENT_STRUCT(AnimatorState, m_name, m_motion, m_ways, m_mark, m_doNotInterruptWithSelf)
COMPONENT_TYPE(Animator, Component, (m_parameters, m_states, m_fromAnywhere, m_speed))

bool Animator::has(std::string_view parameter) const {
  return std::any_of(
      m_parameters.begin(), m_parameters.end(), [&](const auto& p) { return p.m_name == parameter; });
}

bool Animator::isTrigger(std::string_view parameter) const {
  return std::ranges::any_of(m_parameters, [&](const auto& p) {
    return p.m_name == parameter && p.m_type == AnimatorParameterType::Trigger;
  });
}

// A value that was set wins over the parameter's default; a name known to neither list gives 0.
float Animator::get(std::string_view parameter) const {
  for (const Value& value : m_values) {
    if (value.name == parameter) return value.value;
  }
  for (const AnimatorParameter& known : m_parameters) {
    if (known.m_name == parameter) return known.m_default;
  }
  return 0;
}

void Animator::set(std::string_view parameter, float value) {
  for (Value& known : m_values) {
    if (known.name == parameter) {
      known.value = value;
      return;
    }
  }
  m_values.push_back({std::string(parameter), value});
}

void Animator::resetTriggers() {
  for (const AnimatorParameter& parameter : m_parameters) {
    if (parameter.m_type == AnimatorParameterType::Trigger) resetTrigger(parameter.m_name);
  }
  // Comes after the loop, which would clear it again where "Reset" is itself a trigger.
  if (has("Reset")) setTrigger("Reset");
}

void Animator::resetParameters() {
  m_values.clear();
  if (has("Reset")) setTrigger("Reset");
}

void Animator::play(std::string_view state, float normalizedTime) {
  m_requested = state;
  m_requestedTime = normalizedTime;
  // While the animator rests, update() returns at once and the request stays for later.
  if (running()) update();
}

void Animator::clearState() {
  if (running()) return;
  m_requested.clear();
  m_requestedTime = 0;
}

void Animator::onEnabled() {
  // What play() asked for while the animator was off goes before the first state.
  if (m_requested.empty() && !m_states.empty()) m_requested = m_states.front().m_name;
  update();
}

void Animator::onDisabled() { leave(); }

void Animator::setResting(bool rests) {
  if (std::exchange(m_isResting, rests) == rests) return;
  const Ref<PlayableDirector> motion(m_state ? m_state->m_motion.get() : nullptr);
  if (!rests) {
    // Starts again only a motion that resting itself stopped, not one that had already ended.
    if (std::exchange(m_isMotionHeld, false) && motion) motion->play();
  } else if (motion && motion->playing()) {
    m_isMotionHeld = true;
    motion->stop();
  }
}

void Animator::update() {
  if (m_isResting) return;
  // Listeners called below may let go of the animator; this keeps it alive until the end.
  const Ref<Animator> self(this);
  if (m_state && m_state->m_motion) m_state->m_motion->m_speed = m_speed;
  // A circle of open ways goes on in the next frame.
  for (size_t i = 0; i <= m_states.size(); ++i) {
    if (m_requested.empty()) {
      const AnimatorWay* way = m_state ? findOpenWay() : nullptr;
      if (!way) return;
      // Only the way that is taken uses up its triggers; others stay set.
      for (const AnimatorCondition& condition : way->m_when) {
        if (isTrigger(condition.m_parameter)) resetTrigger(condition.m_parameter);
      }
      m_requested = way->m_to;
    }
    // Emptied before the move, so that what a listener asks for meanwhile is not wiped out
    // afterwards.
    const std::string name = std::exchange(m_requested, {});
    const float time = std::exchange(m_requestedTime, 0);
    const auto next = std::ranges::find_if(m_states, [&](const auto& s) { return s.m_name == name; });
    if (next == m_states.end()) return;
    leave(&*next);
    enter(*next, time);
  }
}

const AnimatorWay* Animator::findOpenWay() const {
  // Ways from anywhere come first, then the state's own, both in their listed order; the first
  // open one wins.
  for (const auto* ways : {&m_fromAnywhere, &m_state->m_ways}) {
    for (const AnimatorWay& way : *ways) {
      // Only a trigger, which is used up, can begin the state anew.
      const bool leads =
          way.m_to != m_state->m_name || std::ranges::any_of(way.m_when, [this](const auto& condition) {
            return isTrigger(condition.m_parameter);
          });
      if (leads && holds(way)) return &way;
    }
  }
  return nullptr;
}

bool Animator::holds(const AnimatorWay& way) const {
  if (way.m_afterMotion && m_state->m_motion && m_state->m_motion->playing()) return false;
  // A way without conditions passes here, so with m_afterMotion it opens as soon as the motion
  // ends.
  return std::ranges::all_of(way.m_when, [this](const AnimatorCondition& condition) {
    const float value = get(condition.m_parameter);
    switch (condition.m_test) {
      case AnimatorTest::Is:
        return value == condition.m_value;
      case AnimatorTest::IsNot:
        return value != condition.m_value;
      case AnimatorTest::Above:
        return value > condition.m_value;
      case AnimatorTest::Below:
        return value < condition.m_value;
    }
    return false;
  });
}

void Animator::enter(const AnimatorState& state, float normalizedTime) {
  // Points into m_states, so that list must not change while a state is held.
  m_state = &state;
  PlayableDirector* const motion = state.m_motion.get();
  if (motion && !(state.m_doNotInterruptWithSelf && motion->playing())) {
    motion->m_speed = m_speed;
    motion->setTime(0);
    motion->play();
    // With 0.5 and a duration of 4, the motion begins at 2.
    if (normalizedTime > 0) motion->setTime(normalizedTime * motion->duration());
  }
  for (const Ref<Component>& component : std::vector(object().components())) {
    if (auto* listener = dynamic_cast<AnimatorListener*>(component.get())) listener->animatorEntered(state);
  }
}

void Animator::leave(const AnimatorState* next) {
  const AnimatorState* const state = std::exchange(m_state, nullptr);
  if (!state) return;
  // Left running here, the shared motion is found playing by enter(), which then doesn't start it
  // anew.
  const bool goesOn = next && next->m_doNotInterruptWithSelf && next->m_motion == state->m_motion;
  if (state->m_motion && !goesOn) state->m_motion->stop();
  for (const Ref<Component>& component : std::vector(object().components())) {
    if (auto* listener = dynamic_cast<AnimatorListener*>(component.get())) listener->animatorLeft(*state);
  }
}

}  // namespace engine
