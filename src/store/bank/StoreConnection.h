#pragma once

#include <optional>
#include <string>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Opens the platform's store with all that the game sells, and tries again for as long as that fails.
class StoreConnection final : public Object {
 public:
  StoreConnection();

  // Whether anything can be bought for money.
  static bool IsThere();
  // For reports: why somebody couldn't buy anything; empty where nothing is wrong.
  static void NoteAvailability(const std::string& error);

 private:
  static void open();
  void tryAgainLater(const std::string& reason);

  int32_t m_attempts = 0;               // that have failed since the start
  std::optional<TimeSpan> m_retryTime;  // by the clock that nobody sets
};

}  // namespace mirrowen
