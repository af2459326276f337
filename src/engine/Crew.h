#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// Shares work that the frame waits for among the processor's cores.
class Crew {
 public:
  static Crew& shared();
  ~Crew();

  // Calls work(0), work(1) … work(count - 1), several at once and in any order, and returns when all is done.
  // The calls must not touch what others write, nor copy a Ref.
  void each(size_t count, const std::function<void(size_t)>& work);

  // Leaves something to a helper that has nothing more urgent to do, and returns at once. Where there are no
  // helpers it says so, and it is never done: whoever needs it must be ready to do it.
  bool leave(std::function<void()> work);

 private:
  explicit Crew(unsigned helpers);
  void help();
  void takePart(std::unique_lock<std::mutex>& lock);

  std::mutex m_mutex;
  std::condition_variable m_begun, m_ended;
  const std::function<void(size_t)>* m_work = nullptr;
  size_t m_next = 0, m_count = 0, m_busy = 0;
  std::deque<std::function<void()>> m_left;
  bool m_isEnding = false;
  std::vector<std::thread> m_helpers;
};

}  // namespace engine
