#pragma once

#include <array>
#include <bitset>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/Event.h"

namespace engine {

class EntityContextBase;

// Keeps an entity past a call.
template <class E>
using EntityHandle = Weak<E>;

// A component of any class, as an entity holds it. dynamic_cast leads to the class, or to an interface of it.
struct AnyComponent {
  virtual ~AnyComponent() = default;
};

template <class C>
struct ComponentBox final : AnyComponent, C {
  template <class... Values>
  explicit ComponentBox(Values&&... values) : C{std::forward<Values>(values)...} {}
};

constexpr size_t maxComponents = 96;
using ComponentSet = std::bitset<maxComponents>;

class Entity : public Object {
 public:
  // Raised once, while the entity can still be read.
  Event<Entity&> onDestroyed;

  // Counts the entities of a context from 0.
  int32_t creationIndex() const { return m_creationIndex; }
  // False once a destroyed entity begins to lose its components. It takes no new ones.
  bool isEnabled() const { return m_enabled; }

  const ComponentSet& components() const { return m_has; }
  bool has(size_t index) const { return m_has[index]; }
  // Null when the entity lacks it.
  AnyComponent* component(size_t index) const { return m_components[index].get(); }
  void remove(size_t index);
  // The components that are a T, which may be an interface, in the order of their indices.
  template <class T>
  std::vector<T*> all() const {
    std::vector<T*> all;
    for (const auto& component : m_components) {
      if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    }
    return all;
  }

  void Destroy();

 protected:
  void put(size_t index, std::unique_ptr<AnyComponent> component);
  void tellAgain(size_t index);
  [[noreturn]] void refuse(const char* reason, const std::type_info& component) const;

 private:
  friend class EntityContextBase;

  EntityContextBase* m_context = nullptr;
  int32_t m_creationIndex = -1;
  bool m_enabled = true;
  bool m_ending = false;
  ComponentSet m_has;
  std::array<std::unique_ptr<AnyComponent>, maxComponents> m_components;
};

// An entity that may carry the components C, whose order gives their indices. The list may declare them: who
// only asks whether an entity has a component needs no header of it.
//
// What changes an entity returns no component: by then somebody who heard of it may have taken it away again.
template <class... C>
class EntityWith : public Entity {
  static_assert(sizeof...(C) <= maxComponents);

 public:
  template <class T>
  static constexpr size_t indexOf() {
    static_assert((std::is_same_v<T, C> || ...), "these entities never have this component");
    constexpr bool same[] = {std::is_same_v<T, C>...};
    size_t index = 0;
    while (!same[index]) ++index;
    return index;
  }
  // Calls function.operator()<T>(index) for each: what content finds by index or by name is a table made so.
  template <class F>
  static void eachComponent(F function) {
    size_t index = 0;
    (function.template operator()<C>(index++), ...);
  }
  template <class Interface>
  static ComponentSet implementing() {
    ComponentSet set;
    eachComponent([&]<class T>(size_t index) { set[index] = std::is_base_of_v<Interface, T>; });
    return set;
  }

  using Entity::has;
  using Entity::remove;

  template <class T>
  bool has() const {
    return has(indexOf<T>());
  }
  // Null when the entity lacks it.
  template <class T>
  T* find() const {
    static_assert(sizeof(T) > 0, "include the component's header");
    return static_cast<ComponentBox<T>*>(component(indexOf<T>()));
  }
  template <class T>
  T& get() const {
    if (!has<T>()) refuse("lacks", typeid(T));
    return *find<T>();
  }

  template <class T, class... Values>
  void add(Values&&... values) {
    if (has<T>()) refuse("already has", typeid(T));
    set<T>(std::forward<Values>(values)...);
  }
  // Adds the component, or replaces the one that is there. A flag that is there stays, and nobody hears of
  // it.
  template <class T, class... Values>
  void set(Values&&... values) {
    if (std::is_empty_v<T> && has<T>()) return;
    set(std::make_unique<ComponentBox<T>>(std::forward<Values>(values)...));
  }
  // For a component that takes more than values to set up: the box of a T is a T.
  template <class T>
  void set(std::unique_ptr<ComponentBox<T>> component) {
    put(indexOf<T>(), std::move(component));
  }
  // Nobody hears of it when it is so already.
  template <class T>
  void setFlag(bool present) {
    if (present != has<T>()) present ? set<T>() : remove<T>();
  }
  template <class T>
  void remove() {
    remove(indexOf<T>());
  }
  // Tells of a component that was changed in place, as if it had been replaced.
  template <class T>
  void announce() {
    tellAgain(indexOf<T>());
  }
};

}  // namespace engine
