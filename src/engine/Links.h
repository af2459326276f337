#pragma once

#include <string>
#include <string_view>

namespace engine {

// Pages on the web. Where a link comes from content or from the backend, it may say anything: only http and
// https are opened, and no shell ever sees the text.
struct Links {
  // In the player's browser. False when the link is refused or nothing can show it.
  static bool open(const std::string& url);
  // In the player's mail program, as a letter to be sent.
  static bool mail(const std::string& address, std::string_view subject, std::string_view body);
  // For a parameter of a link.
  static std::string percentEncoded(std::string_view text);

  // What opens them; tests put their own in its place.
  static inline bool (*opener)(const std::string& url) = nullptr;
};

}  // namespace engine
