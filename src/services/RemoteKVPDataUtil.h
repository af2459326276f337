#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace mirrowen {

// A key of the backend's title or player data: as it is stored, and as the game knows it. What stands between
// "_" before the name may say for whom the value is meant, and is no part of the name then:
//
//   versionNumber:1.2.3_coins   "coins", in that version only
//   disabled_coins              nothing, for now
//   event_summer_coins          "event_summer_coins"
struct TitleDataKey {
  std::string rawKey;
  std::string key;
};

// Decides which of the backend's keys are meant for this game.
struct RemoteKVPDataUtil {
  struct Evaluation {
    std::vector<TitleDataKey> acceptedKeys;
    std::vector<std::pair<std::string, std::string>> rejectedKeys;  // as stored, with the reason
  };
  // Of keys that come to the same name, the first holds.
  static Evaluation Evaluate(const std::vector<std::string>& rawKeys);
};

}  // namespace mirrowen
