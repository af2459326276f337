#include "engine/Event.h"

#include <algorithm>

namespace engine {

void EventBase::add(const Object& owner, Ref<Listener> listener) {
  listener->owner = Weak<const Object>(&owner);
  listener->hearing = owner.m_hearing;
  const auto gone = takeOut(nullptr);
  changeable().listeners.push_back(std::move(listener));
}

void EventBase::remove(const Object& owner) { const auto gone = takeOut(&owner); }

bool EventBase::empty() const {
  return !m_list || std::ranges::none_of(m_list->listeners, [](const auto& l) { return l->hears(); });
}

// Takes out those of the owner, and of all who are gone. What a listener owns may listen here too, and stop
// as it goes: it is freed when the list is whole again.
std::vector<Ref<EventBase::Listener>> EventBase::takeOut(const Object* owner) {
  std::vector<Ref<Listener>> gone;
  if (!m_list) return gone;
  auto& listeners = changeable().listeners;
  for (Ref<Listener>& listener : listeners) {
    if (!listener->hears() || listener->owner == owner) gone.push_back(std::move(listener));
  }
  if (!gone.empty()) std::erase(listeners, nullptr);
  return gone;
}

EventBase::List& EventBase::changeable() {
  if (!m_list) {
    m_list = make<List>();
  } else if (m_list->owners() > 1) {
    Ref<List> copy = make<List>();
    copy->listeners = m_list->listeners;
    m_list = std::move(copy);
  }
  return *m_list;
}

}  // namespace engine
