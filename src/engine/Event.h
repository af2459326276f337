#pragma once

#include <vector>

#include "engine/Object.h"

namespace engine {

// Writes the error that is being handled to the console.
void reportError();

// Who listens to an event, whatever it tells.
class EventBase {
 public:
  void remove(const Object& owner);
  void clear() { m_list.reset(); }
  bool empty() const;

 protected:
  struct Listener : Object {
    bool hears() const { return owner && owner->m_hearing == hearing; }

    Weak<const Object> owner;
    uint16_t hearing;
  };
  struct List : Object {
    std::vector<Ref<Listener>> listeners;
  };

  void add(const Object& owner, Ref<Listener> listener);

  Ref<List> m_list;

 private:
  std::vector<Ref<Listener>> takeOut(const Object* owner);
  List& changeable();
};

// Something that others listen to. Every listener names its owner:
//
//   button.clicked.add(*this, [this] { close(); });
//
// A listener whose owner is gone is skipped and dropped, and so are all of an owner who says stopListening():
// nobody has to take them away one by one. Who comes by here more than once says set(), and hears it once all
// the same. remove() is for those who stop hearing one sender and keep the others.
//
// Raising walks the listeners as they were when it began: a listener may remove itself, add others or free
// the sender; one removed meanwhile still hears this event, so it has to look whether it still cares.
template <class... Args>
class Event : public EventBase {
 public:
  template <class F>
  void add(const Object& owner, F function) {
    struct Call final : Callable {
      explicit Call(F f) : function(std::move(f)) {}
      void call(Args... args) override { function(args...); }
      F function;
    };
    EventBase::add(owner, make<Call>(std::move(function)));
  }
  // In place of all that the owner has added here.
  template <class F>
  void set(const Object& owner, F function) {
    remove(owner);
    add(owner, std::move(function));
  }

  void raise(Args... args) const {
    if (!m_list) return;
    // Adding and removing copy a list that is being walked, so holding it is all the snapshot there is.
    Ref<List> snapshot = m_list;
    for (const Ref<Listener>& listener : snapshot->listeners) {
      if (listener->hears()) static_cast<Callable&>(*listener).call(args...);
    }
  }

  // For what is told only once, or to many who have nothing to do with each other: an error of one listener
  // goes to the console, and the others hear all the same.
  void tell(Args... args) const {
    if (!m_list) return;
    Ref<List> snapshot = m_list;
    for (const Ref<Listener>& listener : snapshot->listeners) {
      try {
        if (listener->hears()) static_cast<Callable&>(*listener).call(args...);
      } catch (...) {
        reportError();
      }
    }
  }

 private:
  struct Callable : Listener {
    virtual void call(Args... args) = 0;
  };
};

}  // namespace engine
