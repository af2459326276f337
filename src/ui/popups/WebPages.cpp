/*
 * Turns a link into an address on the web and opens it there, or falls back on a page that the
 * game carries. The fixed pages and the help all run through open(), which asks addressOf() first
 * and shows PagePopup when there is no address or it can't be opened.
 */
#include "ui/popups/WebPages.h"

#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "services/IPlayerSupportService.h"
#include "services/IServiceManager.h"
#include "ui/popups/CustomerSupport.h"
#include "ui/popups/PagePopup.h"

namespace mirrowen {

// Only a link that starts with a slash is joined to the setting; another comes back unchanged.
// Nothing is put between the two parts, so "/help" brings the slash itself.
std::string WebPages::addressOf(const std::string& link) {
  if (!link.starts_with('/')) return link;
  const auto* settings = Injection::Get<MoravelSettings>();
  const std::string web = settings ? settings->GetText("web.address") : "";
  return web.empty() ? "" : web + link;
}

void WebPages::open(const std::string& link, const std::string& page) {
  const std::string address = addressOf(link);
  // An empty address is never handed to Links.
  if (address.empty() || !Links::open(address)) PagePopup::ShowPopup(page);
}

void WebPages::openTerms() { open("/terms-of-service", "terms"); }
void WebPages::openPrivacyPolicy() { open("/privacy-policy", "privacy"); }
void WebPages::openHelp(const std::string& article, const std::string& page) {
  // Noted before the page opens, so it counts whichever way the page is shown.
  if (auto* support = IServiceManager::Find<IPlayerSupportService>())
    support->NoteCallForHelp(CustomerSupport::GetCustomerSupportConfig());
  open(article.empty() ? "/help" : "/help/" + article, page);
}

}  // namespace mirrowen
