#pragma once

#include <utility>

namespace mirrowen {

// Hands conditions something that they can't find on their own, for as long as this object lives: whoever
// schedules a notification lets them measure from its event.
//
//   ConditionContextObject<IDurationSourceTarget> source(event);
//   resolver.Resolve(conditions, ResolveLogic::All);
template <class T>
class ConditionContextObject {
 public:
  explicit ConditionContextObject(T& object) : m_before(std::exchange(s_current, &object)) {}
  ConditionContextObject(const ConditionContextObject&) = delete;
  ~ConditionContextObject() { s_current = m_before; }

  // The object of that type, or null.
  static T* Get() { return s_current; }

 private:
  static inline T* s_current = nullptr;
  T* m_before;
};

}  // namespace mirrowen
