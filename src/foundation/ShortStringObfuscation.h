#pragma once

#include <string>
#include <string_view>

namespace mirrowen {

// The code that players read out to player support, in place of their id at the backend. It hides the id from
// a glance, no more: it is no secret.
class ShortStringObfuscation {
 public:
  // What becomes of a text with anything but letters and digits.
  static constexpr std::string_view s_errorString = "ERROR";

  // The support code of an id, or the id, in capitals, of a support code.
  static std::string EncodeDecodeBackendIdSupportCode(std::string_view text);
  static bool IsSupportString(std::string_view text);
};

}  // namespace mirrowen
