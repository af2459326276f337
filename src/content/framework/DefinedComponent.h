#pragma once

#include <optional>
#include <stdexcept>

#include "content/framework/EntityDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// A component of a running entity that was made from content. It is bound to its component definition and
// reads its values there; what happens in the game can set a value for this one entity:
//
//   if (powerup.triggerOnSpawn()) powerup.triggerOnSpawn = false;
//
// Reset makes it like new: without a definition, and with nothing left of what the game has set.
class AbstractDefinedComponent {
 public:
  virtual ~AbstractDefinedComponent() = default;

  // Null for a component that the game made without content.
  const AbstractComponentDefinition* definition() const { return m_definition.get(); }
  // Throws when the definition is another component's.
  virtual void SetDefinition(const AbstractComponentDefinition* definition) = 0;
  virtual void Reset() = 0;

 protected:
  Ref<const AbstractComponentDefinition> m_definition;
};

// The base of a component class, which holds the record of its definition as the nested class Definition.
template <class Component>
class DefinedComponent : public AbstractDefinedComponent {
 public:
  void SetDefinition(const AbstractComponentDefinition* definition) override {
    if (definition && !definition->recordType().isA(Component::Definition::Record)) {
      throw std::logic_error(std::string(definition->recordType().name) + " defines another component");
    }
    m_definition = Ref<const AbstractComponentDefinition>(definition);
  }
  void Reset() override { static_cast<Component&>(*this) = Component(); }
};

// How an entity's own value is kept, by the type of the definition's field.
template <class T>
struct OwnValue {
  using Type = std::optional<T>;
};
template <class T>
struct OwnValue<Ref<T>> {
  using Type = Ref<T>;
};
template <class T>
struct OwnValue<VeskItemReference<T>> {
  using Type = Weak<T>;
};

template <auto field>
class Override;

// A value of a component: the entity's own where the game has set one, else the definition's. Declared with
// the field, Override<&Definition::m_energyCost> energyCost{*this}. Records and referenced rows read as
// pointers; an own one that is null, or whose row is gone, counts as not set.
template <class Definition, class T, T Definition::*field>
class Override<field> {
 public:
  using Own = typename OwnValue<T>::Type;

  explicit Override(const AbstractDefinedComponent& component) : m_component(component) {}
  Override(const Override&) = delete;
  // For a reset: takes the other's value, but stays with its component.
  Override& operator=(const Override& other) {
    m_own = other.m_own;
    return *this;
  }
  Override& operator=(Own value) {
    m_own = std::move(value);
    return *this;
  }

  decltype(auto) operator()() const {
    const auto* definition = static_cast<const Definition*>(m_component.definition());
    if constexpr (std::is_same_v<Own, std::optional<T>>) {
      if (!m_own && !definition) throw std::logic_error("a component without a definition lacks a value");
      return m_own ? *m_own : definition->*field;
    } else {
      return m_own || !definition ? m_own.get() : authored(definition->*field);
    }
  }

 private:
  template <class Row>
  static Row* authored(const Ref<Row>& record) {
    return record.get();
  }
  template <class Row>
  static Row* authored(const VeskItemReference<Row>& reference) {
    return reference.value();
  }

  const AbstractDefinedComponent& m_component;
  Own m_own;
};

}  // namespace mirrowen
