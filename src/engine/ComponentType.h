#pragma once

// What a template may say about a component: its fields by name, and the methods that a button of it may
// call. Each component that stands in templates declares in its class
//
//   static const ComponentType Type;
//
// and in its .cpp, after the class that it builds on, the fields and, where there are some, the methods:
//
//   COMPONENT_TYPE(Slider, Component, (m_value, m_min, m_max, m_handle))
//   SCREEN_TYPE(ShopPopup, Popup, (m_title, m_items), (Close, OnBuyClicked))
//
// A SCREEN_TYPE relies on its parts: a template that names one of them nowhere has a mistake.
//
// That makes it known to templates: componentTypes() has all that the program is linked with. A loader finds
// all fields of a type by walking `base`, looks at the kind of a field's type, and writes a value of the C++
// type that the kind stands for into `field.in(&component)`. What the kinds leave out the game adds by
// specialising ValueTypeOf.

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/EnumNames.h"
#include "engine/Guid.h"
#include "engine/Math.h"
#include "engine/SceneObject.h"

namespace engine {

class Font;
class Picture;
class Shapes;

enum class ValueKind : uint8_t {
  Bool,
  Int32,  // int32_t, or an enumeration of that size, whose values `enumerator` names
  Float,
  Text,      // std::string
  Floats,    // `count` floats: vectors, colours, rectangles
  Integers,  // `count` int32_t
  Guid,
  Picture,    // Ref<Picture>
  Font,       // Ref<Font>
  Shapes,     // Ref<Shapes>
  Object,     // Weak<SceneObject>
  Component,  // Weak<T>; `bind` and `add` know T
  Template,   // TemplateOf<T>
  Call,       // ComponentCall
  Struct,     // a plain struct with `fields` of its own
  List,       // std::vector of `element`
  Other,      // a type of the game, which `read` knows
};

struct ComponentField;
struct ComponentType;

struct ValueType {
  ValueKind kind;
  uint8_t count = 1;
  std::string_view (*enumerator)(int32_t) = nullptr;
  std::span<const ComponentField> fields{};
  // Points the field at the first T on an object; false when it has none.
  bool (*bind)(void* field, const SceneObject& object) = nullptr;
  // Adds a T to an object; null for classes that stand for several.
  Component& (*add)(SceneObject& object) = nullptr;
  // T's, where it has one.
  const ComponentType* component = nullptr;
  const ValueType* element = nullptr;
  // Adds an element to a list and returns it.
  void* (*append)(void* list) = nullptr;
  // Sets the field to what a text says, or JSON where it is more than a text; false when it can't.
  bool (*read)(void* field, const std::string& text) = nullptr;
};

struct ComponentField {
  std::string_view name;
  const ValueType* type;
  size_t offset;

  // Of a component, or of the struct that holds the field.
  void* in(void* owner) const { return static_cast<char*>(owner) + offset; }
};

struct ComponentMethod {
  std::string_view name;
  void (*call)(Component& component);
};

struct ComponentType {
  std::string_view name;
  const ComponentType* base;
  std::span<const ComponentField> fields;
  std::span<const ComponentMethod> methods;
  // Null for classes that only others build on.
  Component& (*add)(SceneObject& object);
  bool needsAllParts;

  const ComponentField* field(std::string_view name) const;
  const ComponentMethod* method(std::string_view name) const;
};

// By name.
std::unordered_map<std::string_view, const ComponentType*>& componentTypes();
bool makeKnown(const ComponentType& type);

// A method of some component, chosen in a template. Who reads it can see what it would do.
struct ComponentCall {
  Weak<Component> target;
  std::string method;
  void (*call)(Component& component) = nullptr;

  void operator()() const {
    if (target && call) call(*target);
  }
};

template <class T>
struct ValueTypeOf;

#define ENGINE_VALUE_TYPE(Type, ...)                         \
  template <>                                                \
  struct ValueTypeOf<Type> {                                 \
    static constexpr ValueType type{ValueKind::__VA_ARGS__}; \
  };
ENGINE_VALUE_TYPE(bool, Bool)
ENGINE_VALUE_TYPE(int32_t, Int32)
ENGINE_VALUE_TYPE(float, Float)
ENGINE_VALUE_TYPE(std::string, Text)
ENGINE_VALUE_TYPE(Vector2, Floats, 2)
ENGINE_VALUE_TYPE(Vector3, Floats, 3)
ENGINE_VALUE_TYPE(Vector4, Floats, 4)
ENGINE_VALUE_TYPE(Color, Floats, 4)
ENGINE_VALUE_TYPE(Rect, Floats, 4)
ENGINE_VALUE_TYPE(Vector2Int, Integers, 2)
ENGINE_VALUE_TYPE(RectInt, Integers, 4)
ENGINE_VALUE_TYPE(Guid, Guid)
ENGINE_VALUE_TYPE(Ref<Picture>, Picture)
ENGINE_VALUE_TYPE(Ref<Font>, Font)
ENGINE_VALUE_TYPE(Ref<Shapes>, Shapes)
ENGINE_VALUE_TYPE(Weak<SceneObject>, Object)
ENGINE_VALUE_TYPE(ComponentCall, Call)
#undef ENGINE_VALUE_TYPE

template <class E>
requires std::is_enum_v<E>
struct ValueTypeOf<E> {
  static_assert(sizeof(E) == sizeof(int32_t));
  static constexpr ValueType type{ValueKind::Int32, 1, enumName<E>};
};

template <class T>
constexpr auto componentAdder() -> Component& (*)(SceneObject&) {
  if constexpr (std::is_default_constructible_v<T>) {
    return [](SceneObject& object) -> Component& { return object.add<T>(); };
  } else {
    return nullptr;
  }
}

template <class T>
constexpr const ComponentType* componentTypeOf() {
  if constexpr (requires { T::Type; }) {
    return &T::Type;
  } else {
    return nullptr;
  }
}

template <class T>
requires(!std::is_same_v<T, SceneObject>) struct ValueTypeOf<Weak<T>> {
  static constexpr ValueType type{.kind = ValueKind::Component,
                                  .bind =
                                      [](void* field, const SceneObject& object) {
                                        T* found = object.find<T>();
                                        *static_cast<Weak<T>*>(field) = found;
                                        return found != nullptr;
                                      },
                                  .add = componentAdder<T>(),
                                  .component = componentTypeOf<T>()};
};

template <class T>
struct ValueTypeOf<std::vector<T>> {
  static constexpr ValueType type{
      .kind = ValueKind::List, .element = &ValueTypeOf<T>::type, .append = [](void* list) -> void* {
        return &static_cast<std::vector<T>*>(list)->emplace_back();
      }};
};

template <class Base>
constexpr const ComponentType* componentBase() {
  if constexpr (std::is_same_v<Base, Component>) {
    return nullptr;
  } else {
    return &Base::Type;
  }
}

template <class Entry, class... E>
constexpr std::array<Entry, sizeof...(E)> componentTable(E... entries) {
  return {entries...};
}

#define COMPONENT_TYPE(...) ENGINE_TYPE(false, __VA_ARGS__)
#define SCREEN_TYPE(...) ENGINE_TYPE(true, __VA_ARGS__)
#define ENGINE_TYPE(needsAllParts, Class, Base, fields, ...)                                               \
  struct Class##Tables {                                                                                   \
    using Self = Class;                                                                                    \
    static constexpr auto fieldTable =                                                                     \
        ::engine::componentTable<::engine::ComponentField>(ENGINE_EACH(ENGINE_FIELD, ENGINE_LIST fields)); \
    static constexpr auto methodTable = ::engine::componentTable<::engine::ComponentMethod>(               \
        __VA_OPT__(ENGINE_EACH(ENGINE_METHOD, ENGINE_LIST __VA_ARGS__)));                                  \
  };                                                                                                       \
  constinit const ::engine::ComponentType Class::Type{#Class,                                              \
                                                      ::engine::componentBase<Base>(),                     \
                                                      Class##Tables::fieldTable,                           \
                                                      Class##Tables::methodTable,                          \
                                                      ::engine::componentAdder<Class>(),                   \
                                                      needsAllParts};                                      \
  static const bool is##Class##Known = ::engine::makeKnown(Class::Type);

// For a plain struct that is a field, or a list of fields, of components; in the namespace `engine`.
#define COMPONENT_STRUCT(Class, ...)                                                  \
  template <>                                                                         \
  struct ValueTypeOf<Class> {                                                         \
    using Self = Class;                                                               \
    static constexpr auto fieldTable =                                                \
        componentTable<ComponentField>(ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__));       \
    static constexpr ValueType type{.kind = ValueKind::Struct, .fields = fieldTable}; \
  };

#define ENGINE_FIELD(member)                                                                 \
  ::engine::ComponentField {                                                                 \
#member, &::engine::ValueTypeOf < decltype(Self::member)> ::type, offsetof(Self, member) \
  }
#define ENGINE_METHOD(method)                                                \
  ::engine::ComponentMethod {                                                \
#method, [](::engine::Component & c) { static_cast<Self&>(c).method(); } \
  }

// ENGINE_EACH(macro, a, b, c) gives macro(a), macro(b), macro(c), for up to 250 names.
#define ENGINE_LIST(...) __VA_ARGS__
#define ENGINE_EACH(macro, ...) __VA_OPT__(ENGINE_SCAN(ENGINE_STEP(macro, __VA_ARGS__)))
#define ENGINE_STEP(macro, name, ...) \
  macro(name) __VA_OPT__(, ENGINE_AGAIN ENGINE_NONE()()(macro, __VA_ARGS__))
#define ENGINE_AGAIN() ENGINE_STEP
#define ENGINE_NONE()
#define ENGINE_SCAN(...) ENGINE_SCAN4(ENGINE_SCAN4(ENGINE_SCAN4(ENGINE_SCAN4(__VA_ARGS__))))
#define ENGINE_SCAN4(...) ENGINE_SCAN3(ENGINE_SCAN3(ENGINE_SCAN3(ENGINE_SCAN3(__VA_ARGS__))))
#define ENGINE_SCAN3(...) ENGINE_SCAN2(ENGINE_SCAN2(ENGINE_SCAN2(ENGINE_SCAN2(__VA_ARGS__))))
#define ENGINE_SCAN2(...) ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(__VA_ARGS__))))
#define ENGINE_SCAN1(...) __VA_ARGS__

}  // namespace engine
