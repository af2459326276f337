#pragma once

#include <string>

namespace mirrowen {

// The game's own pages on the web. The setting "web.address" says where they are.
struct WebPages {
  static void openTerms();
  static void openPrivacyPolicy();
  // All of it, or one article.
  static void openHelp(const std::string& article = {});
};

}  // namespace mirrowen
