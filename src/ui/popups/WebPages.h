#pragma once

namespace mirrowen {

// The game's own pages on the web. The setting "web.address" says where they are.
struct WebPages {
  static void openTerms();
  static void openPrivacyPolicy();
  static void openHelp();
};

}  // namespace mirrowen
