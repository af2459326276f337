#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

// What the observers of one object share. It outlives the object for as long as somebody observes it.
struct WeakLink {
  Object* object;
  uint32_t observers;
};

// The common base of everything that is shared or observed. Three ways to hold an object:
//
//   Ref<T>    owns: the object is freed when its last Ref goes.
//   Weak<T>   observes: reads null as soon as the object is gone or was destroyed.
//   T*, T&    borrow, for the length of a call.
//
// The count is not atomic: objects live on the main thread. An object handed to a worker is handed over
// whole.
class Object {
 public:
  Object() = default;
  // A copy takes the content, never the owners and observers.
  Object(const Object&) {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object() { detachObservers(); }

  // True once the object was destroyed while somebody still owned its memory.
  bool destroyed() const { return m_destroyed; }
  uint32_t owners() const { return m_owners; }

  // Ends all that it listens to, at once. What it listens to from here on it hears again.
  void stopListening() { ++m_hearing; }

 protected:
  // Ends the object for all who observe it, at once; its memory stays until the last Ref goes.
  void markDestroyed() {
    m_destroyed = true;
    detachObservers();
  }

 private:
  friend class EventBase;
  friend class RefBase;
  friend class WeakBase;

  void detachObservers();
  WeakLink* link() const;

  mutable uint32_t m_owners = 1;
  bool m_destroyed = false;
  uint16_t m_hearing = 0;
  mutable WeakLink* m_link = nullptr;
};

// The part of Ref that needs no type: what walks fields or lists of any objects works on this.
class RefBase {
 public:
  RefBase() = default;
  explicit RefBase(const Object* object) : m_object(const_cast<Object*>(object)) { retain(); }
  RefBase(const RefBase& other) : m_object(other.m_object) { retain(); }
  RefBase(RefBase&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
  ~RefBase() { reset(); }

  RefBase& operator=(const RefBase& other) {
    other.retain();
    release(std::exchange(m_object, other.m_object));
    return *this;
  }
  RefBase& operator=(RefBase&& other) noexcept {
    if (this != &other) release(std::exchange(m_object, std::exchange(other.m_object, nullptr)));
    return *this;
  }

  Object* object() const { return m_object; }
  explicit operator bool() const { return m_object != nullptr; }
  void reset() { release(std::exchange(m_object, nullptr)); }

 protected:
  void adoptObject(Object* object) { m_object = object; }

 private:
  void retain() const {
    if (m_object) ++m_object->m_owners;
  }
  static void release(Object* object) {
    if (object && --object->m_owners == 0) free(object);
  }
  static void free(Object* object);

  Object* m_object = nullptr;
};

// Owns a T. A class that is only declared can be held; it must be known where it is set or used.
template <class T>
class Ref : public RefBase {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  explicit Ref(T* object) : RefBase(object) {}
  // Takes over a new object, for classes that make their own; everything else is made by make().
  static Ref adopt(T* object) {
    Ref ref;
    ref.adoptObject(object);
    return ref;
  }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : RefBase(other) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(Ref<U>&& other) : RefBase(std::move(other)) {}

  T* get() const { return static_cast<T*>(object()); }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.object() == b.object(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
};

class WeakBase {
 public:
  WeakBase() = default;
  explicit WeakBase(const Object* object) : m_link(object ? object->link() : nullptr) { retain(); }
  WeakBase(const WeakBase& other) : m_link(other.m_link) { retain(); }
  WeakBase(WeakBase&& other) noexcept : m_link(std::exchange(other.m_link, nullptr)) {}
  ~WeakBase() { release(m_link); }

  WeakBase& operator=(const WeakBase& other) {
    other.retain();
    release(std::exchange(m_link, other.m_link));
    return *this;
  }
  WeakBase& operator=(WeakBase&& other) noexcept {
    if (this != &other) release(std::exchange(m_link, std::exchange(other.m_link, nullptr)));
    return *this;
  }

  Object* object() const { return m_link ? m_link->object : nullptr; }
  // True for a link that once had an object, also when that object is gone by now.
  bool wasSet() const { return m_link != nullptr; }
  explicit operator bool() const { return object() != nullptr; }
  void reset() { release(std::exchange(m_link, nullptr)); }

 private:
  void retain() const {
    if (m_link) ++m_link->observers;
  }
  static void release(WeakLink* link) {
    if (link && --link->observers == 0) free(link);
  }
  static void free(WeakLink* link);

  WeakLink* m_link = nullptr;
};

// Observes a T: back links, targets, anything kept across frames that must not hold its object alive. T may
// also be an interface that knows nothing of Object, as long as the object behind it is one.
template <class T>
class Weak : public WeakBase {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  Weak(T* object) : WeakBase(asObject(object)), m_pointer(object) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Weak(const Ref<U>& ref)
      : WeakBase(ref.object()), m_pointer(ref.get()) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Weak(const Weak<U>& other)
      : WeakBase(other), m_pointer(other.get()) {}

  T* get() const { return object() ? m_pointer : nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  // Owns the object from here on, when it is still there.
  Ref<T> lock() const { return Ref<T>(get()); }

  friend bool operator==(const Weak& a, const Weak& b) { return a.object() == b.object(); }
  friend bool operator==(const Weak& a, const T* b) { return a.get() == b; }
  friend bool operator==(const Weak& a, std::nullptr_t) { return !a; }

 private:
  static const Object* asObject(T* object) {
    if constexpr (std::is_convertible_v<T*, const Object*>) {
      return object;
    } else {
      return dynamic_cast<const Object*>(object);
    }
  }

  T* m_pointer = nullptr;
};

template <class T, class... Args>
Ref<T> make(Args&&... args) {
  return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

}  // namespace engine
