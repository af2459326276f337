#include "ui/popups/WebPages.h"

#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"

namespace mirrowen {

static void open(const std::string& page) {
  const auto* settings = Injection::Get<MoravelSettings>();
  const std::string standard = "https://mirrowen.example";
  Links::open((settings ? settings->GetText("web.address", standard) : standard) + page);
}

void WebPages::openTerms() { open("/terms-of-service"); }
void WebPages::openPrivacyPolicy() { open("/privacy-policy"); }
void WebPages::openHelp(const std::string& article) {
  open(article.empty() ? "/help" : "/help/" + article);
}

}  // namespace mirrowen
