#pragma once

#include <algorithm>
#include <vector>

#include "engine/Object.h"

namespace engine {

// Something that others listen to. Every listener names its owner:
//
//   button.clicked.add(*this, [this] { close(); });
//
// A listener whose owner is gone is skipped and dropped. Raising walks the listeners as they were when it
// began: a listener may remove itself, add others or free the sender; one removed meanwhile still hears this
// event.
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
    List& list = changeable();
    std::erase_if(list.listeners, [](const auto& l) { return !l->owner; });
    list.listeners.push_back(std::move(listener));
  }

  void remove(const Object& owner) {
    if (m_list)
      std::erase_if(changeable().listeners, [&](const auto& l) { return !l->owner || l->owner == &owner; });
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

 private:
  struct Listener : Object {
    virtual void call(Args... args) = 0;
    Weak<const Object> owner;
  };
  struct List : Object {
    std::vector<Ref<Listener>> listeners;
  };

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
