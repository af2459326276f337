/*
 * Collects facts about the build, the device and the running game and writes them in two shapes:
 * JSON for a support form and plain text for an e-mail. Both take the device facts from
 * deviceFacts() and the game's breadcrumbs through noted(). They differ in what they do with gaps:
 * the form writes "NOT SET", while the text drops a breadcrumb that is empty. No facts are kept
 * here between calls, so each call tells the state of its moment.
 */
#include "ui/popups/CustomerSupport.h"

#include <thread>
#include <vector>

#include "engine/Device.h"
#include "engine/Unicode.h"
#include "engine/canvas/Stage.h"
#include "foundation/BuildSettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/player/PlayerModel.h"
#include "services/PlayerTraitKeys.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

// Its name in support's form, and its label in e-mails, which leave out what has none.
struct Fact {
  const char *name, *label;
  std::string value;
};

static std::vector<Fact> deviceFacts() {
  const Device& device = Injection::Need<Device>();
  const auto* stage = Injection::Get<Stage>();
  // The stage is optional. One of 1079.6 by 1920 is told as "1080x1920"; without one, the default
  // Vector2Int is written.
  const Vector2Int size = stage ? roundToInt(stage->size()) : Vector2Int();
  // Empty while no language is selected; the form then has "NOT SET" for both "game_language" and
  // "state".
  const std::string language = Loc::selectedLanguage() ? Loc::selectedLanguage()->code : "";
  // The order here is also the order of the lines in the e-mail. hardware_concurrency() gives 0
  // where the count can't be told, which is written as "0", while a frequency of 0 becomes an
  // empty value.
  return {{"version", "Version", MIRROWEN_VERSION},
          {"build_guid", "Build GUID", BuildSettings::buildNumber},
          {"install_source", "Install source", ""},  // no store tells so far
          {"screen_size", "Screen size", std::to_string(size.x) + "x" + std::to_string(size.y)},
          {"product_name", "Product name", "Mirrowen"},
          {"device_model", "Device model", device.model},
          {"device_os", "Device OS", device.system},
          {"ram", "RAM", std::to_string(device.systemMemoryMB)},
          {"processor_type", "Processor type", device.processorName},
          {"processor_count", "Processor count", std::to_string(std::thread::hardware_concurrency())},
          {"processor_frequency",
           "Processor frequency",
           device.processorMHz ? std::to_string(device.processorMHz) : ""},
          {"game_language", nullptr, language},
          {"state", nullptr, language}};  // as their form wants it
}

// What the game notes for reports as it goes on. What it has not come to yet is empty.
static std::string noted(const char* key) {
  const auto& notes = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>()->GetBreadcrumbs();
  const auto found = notes.find(key);
  // A key that was never noted and one noted with an empty value look the same to the callers.
  return found == notes.end() ? std::string() : found->second;
}

// Who has paid a lot is answered first. Null before that is known, so that nobody loses a tag by it.
static Json tags() {
  const auto* player = Injection::Get<PlayerModel>();
  // Null and an empty list are different answers: for null the config has no "tags" at all, while
  // a loaded player who has spent nothing sends an empty list.
  if (!player || !player->IsLoaded()) return {};
  Json tags = Json::list();
  // In cents, so 20000, which is 200 dollars.
  constexpr int32_t vipCents = 200'00;
  const int32_t spentCents = player->segmentation.traits.GetInt(PlayerTraitKeys::RealMoneySpendAmountUSD);
  // 0 gives no tag, 1 to 19999 give "tier 2", and 20000 or more gives "vip".
  if (spentCents > 0) tags.add(spentCents >= vipCents ? "vip" : "tier 2");
  Log::MessageRelease("GetCustomerSupportConfig:Adding tags : " + std::to_string(spentCents) + " | " +
                      tags.write());
  return tags;
}

Json CustomerSupport::GetCustomerSupportConfig() {
  Json fields = Json::object();
  const auto add = [&fields](const std::string& name, const std::string& value) {
    Json field = Json::object();
    field.set("type", "singleline");
    field.set("value", value.empty() ? "NOT SET" : value);
    fields.set(name, std::move(field));
  };
  for (const Fact& fact : deviceFacts()) add(fact.name, fact.value);
  // A breadcrumb is looked up by its key as it stands, but its field is named in lower case:
  // "CmsVersion" is sent as "cmsversion".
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
                          "StoreIsInitialized"})
    add(lowerCase(key), noted(key));
  Json config = Json::object();
  if (Json known = tags(); !known.isNull()) config.set("tags", std::move(known));
  // The fields are moved out here, so each add() has to come before this line.
  config.set("customIssueFields", std::move(fields));
  return config;
}

std::string CustomerSupport::GetBreadcrumbString() {
  constexpr const char* rule = "----------------------------------\n";
  std::string text = rule + Loc::GetTranslationById("email-customer-support") + "\n" + rule;
  // Fewer keys than in the form: CmsVersion, AssetBundleVersion and ABTestingPending are left out.
  // The lines come in the order of this list.
  for (const char* key : {"BuildTimestamp",
                          "ModuleName",
                          "SessionId",
                          "ABTestingVariant",
                          "Progression",
                          "ServerEnvironment",
                          "BackendMasterId",
                          "InstallSessionVersion",
                          "PrevSessionVersion",
                          "BankIsAvailable",
                          "StoreIsInitialized"}) {
    const std::string value = noted(key);
    if (!value.empty()) text += lowerCase(key) + ": " + value + "\n";
  }
  for (const Fact& fact : deviceFacts()) {
    // Unlike a breadcrumb, a device fact with an empty value keeps its line, with nothing after
    // the label.
    if (fact.label) text += std::string(fact.label) + ": " + fact.value + "\n";
  }
  return text;
}

}  // namespace mirrowen
