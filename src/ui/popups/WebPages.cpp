#include "ui/popups/WebPages.h"

#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "services/IPlayerSupportService.h"
#include "services/IServiceManager.h"
#include "ui/popups/CustomerSupport.h"

namespace mirrowen {

static void open(const std::string& page) {
  const auto* settings = Injection::Get<MoravelSettings>();
  const std::string standard = "https://mirrowen.example";
  Links::open((settings ? settings->GetText("web.address", standard) : standard) + page);
}

void WebPages::openTerms() { open("/terms-of-service"); }
void WebPages::openPrivacyPolicy() { open("/privacy-policy"); }
void WebPages::openHelp(const std::string& article) {
  if (auto* support = IServiceManager::Find<IPlayerSupportService>())
    support->NoteCallForHelp(CustomerSupport::GetCustomerSupportConfig());
  open(article.empty() ? "/help" : "/help/" + article);
}

}  // namespace mirrowen
