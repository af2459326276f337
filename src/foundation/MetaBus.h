#pragma once

#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"

namespace mirrowen {

// The bus on which the meta game and its boards tell each other what happens; null while there is none.
inline EventDispatcher* metaBus() { return Injection::Get<EventDispatcher>(InjectionContext::Meta); }

template <class T>
void tellMeta(const T& event) {
  if (EventDispatcher* bus = metaBus()) bus->Dispatch(event);
}

// hearMeta<OrderCompletedEvent>(*this, [this](const OrderCompletedEvent& event) { … });
template <class T, class Listener>
void hearMeta(const Object& owner, Listener listener) {
  if (EventDispatcher* bus = metaBus()) bus->Add<T>(owner, std::move(listener));
}

}  // namespace mirrowen
