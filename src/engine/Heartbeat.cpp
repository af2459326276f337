/*
 * A thread of its own watches whether beats keep coming and memory suffices. beat() stores the
 * time; look() compares it with the patience and keeps a note in the file while there is trouble.
 * The destructor removes the note, so one that the next start finds comes from a run that did not
 * get that far.
 */
#include "engine/Heartbeat.h"

#include <fstream>
#include <string>

namespace engine {

namespace {

struct Memory {
  int64_t total = 0, available = 0;  // in kilobytes
};

Memory measureMemory() {
  Memory memory;
  std::ifstream file("/proc/meminfo");
  std::string name, unit;
  for (int64_t size = 0; file >> name >> size && std::getline(file, unit);) {
    if (name == "MemTotal:") memory.total = size;
    if (name == "MemAvailable:") memory.available = size;
  }
  return memory;
}

}  // namespace

Heartbeat::Heartbeat(std::filesystem::path file, std::chrono::milliseconds patience)
    : m_file(std::move(file)), m_patience(patience) {
  Trouble last;
  // Counts only when all three values can be read. The thread starts after this, as it may write
  // the same file.
  if (std::ifstream(m_file) >> last.secondsStill >> last.freeMemoryMB >> last.isMemoryLow) m_lastRun = last;
  std::error_code ignored;
  std::filesystem::remove(m_file, ignored);
  m_thread = std::thread([this] { watch(); });
}

Heartbeat::~Heartbeat() {
  {
    // Without the lock the flag could change between the watcher's check and its wait, and the
    // notice would be missed.
    const std::lock_guard lock(m_mutex);
    m_isEnding = true;
  }
  m_ending.notify_one();
  m_thread.join();
  std::error_code ignored;
  if (m_isNoted) std::filesystem::remove(m_file, ignored);
}

double Heartbeat::beat() {
  const Clock::duration now = Clock::now().time_since_epoch(), last = m_lastBeat.exchange(now);
  // Tells the length of a pause once, and only if the watcher has noticed it; else 0.
  return m_isStill.exchange(false) ? std::chrono::duration<double>(now - last).count() : 0;
}

void Heartbeat::setResting(bool isResting) {
  m_lastBeat = Clock::now().time_since_epoch();
  m_isStill = false;
  // Set last, so that who sees the rest over also finds the fresh beat.
  m_isResting = isResting;
}

void Heartbeat::watch() {
  std::unique_lock lock(m_mutex);
  while (!m_ending.wait_for(lock, m_patience / 5, [this] { return m_isEnding; })) look();
}

void Heartbeat::look() {
  // Asked first: else what has just come back could be told that no frames came while it was away.
  const bool isResting = m_isResting;
  const Clock::duration still = Clock::now().time_since_epoch() - m_lastBeat.load();
  const Memory memory = measureMemory();
  // Low is less than a twentieth: of 8000 MB, below 400. When nothing could be measured both are
  // 0, which does not count as low.
  const bool isStill = still > m_patience, isLow = memory.available < memory.total / 20;
  if (!isResting && isStill) m_isStill = true;
  std::error_code ignored;
  if (!isResting && (isStill || isLow)) {
    std::filesystem::create_directories(m_file.parent_path(), ignored);
    std::ofstream(m_file) << (isStill ? std::chrono::duration<double>(still).count() : 0) << " "
                          << memory.available / 1024 << " " << isLow;
    m_isNoted = true;
  } else if (m_isNoted) {
    std::filesystem::remove(m_file, ignored);
    m_isNoted = false;
  }
}

}  // namespace engine
