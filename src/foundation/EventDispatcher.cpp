/*
 * Raises an event for the listeners filed under its exact type, then hands it with that type to
 * each nested bus, which does the same in turn.
 */
#include "foundation/EventDispatcher.h"

#include <algorithm>

#include "foundation/CollectionUtil.h"

namespace mirrowen {

int32_t EventDispatcher::listenersCount() const {
  // Add and Remove both create the entry for their type, so some entries may have no listener.
  return int32_t(std::ranges::count_if(m_listeners, [](const auto& entry) { return !entry.second.empty(); }));
}

void EventDispatcher::AddDispatcher(EventDispatcher& nested) {
  if (!contains(m_nestedDispatchers, &nested)) {
    m_nestedDispatchers.push_back(&nested);
  }
}

void EventDispatcher::RemoveDispatcher(EventDispatcher& nested) {
  std::erase_if(m_nestedDispatchers, [&](const auto& dispatcher) { return dispatcher == &nested; });
}

Event<const IEvent&>& EventDispatcher::listeners(std::type_index type) { return m_listeners[type]; }

void EventDispatcher::dispatch(std::type_index type, const IEvent& event) {
  const Weak<EventDispatcher> self(this);  // a listener may end the module that owns this bus
  const auto listeners = m_listeners.find(type);
  if (listeners != m_listeners.end()) listeners->second.raise(event);
  // The size is read anew each round, since a listener may add or remove buses meanwhile.
  for (size_t i = 0; self && i < m_nestedDispatchers.size(); ++i) {
    if (m_nestedDispatchers[i]) m_nestedDispatchers[i]->dispatch(type, event);
  }
}

}  // namespace mirrowen
