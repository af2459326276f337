/*
 * Turns what the game reports into named entries of one report file. They come from four sides:
 * breadcrumbs and moments through the crash service, a few chosen events through the tracking
 * service, errors from the console, and the player's id. Initialize connects the first three and
 * then writes the id known from last time, if there is one.
 */
#include "services/providers/ProviderAppAnalytics.h"

#include <charconv>

#include "engine/Console.h"
#include "services/AnalyticsEvents.h"
#include "services/ICrashReportingService.h"
#include "services/IEventTrackingService.h"
#include "services/providers/ProviderCrashLog.h"

namespace mirrowen {
namespace {

Json toJson(const ICrashReportingService::Parameters& parameters) {
  Json json = Json::object();
  for (const auto& [name, value] : parameters) json.set(name, value);
  return json;
}

class AppAnalytics_CrashReportingService final : public ServiceBase<ProviderAppAnalytics>,
                                                 public ICrashReportingService {
 public:
  using ServiceBase::ServiceBase;
  void SetBreadcrumb(const std::string& key, const std::string& value) override {
    // The key becomes the name of the field, so entries of different keys share the name
    // "breadcrumb" and differ in their details.
    Json details = Json::object();
    details.set(key, Breadcrumbs::clean(value));
    m_provider.report().write("breadcrumb", std::move(details));
  }
  void StartMoment(const std::string& key, const Parameters& parameters) override {
    m_provider.report().write("Start moment " + key, toJson(parameters));
  }
  void EndMoment(const std::string& key, const Parameters& parameters) override {
    m_provider.report().write("End moment " + key, toJson(parameters));
  }
};

class AppAnalytics_EventTrackingService final : public ServiceBase<ProviderAppAnalytics>,
                                                public IEventTrackingService {
 public:
  using ServiceBase::ServiceBase;
  // Writes three kinds of event and passes over the others. The request succeeds either way, also
  // for an ad whose revenue can't be read, so success doesn't tell that something was written.
  Request<bool> SubmitEvent(const AnalyticsEventData& event) override {
    if (event.as<GameTutorialCompleteEvent>()) {
      m_provider.report().write("tutorial_complete");
    } else if (const auto* purchase = event.as<IapSuccessEvent>()) {
      Json details = Json::object();
      // A purchase without a known price is still written, with the value 0.
      details.set("value", purchase->localizedPrice.value_or(0));
      details.set("currency", purchase->currencyCode);
      details.set("transaction_id", purchase->transactionId);
      details.set("item_name", purchase->itemId);
      m_provider.report().write("purchase", std::move(details));
    } else if (const auto* ad = event.as<AdWatchedEvent>()) {
      reportAd(ad->revenue);
    }
    return succeededRequest(true);
  }

 private:
  // Written with a point, whatever the device's language says.
  void reportAd(const std::string& revenue) {
    double value = 0;
    // from_chars ignores the locale and stops at the first character that doesn't belong to the
    // number. The whole text has to be used up: "0.012" is written, while "0,012" stops at the
    // comma and an empty text is an error, and neither gives an entry.
    const auto [end, error] = std::from_chars(revenue.data(), revenue.data() + revenue.size(), value);
    if (error != std::errc() || end != revenue.data() + revenue.size()) return;
    Json details = Json::object();
    details.set("value", value);
    details.set("currency", "USD");
    m_provider.report().write("custom_ad_impression", std::move(details));
  }
};

}  // namespace

ProviderAppAnalytics::ProviderAppAnalytics(ServiceManager& manager)
    : AbstractProvider(manager, "AppAnalytics"), m_report(make<ReportFile>(manager, "AppAnalytics")) {}

void ProviderAppAnalytics::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<IEventTrackingService>(make<AppAnalytics_EventTrackingService>(*this), true);
  RegisterService<ICrashReportingService>(make<AppAnalytics_CrashReportingService>(*this), true);
  Console::written().add(*this, [this](const ConsoleEntry& entry) {
    // Warnings and plain messages stay out of the report.
    if (entry.level != ConsoleLevel::Error) return;
    Json details = Json::object();
    details.set("condition", entry.text);
    details.set("trace", entry.stackTrace);
    m_report->write("error", std::move(details));
  });
  // The empty id makes it fall back on the saved one, so that entries written before sign-in can
  // be matched to a player.
  UpdateUserId("");
}

// Whoever isn't signed in yet was so the last time.
void ProviderAppAnalytics::UpdateUserId(const std::string& playerId) {
  // The id is kept in the storage named "Backend", not in this provider's own; here it is just
  // read.
  const ProviderStorage& backend = serviceManager().storage().GetStorage("Backend");
  const std::string id = playerId.empty() ? backend.GetString(StorageKeys::BackendMasterId) : playerId;
  // Neither given nor saved, as before a first sign-in: no entry is written.
  if (id.empty()) return;
  Json details = Json::object();
  details.set("id", id);
  m_report->write("user", std::move(details));
}

}  // namespace mirrowen
