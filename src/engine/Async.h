#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/Object.h"

namespace engine {

// What may take a while returns an Async<T>, and is mostly a coroutine:
//
//   Async<Ref<Picture>> Album::open(std::string name) {
//     std::string bytes = co_await m_files.read(name);
//     co_return decode(bytes);
//   }
//
// It runs at once up to its first wait, so one that needs no wait is done when the call returns. A member of
// an Object owns that object until it ends; where it waits and the object is destroyed meanwhile, it ends
// there, and whoever waits for its result goes on with an empty one. Its error reaches those who wait for it;
// where nobody does, it is written to the console. Who needs neither result nor end writes (void) before the
// call.
//
// A lambda that is a coroutine must outlive its last wait, with all that it captures.

class AsyncState;

// A coroutine while it runs.
class Routine {
 public:
  void resume();
  // Frees the coroutine and all that wait for it; none of their code runs any more.
  void drop();

 protected:
  explicit Routine(const Object* owner = nullptr) : m_owner(owner) {}
  void end();

  std::coroutine_handle<> m_handle;
  Ref<const Object> m_owner;
  Ref<AsyncState> m_result;
};

// What a coroutine shares with those who wait for its result.
class AsyncState : public Object {
 public:
  ~AsyncState() override;

  bool done() const { return m_done; }
  void wait(Routine& routine) { m_waiting.push_back(&routine); }
  void finish();
  void drop();
  void fail(std::exception_ptr error) { m_error = std::move(error); }
  void throwError();

 private:
  bool m_done = false;
  bool m_errorKnown = false;
  std::exception_ptr m_error;
  std::vector<Routine*> m_waiting;
};

template <class T>
struct AsyncResult final : AsyncState {
  T value{};
};
template <>
struct AsyncResult<void> final : AsyncState {};

// Can be kept, copied, and awaited by several.
template <class T = void>
class [[nodiscard]] Async {
 public:
  class promise_type;

  explicit Async(Ref<AsyncResult<T>> result) : m_result(std::move(result)) {}

  bool done() const { return m_result->done(); }
  // The result of one that is done; throws the error it ended with.
  T value() const {
    m_result->throwError();
    if constexpr (!std::is_void_v<T>) return m_result->value;
  }

  bool await_ready() const { return done(); }
  template <std::derived_from<Routine> R>
  void await_suspend(std::coroutine_handle<R> waiting) const {
    m_result->wait(waiting.promise());
  }
  T await_resume() const { return value(); }

 private:
  Ref<AsyncResult<T>> m_result;
};

// An Async that is finished by hand, for what ends in an event or a callback. One that goes unfinished leaves
// an empty result.
template <class T = void>
class AsyncSource {
 public:
  AsyncSource() = default;
  AsyncSource(AsyncSource&&) noexcept = default;
  AsyncSource& operator=(AsyncSource&& other) noexcept {
    std::swap(m_result, other.m_result);
    return *this;
  }
  ~AsyncSource() {
    if (m_result) m_result->finish();
  }

  Async<T> async() const { return Async<T>(m_result); }
  bool finished() const { return m_result->done(); }
  // Frees all that wait, where there is nothing left to go on with.
  void drop() { m_result->drop(); }

  void finish() requires std::is_void_v<T> { m_result->finish(); }
  template <class U>
  void finish(U&& value) {
    if (!finished()) m_result->value = std::forward<U>(value);
    m_result->finish();
  }

 private:
  Ref<AsyncResult<T>> m_result = make<AsyncResult<T>>();
};

template <class T>
class RoutineOf : public Routine {
 public:
  template <class U>
  void return_value(U&& value) {
    static_cast<AsyncResult<T>*>(m_result.get())->value = std::forward<U>(value);
  }

 protected:
  using Routine::Routine;
};
template <>
class RoutineOf<void> : public Routine {
 public:
  void return_void() {}

 protected:
  using Routine::Routine;
};

template <class T>
class Async<T>::promise_type final : public RoutineOf<T> {
 public:
  promise_type() = default;
  // The compiler passes the object of a member coroutine, then the coroutine's arguments. No constraint
  // chooses this constructor, because GCC 12 would then pass it over.
  template <class First, class... Rest>
  promise_type(First&& first, Rest&&...) : RoutineOf<T>(ownerOf(first)) {}

  Async get_return_object() {
    this->m_handle = std::coroutine_handle<promise_type>::from_promise(*this);
    Ref<AsyncResult<T>> result = make<AsyncResult<T>>();
    this->m_result = result;
    return Async(std::move(result));
  }
  std::suspend_never initial_suspend() { return {}; }
  auto final_suspend() noexcept {
    struct End : std::suspend_always {
      void await_suspend(std::coroutine_handle<promise_type> ended) noexcept { ended.promise().end(); }
    };
    return End();
  }
  void unhandled_exception() { this->m_result->fail(std::current_exception()); }

 private:
  template <class First>
  static const Object* ownerOf(First& first) {
    if constexpr (std::is_base_of_v<Object, First>) return &first;
    return nullptr;
  }
};

// Where coroutines wait for a moment of the frame: co_await world.nextFrame;
class WaitingRoutines {
 public:
  ~WaitingRoutines() { dropAll(); }
  void resumeAll();
  void dropAll();

  struct Wait : std::suspend_always {
    explicit Wait(std::vector<Routine*>& routines) : routines(routines) {}
    template <std::derived_from<Routine> R>
    void await_suspend(std::coroutine_handle<R> waiting) const {
      routines.push_back(&waiting.promise());
    }
    std::vector<Routine*>& routines;
  };
  Wait operator co_await() { return Wait(m_routines); }

 private:
  std::vector<Routine*> m_routines;
};

}  // namespace engine
