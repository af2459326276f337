/*
 * Reports a player's first steps, purchases and other chosen events to an attribution service, and
 * passes on the deep links and conversion data that come back. Nothing works before Enable: it
 * creates and registers the three services, and until then deep links and conversion results are
 * dropped. Events then go to the report file, where some are sent once per installation or at
 * certain counts, with the marks and counters for that kept in the provider's storage. Conversions
 * go another way, through track, together with a lasting id of the installation.
 */
#include "services/providers/ProviderAttribution.h"

#include "engine/Guid.h"
#include "foundation/Log.h"
#include "services/AnalyticsEvents.h"
#include "services/IDeepLinkService.h"
#include "services/IEventTrackingService.h"

namespace mirrowen {

class Attribution_DeepLinkService final : public ServiceBase<ProviderAttribution>, public IDeepLinkService {
 public:
  using ServiceBase::ServiceBase;

  void take(const DeepLinkEvent& event) {
    // Kept whatever its status, so the getters below tell of the latest event and not of the last
    // link that was found. Listeners hear just of links that were found and have parameters.
    m_event = event;
    if (event.status != DeepLinkEvent::Status::Found) {
      Log::MessageRelease(event.status == DeepLinkEvent::Status::NotFound ? "Deep link not found"
                                                                          : "Deep link error");
      return;
    }
    Log::MessageRelease(event.isDeferred ? "This is a deferred deep link" : "This is a direct deep link");
    // The value is one of them.
    if (!event.parameters.empty()) onDeepLinkValueReceived.raise(event.value);
  }

  std::string GetDeepLinkValue() const override { return m_event.value; }
  std::string GetDeepLinkSubValue(int32_t index) const override {
    // Index 3 reads the parameter "deep_link_sub3". A wrong index and a missing parameter both
    // give an empty text, but only the wrong index is logged.
    if (index < 1 || index > 10) {
      Log::Error("DeepLink Sub Parameter index out of range. Only indices 1-10 supported.");
      return {};
    }
    const auto found = m_event.parameters.find("deep_link_sub" + std::to_string(index));
    return found == m_event.parameters.end() ? std::string() : found->second;
  }
  bool GetDeferredValue() const override { return m_event.isDeferred; }
  // A reference into the event that is kept: the next take changes what it shows, so a caller who
  // needs it longer has to copy it.
  const std::map<std::string, std::string>& GetDeepLinkParameters() const override {
    return m_event.parameters;
  }

 private:
  DeepLinkEvent m_event;
};

namespace {

class Attribution_UAConversionTrackingTrackingService final : public ServiceBase<ProviderAttribution>,
                                                              public IUAConversionTrackingService {
 public:
  using ServiceBase::ServiceBase;
  void SendUAConversionEvent(const std::string& conversionData) override {
    track(UAConversionEvent{conversionData, attributionId()});
  }

 private:
  // By which the service knows this installation.
  std::string attributionId() {
    constexpr const char* key = "AttributionId";
    ProviderStorage& storage = m_provider.storage();
    // Made when first needed and saved at once, so that later calls and later starts give the same
    // id.
    if (storage.GetString(key).empty()) {
      storage.Set(key, Guid::unique().toString());
      storage.Save();
    }
    return storage.GetString(key);
  }
};

// Sends only what was agreed on: a few steps of the player's way, each as a named event.
class Attribution_EventTrackingService final : public ServiceBase<ProviderAttribution>,
                                               public IEventTrackingService {
 public:
  using ServiceBase::ServiceBase;

  // The first type that fits decides. The request succeeds even when the event is of no interest
  // or its condition isn't met.
  Request<bool> SubmitEvent(const AnalyticsEventData& event) override {
    if (event.as<GameTutorialCompleteEvent>()) {
      send("tutorial_completion");
    } else if (const auto* purchase = event.as<IapSuccessEvent>()) {
      sendPurchase(*purchase);
    } else if (const auto* day = event.as<GameDayCompletedEvent>()) {
      // Every day below 10, then each tenth: days 9, 10 and 20 are sent, day 11 isn't.
      if (day->gameDay < 10 || day->gameDay % 10 == 0)
        send("Gameday" + std::to_string(day->gameDay) + "_complete");
    } else if (const auto* levelUp = event.as<LevelUpEvent>()) {
      if (isMilestone(levelUp->newLevel)) {
        send("Level" + std::to_string(levelUp->newLevel) + "_complete");
      }
    } else if (const auto* ad = event.as<AdWatchedEvent>()) {
      // Ads that ended without a reward aren't counted. The network is part of the event's name,
      // so each network has its own event.
      if (ad->outcome == "RewardGiven") send("adWatched_" + ad->networkName);
    } else if (const auto* screen = event.as<UiScreenEvent>()) {
      if (screen->context == "metaTopBar" && screen->visitReason == "gems") {
        sendOnce("first_bankvisit", StorageKeys::HasSentFirstBankVisitEvent);
      }
    } else if (const auto* spent = event.as<CurrencySpentEvent>()) {
      // Looks for the words anywhere in the context, so text before or after them doesn't matter.
      if (spent->context.find("energy-gems") != std::string::npos) countEnergyPurchase();
    } else if (const auto* gems = event.as<GemBalanceChangedEvent>()) {
      // Two separate checks: a balance that falls from 60 to 5 sends both events. Exactly 50 or 10
      // doesn't count as under.
      if (gems->newValue < 50) sendOnce("gems_under50", StorageKeys::HasSentGemsBelow50Event);
      if (gems->newValue < 10) sendOnce("gems_under10", StorageKeys::HasSentGemsBelow10Event);
    }
    return succeededRequest(true);
  }

 private:
  static bool isMilestone(int32_t level) {
    // Levels 1, 5, 7, 10, 15 and so on in fives up to 40, then in tens: 45 isn't sent, 50 is.
    return level == 1 || level == 5 || level == 7 || level % 10 == 0 || (level % 5 == 0 && level < 40);
  }

  void send(const std::string& name) {
    Json success = Json::object();
    // The text "true", not a truth value.
    success.set("success", "true");
    m_provider.report().write(name, std::move(success));
  }

  void sendOnce(const std::string& name, const char* storageKey) {
    ProviderStorage& storage = m_provider.storage();
    if (storage.GetBool(storageKey)) return;
    // The mark is saved before the event is written: if the game stops in between, the event is
    // lost rather than sent a second time later.
    storage.Set(storageKey, true);
    storage.Save();
    send(name);
  }

  void sendPurchase(const IapSuccessEvent& purchase) {
    // The first purchase gives two entries, this one and the "purchase" below; later ones give
    // just the latter.
    sendOnce("first_purchase", StorageKeys::HasSentFirstPurchaseEvent);
    Json details = Json::object();
    // Numbers are written with a point, whatever the device's language says.
    details.set("revenue", purchase.localizedPrice ? Json(*purchase.localizedPrice).write() : "0");
    details.set("content_type", "product");
    details.set("content_id", purchase.itemId);
    details.set("currency", purchase.currencyCode);
    details.set("order_id", purchase.transactionId);
    m_provider.report().write("purchase", std::move(details));
  }

  // Every fourth, from the fifth on.
  void countEnergyPurchase() {
    ProviderStorage& storage = m_provider.storage();
    const int32_t count = storage.GetInt(StorageKeys::TimesSpentGemsOnEnergy);
    // The count is of purchases before this one. The fifth finds 4 and the ninth 8, so both send.
    // The first finds 0, which 4 divides as well, and is kept out by the lower bound.
    if (count >= 1 && count % 4 == 0) send("Spentgems_energy_4times");
    storage.Set(StorageKeys::TimesSpentGemsOnEnergy, count + 1);
    storage.Save();
  }
};

}  // namespace

ProviderAttribution::ProviderAttribution(ServiceManager& manager)
    : AbstractProvider(manager, "Attribution"), m_report(make<ReportFile>(manager, "Attribution")) {}

void ProviderAttribution::Enable() {
  Log::MessageRelease("Initialising the attribution client");
  const auto conversions = make<Attribution_UAConversionTrackingTrackingService>(*this);
  RegisterService<IUAConversionTrackingService>(conversions, true);
  RegisterService<IEventTrackingService>(make<Attribution_EventTrackingService>(*this), true);
  m_deepLinkService = make<Attribution_DeepLinkService>(*this);
  RegisterService<IDeepLinkService>(m_deepLinkService, true);
  // Sent without waiting for conversion data, so the installation is reported, and its id created,
  // even if none ever arrives.
  conversions->SendUAConversionEvent("");
}

void ProviderAttribution::OnDeepLinkReceived(const DeepLinkEvent& event) {
  // Null until Enable has run; a link that comes earlier isn't kept for later.
  if (m_deepLinkService) m_deepLinkService->take(event);
}

void ProviderAttribution::OnConversionDataSuccess(const std::string& conversionData) {
  // Found once Enable has registered it; data that comes before is dropped.
  auto* conversions = GetService<IUAConversionTrackingService>();
  if (!conversions) return;
  Log::MessageRelease("onConversionDataSuccess " + withoutSecrets(conversionData));
  conversions->SendUAConversionEvent(conversionData);
}

void ProviderAttribution::OnConversionDataFail(const std::string& error) {
  // A failure is just logged. The deep link service isn't used here, it merely shows that Enable
  // has run.
  if (m_deepLinkService) Log::MessageRelease("onConversionDataFail " + withoutSecrets(error));
}

}  // namespace mirrowen
