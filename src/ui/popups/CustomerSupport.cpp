#include "ui/popups/CustomerSupport.h"

#include <thread>
#include <vector>

#include "engine/Device.h"
#include "engine/Unicode.h"
#include "engine/canvas/Stage.h"
#include "foundation/BuildSettings.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "services/PlayerTraitKeys.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

using Facts = std::vector<std::pair<std::string, std::string>>;

static Facts deviceFacts() {
  const Device& device = Injection::Need<Device>();
  const auto* stage = Injection::Get<Stage>();
  const Vector2Int size = stage ? roundToInt(stage->size()) : Vector2Int();
  const std::string language = Loc::selectedLanguage() ? Loc::selectedLanguage()->code : "";
  return {{"version", MIRROWEN_VERSION},
          {"build_guid", BuildSettings::buildNumber},
          {"install_source", ""},  // no store tells so far
          {"screen_size", std::to_string(size.x) + "x" + std::to_string(size.y)},
          {"product_name", "Mirrowen"},
          {"device_model", device.model},
          {"device_os", device.system},
          {"ram", std::to_string(device.systemMemoryMB)},
          {"processor_type", device.processorName},
          {"processor_count", std::to_string(std::thread::hardware_concurrency())},
          {"processor_frequency", device.processorMHz ? std::to_string(device.processorMHz) : ""},
          {"game_language", language},
          {"state", language}};  // as their form wants it
}

// What the game notes for reports as it goes on. What it has not come to yet is empty.
static Facts gameFacts() {
  Facts facts;
  const auto* reports = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
  for (const char* key : {"BuildTimestamp",
                          "CmsVersion",
                          "AssetBundleVersion",
                          "ModuleName",
                          "SessionId",
                          "Progression",
                          "ServerEnvironment",
                          "BackendMasterId",
                          "InstallSessionVersion",
                          "PrevSessionVersion",
                          "ABTestingPending",
                          "ABTestingVariant",
                          "BankIsAvailable",
                          "StoreIsInitialized"}) {
    const auto found = reports->GetBreadcrumbs().find(key);
    facts.emplace_back(lowerCase(key), found == reports->GetBreadcrumbs().end() ? "" : found->second);
  }
  return facts;
}

// Who has paid a lot is answered first. Null before that is known, so that nobody loses a tag by it.
static Json tags() {
  const auto* player = Injection::Get<PlayerModel>();
  if (!player || !player->IsLoaded()) return {};
  Json tags = Json::list();
  constexpr int32_t vipCents = 200'00;
  const int32_t spentCents = player->segmentation.traits.GetInt(PlayerTraitKeys::RealMoneySpendAmountUSD);
  if (spentCents > 0) tags.add(spentCents >= vipCents ? "vip" : "tier 2");
  return tags;
}

Json CustomerSupport::GetCustomerSupportConfig() {
  Json fields = Json::object();
  for (const Facts& facts : {deviceFacts(), gameFacts()}) {
    for (const auto& [name, value] : facts) {
      Json field = Json::object();
      field.set("type", "singleline");
      field.set("value", value.empty() ? "NOT SET" : value);
      fields.set(name, std::move(field));
    }
  }
  Json config = Json::object();
  if (Json known = tags(); !known.isNull()) config.set("tags", std::move(known));
  config.set("customIssueFields", std::move(fields));
  return config;
}

std::string CustomerSupport::GetBreadcrumbString() {
  constexpr const char* rule = "----------------------------------\n";
  std::string text = rule + Loc::GetTranslationById("email-customer-support") + "\n" + rule;
  for (const Facts& facts : {gameFacts(), deviceFacts()}) {
    for (const auto& [name, value] : facts) {
      if (!value.empty()) text += name + ": " + value + "\n";
    }
  }
  return text;
}

}  // namespace mirrowen
