#include "ui/popups/WebPages.h"

#include "engine/Device.h"
#include "engine/Links.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "save/player/PlayerModel.h"
#include "services/IPlayerSupportService.h"
#include "services/PlayerTraitKeys.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

static void open(const std::string& page) {
  const auto* settings = Injection::Get<MoravelSettings>();
  const std::string standard = "https://mirrowen.example";
  Links::open((settings ? settings->GetText("web.address", standard) : standard) + page);
}

// Who has paid a lot is answered first.
static std::string supportTag() {
  const auto* player = Injection::Get<PlayerModel>();
  if (!player || !player->IsLoaded()) return {};
  constexpr int32_t vipCents = 200'00;
  const int32_t spentCents = player->segmentation.traits.GetInt(PlayerTraitKeys::RealMoneySpendAmountUSD);
  return spentCents >= vipCents ? "vip" : spentCents > 0 ? "tier 2" : "";
}

static Json aboutPlayer() {
  const Device& device = Injection::Need<Device>();
  Json about = Json::object();
  about.set("tag", supportTag());
  about.set("version", MIRROWEN_VERSION);
  about.set("device_model", device.model);
  about.set("ram", device.systemMemoryMB);
  about.set("game_language", Loc::selectedLanguage()->code);
  const auto* reports = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
  if (!reports) return about;
  for (const auto& [key, value] : reports->GetBreadcrumbs()) about.set(lowerCase(key), value);
  return about;
}

void WebPages::openTerms() { open("/terms-of-service"); }
void WebPages::openPrivacyPolicy() { open("/privacy-policy"); }
void WebPages::openHelp(const std::string& article) {
  if (auto* support = IServiceManager::Find<IPlayerSupportService>()) support->NoteCallForHelp(aboutPlayer());
  open(article.empty() ? "/help" : "/help/" + article);
}

}  // namespace mirrowen
