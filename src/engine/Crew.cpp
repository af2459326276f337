#include "engine/Crew.h"

#include <pthread.h>
#include <sched.h>

#include <algorithm>
#include <memory>

namespace engine {

// Those that this process may use.
static unsigned countCores() {
  cpu_set_t cores;
  return sched_getaffinity(0, sizeof cores, &cores) == 0 ? unsigned(CPU_COUNT(&cores)) : 1;
}

// Half the cores are enough: the system, the music and the player's other programs want some too. A process
// that is split off has no threads but its own, and would wait for ever for what a helper was just doing. So
// they end first, and each of the two processes gets others.
Crew& Crew::shared() {
  static std::unique_ptr<Crew> crew;
  [[maybe_unused]] static const int isWatched = pthread_atfork([] { crew.reset(); }, nullptr, nullptr);
  if (!crew) crew.reset(new Crew(std::clamp(countCores() / 2, 1u, 4u) - 1));
  return *crew;
}

Crew::Crew(unsigned helpers) {
  for (unsigned i = 0; i < helpers; ++i) m_helpers.emplace_back([this] { help(); });
}

Crew::~Crew() {
  {
    const std::lock_guard lock(m_mutex);
    m_isEnding = true;
  }
  m_begun.notify_all();
  for (std::thread& helper : m_helpers) helper.join();
}

void Crew::takePart(std::unique_lock<std::mutex>& lock) {
  ++m_busy;
  while (m_next < m_count) {
    const size_t mine = m_next++;
    lock.unlock();
    (*m_work)(mine);
    lock.lock();
  }
  --m_busy;
}

void Crew::help() {
  std::unique_lock lock(m_mutex);
  while (true) {
    m_begun.wait(lock, [this] { return m_isEnding || m_next < m_count || !m_left.empty(); });
    if (m_isEnding) return;
    if (m_next < m_count) {
      takePart(lock);
      if (m_busy == 0) m_ended.notify_one();
      continue;
    }
    const std::function<void()> work = std::move(m_left.front());
    m_left.pop_front();
    lock.unlock();
    work();
    lock.lock();
  }
}

void Crew::each(size_t count, const std::function<void(size_t)>& work) {
  std::unique_lock lock(m_mutex);
  m_work = &work;
  m_next = 0;
  m_count = count;
  m_begun.notify_all();
  takePart(lock);
  m_ended.wait(lock, [this] { return m_busy == 0; });
  m_count = 0;
}

bool Crew::leave(std::function<void()> work) {
  if (m_helpers.empty()) return false;
  {
    const std::lock_guard lock(m_mutex);
    m_left.push_back(std::move(work));
  }
  m_begun.notify_one();
  return true;
}

}  // namespace engine
