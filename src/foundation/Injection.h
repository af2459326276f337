#pragma once

#include <cstdint>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// The shared objects of one context. Each is found only under the very type it was mapped to, never under a
// base.
class InjectionProvider {
 public:
  // The last mapped goes first: what an object was built on outlives it.
  ~InjectionProvider();

  // The context owns the instance from here on. A type that has one keeps it, and an error is logged.
  template <class T, class U>
  void Map(const Ref<U>& instance) {
    T* mapped = instance.get();
    map(typeid(T), instance, const_cast<std::remove_const_t<T>*>(mapped));
  }
  // Lets go of the instance, so that another can take its place. One that somebody else holds lives on.
  template <class T>
  void Unmap() {
    unmap(typeid(T));
  }

  template <class T>
  T* GetMapping() const {
    return static_cast<T*>(find(typeid(T)));
  }

 private:
  struct Mapping {
    Object* owner;
    void* instance;
  };

  void map(const std::type_info& type, const Ref<Object>& owner, void* instance);
  void unmap(const std::type_info& type);
  void* find(const std::type_info& type) const;

  std::vector<Ref<Object>> m_owned;
  std::unordered_map<std::type_index, Mapping> m_mappedInstances;
};

// Where managers, controllers and models find each other:
//
//   Injection::Map<IGridHandler>(InjectionContext::Gameplay, gridHandler);
//   …
//   Injection::Need<CurrencyManager>().Spend(price);            // it is there while the game is played
//   if (auto* board = Injection::Get<IGridHandler>()) board->…  // only while a board is open
//
// A context comes into being when it is first used.
class Injection {
 public:
  static constexpr int32_t MaxProviderCount = 8;

  // Where a T lives: in the context that it names itself, T::Context, or else in the shell's.
  template <class T>
  static constexpr InjectionContext contextOf() {
    static_assert(sizeof(T) > 0, "include its header: it may name its context");
    if constexpr (requires { T::Context; }) {
      return T::Context;
    } else {
      return InjectionContext::Shell;
    }
  }

  // Null for a number out of range, and after Disable for a context that is not there.
  static InjectionProvider* GetProvider(InjectionContext context);
  static void DestroyProvider(InjectionContext context);
  // From here on no context is created any more: nothing late in a shutdown brings one back.
  static void Disable();

  // Null where nothing is mapped: for what may well be missing.
  template <class T>
  static T* Get(InjectionContext context = contextOf<T>()) {
    const InjectionProvider* provider = GetProvider(context);
    return provider ? provider->GetMapping<T>() : nullptr;
  }
  // For all else. Who asks before it is there, or after it went, is told so by an exception that names it.
  template <class T>
  static T& Need(InjectionContext context = contextOf<T>()) {
    if (T* instance = Get<T>(context)) return *instance;
    throwMissing(context, typeid(T));
  }

  // Gives the instance back; null when there is no such context any more.
  template <class T, class U>
  static Ref<U> Map(const Ref<U>& instance) {
    return Map<T>(contextOf<T>(), instance);
  }
  template <class T, class U>
  static Ref<U> Map(InjectionContext context, const Ref<U>& instance) {
    InjectionProvider* provider = GetProvider(context);
    if (!provider) return nullptr;
    provider->Map<T>(instance);
    return instance;
  }
  // Makes the instance, too: Map<BoardManager>(), or Map<IBoardManager, BoardManager>().
  template <class T, class Made = T>
  static Ref<Made> Map(InjectionContext context = contextOf<T>()) {
    return Map<T>(context, make<Made>());
  }
  template <class T>
  static void Unmap(InjectionContext context = contextOf<T>()) {
    if (InjectionProvider* provider = GetProvider(context)) provider->Unmap<T>();
  }

  // Fills each field with the instance of its type. A missing one is an error and leaves the field as it was.
  template <class... T>
  static void Inject(InjectionContext context, Weak<T>&... fields) {
    (fill(context, fields), ...);
  }

 private:
  template <class T>
  static void fill(InjectionContext context, Weak<T>& field) {
    if (T* instance = Get<T>(context)) {
      field = instance;
    } else {
      reportMissing(context, typeid(T));
    }
  }
  static void reportMissing(InjectionContext context, const std::type_info& type);
  [[noreturn]] static void throwMissing(InjectionContext context, const std::type_info& type);
};

}  // namespace mirrowen
