/*
 * Passes jobs through two queues under one mutex: start() fills m_waiting, the worker's thread
 * does one job at a time and moves it to m_done, and deliver() hands the results out on the thread
 * that calls it. One condition variable wakes both sides.
 */
#include "engine/Worker.h"

#include "engine/Console.h"
#include "engine/FrameBudget.h"

namespace engine {

Worker::Worker() : m_thread([this] { runJobs(); }) {}

Worker::~Worker() {
  {
    const std::lock_guard lock(m_mutex);
    m_isEnding = true;
  }
  m_changed.notify_all();
  m_thread.join();
  // What a dropped routine frees may leave more to drop, but nothing more to do.
  while (!m_done.empty()) {
    const std::unique_ptr<Job> job = std::move(m_done.front());
    m_done.pop_front();
    job->drop();
  }
}

void Worker::start(std::unique_ptr<Job> job) {
  {
    const std::lock_guard lock(m_mutex);
    m_waiting.push_back(std::move(job));
  }
  m_changed.notify_all();
}

void Worker::runJobs() {
  std::unique_lock lock(m_mutex);
  while (true) {
    m_changed.wait(lock, [this] { return m_isEnding || !m_waiting.empty(); });
    // m_isEnding counts only once the queue is empty, so jobs that still wait are done before
    // join() returns.
    if (m_waiting.empty()) return;
    std::unique_ptr<Job> job = std::move(m_waiting.front());
    m_waiting.pop_front();
    m_isWorking = true;
    lock.unlock();
    job->work();
    lock.lock();
    m_done.push_back(std::move(job));
    m_isWorking = false;
    m_changed.notify_all();
  }
}

void Worker::deliver() {
  std::deque<std::unique_ptr<Job>> done;
  {
    std::unique_lock lock(m_mutex);
    // A job being worked on is in neither queue, so m_isWorking must count as well.
    if (FrameBudget::isUnlimited) m_changed.wait(lock, [this] { return m_waiting.empty() && !m_isWorking; });
    // The lock is gone before results are handed out: code that goes on with one may call start(),
    // which takes the same mutex.
    done.swap(m_done);
  }
  for (const std::unique_ptr<Job>& job : done) Console::guard([&] { job->deliver(); });
}

void Worker::finish() {
  while (true) {
    {
      std::unique_lock lock(m_mutex);
      m_changed.wait(lock, [this] { return m_waiting.empty() && !m_isWorking; });
      if (m_done.empty()) return;
    }
    deliver();
  }
}

}  // namespace engine
