#pragma once

#include <algorithm>
#include <vector>

#include "engine/entities/Entity.h"

namespace engine {

// What became of a component. Each side is null for none, and for a component of another class than asked
// for.
class ComponentChange {
 public:
  ComponentChange(AnyComponent* previous, AnyComponent* current) : m_previous(previous), m_current(current) {}

  template <class C>
  C* previous() const {
    return dynamic_cast<C*>(m_previous);
  }
  template <class C>
  C* current() const {
    return dynamic_cast<C*>(m_current);
  }
  bool isReplaced() const { return m_previous && m_current; }

 private:
  AnyComponent* m_previous;
  AnyComponent* m_current;
};

struct ComponentListener : Object {
  virtual void hear(Entity& entity, const ComponentChange& change) = 0;
  Weak<const Object> owner;
};
using ComponentListeners = std::vector<Ref<ComponentListener>>;

// Used like an Event<E&, const ComponentChange&>. It differs where a listener changes the entity that it
// hears of: the others hear of the first change before the second is made. An error in a listener stops
// nobody else.
template <class E>
class ComponentEvent {
 public:
  explicit ComponentEvent(ComponentListeners& listeners) : m_listeners(&listeners) {}

  template <class F>
  void add(const Object& owner, F function) const {
    struct Call final : ComponentListener {
      explicit Call(F f) : function(std::move(f)) {}
      void hear(Entity& entity, const ComponentChange& change) override {
        function(static_cast<E&>(entity), change);
      }
      F function;
    };
    Ref<ComponentListener> listener = make<Call>(std::move(function));
    listener->owner = Weak<const Object>(&owner);
    std::erase_if(*m_listeners, [](const auto& l) { return !l->owner; });
    m_listeners->push_back(std::move(listener));
  }
  void remove(const Object& owner) const {
    std::erase_if(*m_listeners, [&](const auto& l) { return !l->owner || l->owner == &owner; });
  }

 private:
  ComponentListeners* m_listeners;
};

// Takes entities with all of some components, at least one of others and none of a third kind.
struct EntityMatcher {
  ComponentSet all, any, none;

  bool matches(const ComponentSet& has) const {
    return (has & all) == all && (any.none() || (has & any).any()) && (has & none).none();
  }
  bool matches(const Entity& entity) const { return matches(entity.components()); }
  friend bool operator==(const EntityMatcher&, const EntityMatcher&) = default;
};

// Matcher<GameEntity>().AllOf<View, GridPosition>().NoneOf<Dead>()
template <class E>
struct Matcher : EntityMatcher {
  template <class... C>
  Matcher AllOf() {
    (all.set(E::template indexOf<C>()), ...);
    return *this;
  }
  template <class... C>
  Matcher AnyOf() {
    (any.set(E::template indexOf<C>()), ...);
    return *this;
  }
  Matcher AnyOf(const ComponentSet& components) {
    any |= components;
    return *this;
  }
  template <class... C>
  Matcher NoneOf() {
    (none.set(E::template indexOf<C>()), ...);
    return *this;
  }
};

// The part of a group that needs no type.
class GroupBase : public Object {
 public:
  explicit GroupBase(const EntityMatcher& matcher) : matcher(matcher) {}
  GroupBase(const GroupBase&) = delete;

  const EntityMatcher matcher;
  size_t count() const { return m_entities.size(); }

 protected:
  friend class EntityContextBase;

  std::vector<Entity*> m_entities;  // in the order in which they came
  ComponentListeners m_addedListeners, m_removedListeners;
};

template <class E, class Pointer>
std::vector<E*> copyAs(const std::vector<Pointer>& entities) {
  std::vector<E*> copy;
  copy.reserve(entities.size());
  for (const Pointer& entity : entities) copy.push_back(static_cast<E*>(&*entity));
  return copy;
}

// The entities that a matcher takes, up to date at any time. It lasts as long as its context.
template <class E>
class Group final : public GroupBase {
 public:
  using GroupBase::GroupBase;

  // An entity came or went, with the change that made it so. To replace a component makes its entity go and
  // come again.
  const ComponentEvent<E> onEntityAdded{m_addedListeners}, onEntityRemoved{m_removedListeners};

  // As they are now: who walks them may change the group.
  std::vector<E*> GetEntities() const { return copyAs<E>(m_entities); }
  // The one that came first, or null.
  E* GetSingleEntity() const { return count() ? static_cast<E*>(m_entities.front()) : nullptr; }
};

}  // namespace engine
