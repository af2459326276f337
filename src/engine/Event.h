#pragma once

#include <algorithm>
#include <vector>

#include "engine/Object.h"

namespace engine {

// Writes the error that is being handled to the console.
void reportError();

// Something that others listen to. Every listener names its owner:
//
//   button.clicked.add(*this, [this] { close(); });
//
// A listener whose owner is gone is skipped and dropped. Raising walks the listeners as they were when it
// began: a listener may remove itself, add others or free the sender; one removed meanwhile still hears this
// event, so it has to look whether it still cares.
template <class... Args>
class Event {
 public:
  template <class F>
  void add(const Object& owner, F function) {
    struct Call final : Listener {
      explicit Call(F f) : function(std::move(f)) {}
      void call(Args... args) override { function(args...); }
      F function;
    };
    Ref<Listener> listener = make<Call>(std::move(function));
    listener->owner = Weak<const Object>(&owner);
    const auto gone = takeOut([](const Listener& l) { return !l.owner; });
    changeable().listeners.push_back(std::move(listener));
  }

  void remove(const Object& owner) {
    const auto gone = takeOut([&](const Listener& l) { return !l.owner || l.owner == &owner; });
  }

  void clear() { m_list.reset(); }

  bool empty() const {
    return !m_list || std::none_of(m_list->listeners.begin(), m_list->listeners.end(), [](const auto& l) {
      return bool(l->owner);
    });
  }

  void raise(Args... args) const {
    if (!m_list) return;
    // Adding and removing copy a list that is being walked, so holding it is all the snapshot there is.
    Ref<List> snapshot = m_list;
    for (const Ref<Listener>& listener : snapshot->listeners) {
      if (listener->owner) listener->call(args...);
    }
  }

  // For what is told only once, or to many who have nothing to do with each other: an error of one listener
  // goes to the console, and the others hear all the same.
  void tell(Args... args) const {
    if (!m_list) return;
    Ref<List> snapshot = m_list;
    for (const Ref<Listener>& listener : snapshot->listeners) {
      try {
        if (listener->owner) listener->call(args...);
      } catch (...) {
        reportError();
      }
    }
  }

 private:
  struct Listener : Object {
    virtual void call(Args... args) = 0;
    Weak<const Object> owner;
  };
  struct List : Object {
    std::vector<Ref<Listener>> listeners;
  };

  // What a listener owns may listen here too, and stop as it goes: it is freed when the list is whole again.
  template <class IsGone>
  std::vector<Ref<Listener>> takeOut(IsGone isGone) {
    std::vector<Ref<Listener>> gone;
    if (!m_list) return gone;
    auto& listeners = changeable().listeners;
    for (Ref<Listener>& listener : listeners) {
      if (isGone(*listener)) gone.push_back(std::move(listener));
    }
    if (!gone.empty()) std::erase(listeners, nullptr);
    return gone;
  }

  List& changeable() {
    if (!m_list) {
      m_list = make<List>();
    } else if (m_list->owners() > 1) {
      Ref<List> copy = make<List>();
      copy->listeners = m_list->listeners;
      m_list = std::move(copy);
    }
    return *m_list;
  }

  Ref<List> m_list;
};

}  // namespace engine
