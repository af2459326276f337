#pragma once

#include <string>

namespace mirrowen {

// The game's own pages on the web. The setting "web.address" says where they are. Without it, or without a
// browser, the game shows those that it has brought along: assets/pages/.
struct WebPages {
  static void openTerms();
  static void openPrivacyPolicy();
  // All of it, or one article, for which the game may have a page of its own.
  static void openHelp(const std::string& article = {}, const std::string& page = "help");

  // Content names the game's own pages by their path, "/letters". Empty while there are none on the web: what
  // would lead there stays away.
  static std::string addressOf(const std::string& link);
  // `page` is what the game has brought along for it.
  static void open(const std::string& link, const std::string& page);
};

}  // namespace mirrowen
