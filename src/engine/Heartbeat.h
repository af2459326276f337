#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/Object.h"

namespace engine {

// Notices from a thread of its own that no frames come any more, or that memory runs out: the system may end
// the program for either, without a word. As long as it is so, a file says it, and the next run can read
// that.
class Heartbeat final : public Object {
 public:
  struct Trouble {
    double secondsStill = 0;  // 0 while frames came
    int32_t freeMemoryMB = 0;
    bool isMemoryLow = false;
  };

  explicit Heartbeat(std::filesystem::path file,
                     std::chrono::milliseconds patience = std::chrono::seconds(5));
  ~Heartbeat() override;

  // In which the last run ended, if it did.
  const std::optional<Trouble>& lastRun() const { return m_lastRun; }
  // In each frame. For how many seconds none came before it, when that was noticed; else 0.
  double beat();
  // In the background no frames come, and the system ends whom it likes.
  void setResting(bool isResting);

 private:
  using Clock = std::chrono::steady_clock;

  void watch();
  void look();

  const std::filesystem::path m_file;
  const std::chrono::milliseconds m_patience;
  std::optional<Trouble> m_lastRun;
  std::atomic<Clock::duration> m_lastBeat = Clock::now().time_since_epoch();
  std::atomic<bool> m_isResting = false, m_isStill = false;
  bool m_isNoted = false;  // the thread's

  std::mutex m_mutex;
  std::condition_variable m_ending;
  bool m_isEnding = false;
  std::thread m_thread;
};

}  // namespace engine
