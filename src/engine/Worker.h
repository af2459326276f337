#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/Async.h"

namespace engine {

// Does on a thread of its own what no frame should wait for: files, databases, networks. Jobs run one after
// another, in the order in which they came, and whoever waits for one goes on in the main thread:
//
//   const std::string bytes = co_await worker.run([path] { return readFile(path).value_or(""); });
//
// A job touches nothing but what it took along, and that must hold no Ref: objects live on the main thread.
class Worker final : public Object {
 public:
  Worker();
  // Does what still waits to be done; nobody hears of it any more.
  ~Worker() override;

  template <class F>
  Async<std::invoke_result_t<F&>> run(F work) {
    auto job = std::make_unique<JobOf<F>>(std::move(work));
    Async<std::invoke_result_t<F&>> result(job->result);
    start(std::move(job));
    return result;
  }

  // Once a frame: hands over what is done.
  void deliver();
  // Waits until nothing is left to be done, what the results lead to included.
  void finish();

 private:
  struct Job {
    virtual ~Job() = default;
    virtual void work() noexcept = 0;
    virtual void deliver() = 0;
    virtual void drop() = 0;
  };
  template <class F>
  struct JobOf;

  void start(std::unique_ptr<Job> job);
  void runJobs();

  std::mutex m_mutex;
  std::condition_variable m_changed;
  std::deque<std::unique_ptr<Job>> m_waiting;
  std::deque<std::unique_ptr<Job>> m_done;
  bool m_isWorking = false;
  bool m_isEnding = false;
  std::thread m_thread;
};

template <class F>
struct Worker::JobOf final : Job {
  using T = std::invoke_result_t<F&>;

  explicit JobOf(F f) : function(std::move(f)) {}

  void work() noexcept override {
    try {
      if constexpr (std::is_void_v<T>) {
        function();
      } else {
        value.emplace(function());
      }
    } catch (...) {
      error = std::current_exception();
    }
  }
  void deliver() override {
    if (error) result->fail(std::move(error));
    if constexpr (!std::is_void_v<T>) {
      if (value) result->value = std::move(*value);
    }
    result->finish();
  }
  void drop() override { result->drop(); }

  F function;
  std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> value;
  std::exception_ptr error;
  Ref<AsyncResult<T>> result = make<AsyncResult<T>>();
};

// For files that are written whole: of several jobs that wait, only the last is done.
//
//   (void)worker.run(m_lastOnly([file, text] { replaceFile(file, text); }));
class LastOnly {
 public:
  template <class F>
  auto operator()(F work) const {
    return [work = std::move(work), mine = ++*m_asked, asked = m_asked] {
      if (mine == *asked) work();
    };
  }

 private:
  const std::shared_ptr<std::atomic<int>> m_asked = std::make_shared<std::atomic<int>>();
};

}  // namespace engine
