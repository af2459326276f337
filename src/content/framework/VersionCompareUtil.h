#pragma once

#include <cstdint>
#include <string_view>

namespace mirrowen {

enum class VersionComparisonResult : int32_t { Equal = 0, Higher = 1, Lower = 2 };

class VersionCompareUtil {
 public:
  // Whether `other` is newer (Higher) or older (Lower) than `current`. What follows a "-" and parts that are
  // no numbers don't count: "1.2.3-beta" is 1.2.3. Of 1.0 and 1.0.0 the longer is newer.
  static VersionComparisonResult GameVersion(std::string_view current, std::string_view other);
};

}  // namespace mirrowen
