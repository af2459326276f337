#pragma once

#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The base of every event that travels between the game's parts. Events are plain values, made where they are
// sent: bus.Dispatch(GameDayCompleted{{}, day});
struct IEvent {};

// A bus for typed events. Listeners hear exactly the class they were added for, in the order in which they
// were added, before Dispatch returns; then the nested buses get the event. The board's and the meta game's
// bus nest the shell's, so what happens there is heard in the shell, and not the other way round.
class EventDispatcher : public Object {
 public:
  template <class T, class Listener>
  void Add(const Object& owner, Listener listener) {
    listeners(typeid(T)).add(owner, [listener = std::move(listener)](const IEvent& event) mutable {
      listener(static_cast<const T&>(event));
    });
  }
  // Removes all that the owner added for T. A class that must not end what its base listens to adds its own
  // listeners in the name of a member.
  template <class T>
  void Remove(const Object& owner) {
    listeners(typeid(T)).remove(owner);
  }
  // The class that counts is the one named by the call, whatever the event derives from it.
  template <class T>
  void Dispatch(const T& event) {
    dispatch(typeid(T), event);
  }

  // Drops all listeners. The nested buses go on hearing.
  void Clear() { m_listeners.clear(); }
  // The number of event classes that somebody listens to.
  int32_t listenersCount() const;

  void AddDispatcher(EventDispatcher& nested);
  void RemoveDispatcher(EventDispatcher& nested);

 private:
  Event<const IEvent&>& listeners(std::type_index type);
  void dispatch(std::type_index type, const IEvent& event);

  std::unordered_map<std::type_index, Event<const IEvent&>> m_listeners;
  std::vector<Weak<EventDispatcher>> m_nestedDispatchers;
};

}  // namespace mirrowen
