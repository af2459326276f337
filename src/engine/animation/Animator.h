#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"

namespace engine {

struct ComponentType;

class PlayableDirector;

enum class AnimatorParameterType : int32_t { Bool, Integer, Float, Trigger };

struct AnimatorParameter {
  std::string m_name;
  AnimatorParameterType m_type = AnimatorParameterType::Bool;
  float m_default = 0;
};

enum class AnimatorTest : int32_t { Is, IsNot, Above, Below };

// Holds when the parameter compares so with the value. A trigger that is set is 1.
struct AnimatorCondition {
  std::string m_parameter;
  AnimatorTest m_test = AnimatorTest::Is;
  float m_value = 1;
};

// A way to another state, open when all its conditions hold.
struct AnimatorWay {
  std::string m_to;
  std::vector<AnimatorCondition> m_when;
  // Only once the state's motion is over.
  bool m_afterMotion = false;
};

struct AnimatorState {
  std::string m_name;
  // Plays while the animator is in the state.
  Weak<PlayableDirector> m_motion;
  std::vector<AnimatorWay> m_ways;
  // Says what the state means, for those who wait for it: "shown", "hidden".
  std::string m_mark;
  // A motion that plays already, because the state before has the same, goes on from where it is.
  bool m_doNotInterruptWithSelf = false;
};

// What a component beside an animator is, beside its own class, to hear where the animator goes.
class AnimatorListener {
 public:
  virtual void animatorEntered(const AnimatorState& state) = 0;
  virtual void animatorLeft(const AnimatorState& /*state*/) {}

 protected:
  ~AnimatorListener() = default;
};

// Shows its object in one of several states, and finds its way between them by named values that the game
// sets. It begins with its first state whenever it is switched on. All values stay while it is off, and
// triggers wait: what was set on a hidden object shows when that appears. A value that no state asks for may
// be set all the same.
class Animator final : public Component {
 public:
  static const ComponentType Type;

  std::vector<AnimatorParameter> m_parameters;
  std::vector<AnimatorState> m_states;
  // Ways that are open from every state.
  std::vector<AnimatorWay> m_fromAnywhere;
  float m_speed = 1;

  bool has(std::string_view parameter) const;
  bool getBool(std::string_view parameter) const { return get(parameter) != 0; }
  int32_t getInteger(std::string_view parameter) const { return int32_t(get(parameter)); }
  float getFloat(std::string_view parameter) const { return get(parameter); }
  void setBool(std::string_view parameter, bool value) { set(parameter, value); }
  void setInteger(std::string_view parameter, int32_t value) { set(parameter, float(value)); }
  void setFloat(std::string_view parameter, float value) { set(parameter, value); }
  // Stays set until a way has needed it.
  void setTrigger(std::string_view parameter) { set(parameter, 1); }
  void resetTrigger(std::string_view parameter) { set(parameter, 0); }
  void resetTriggers();
  // Every value to its default, then the trigger "Reset".
  void resetParameters();

  // Goes there at once, or as soon as the animator is on. The motion begins that far on its way, from 0 to 1:
  // for what is to stand there as if it had moved long ago.
  void play(std::string_view state, float normalizedTime = 0);
  // Forgets what play() asked for while the animator is off.
  void clearState();
  // Null while the animator is off.
  const AnimatorState* state() const { return m_state; }

  // Stays in its state, whose motion stands still; what is set waits.
  void setResting(bool rests);
  bool isResting() const { return m_isResting; }

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  struct Value {
    std::string name;
    float value;
  };

  bool isTrigger(std::string_view parameter) const;
  float get(std::string_view parameter) const;
  void set(std::string_view parameter, float value);
  void update() override;
  const AnimatorWay* findOpenWay() const;
  bool holds(const AnimatorWay& way) const;
  void enter(const AnimatorState& state, float normalizedTime);
  void leave(const AnimatorState* next = nullptr);

  std::vector<Value> m_values;
  std::string m_requested;
  float m_requestedTime = 0;
  const AnimatorState* m_state = nullptr;
  bool m_isResting = false;
  bool m_isMotionHeld = false;
};

}  // namespace engine
