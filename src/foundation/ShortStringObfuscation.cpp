/*
 * Turns an id into a support code and back with one function, the prefix telling the direction.
 * Each character moves a fixed number of places round the alphabet, then the order is reversed.
 */
#include "foundation/ShortStringObfuscation.h"

#include <algorithm>

namespace mirrowen {
namespace {

// Support's own tools read the codes with the same two values.
constexpr std::string_view supportedCharacters = "M4TQ9ZB2KXH7WDC0RLE5PYA8SNU1GJF6VIO3";
constexpr size_t rotateBy = 11;

constexpr std::string_view supportPrefix = "QZ-";

}  // namespace

std::string ShortStringObfuscation::EncodeDecodeBackendIdSupportCode(std::string_view text) {
  std::string result(text);
  for (char& c : result) {
    if (c >= 'a' && c <= 'z') c = char(c - 'a' + 'A');
  }
  const bool isCode = IsSupportString(result);
  if (isCode) result.erase(0, supportPrefix.size());

  const size_t count = supportedCharacters.size();
  for (char& c : result) {
    const size_t place = supportedCharacters.find(c);
    if (place == supportedCharacters.npos) return std::string(s_errorString);
    // Going back adds count - rotateBy, as the unsigned place must not drop below zero: 3 becomes
    // 14, and 14 + 25 = 39 wraps to 3.
    c = supportedCharacters[(place + (isCode ? count - rotateBy : rotateBy)) % count];
  }
  std::ranges::reverse(result);
  return isCode ? result : std::string(supportPrefix) + result;
}

bool ShortStringObfuscation::IsSupportString(std::string_view text) {
  return text.starts_with(supportPrefix);
}

}  // namespace mirrowen
