#pragma once

#include <optional>
#include <string>

#include "services/AnalyticsEventData.h"

namespace mirrowen {

// The events that outside services understand as well, with what those read of them.

struct GameTutorialCompleteEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "TutorialComplete"; }
};

struct IapSuccessEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "IAPSuccess"; }
  std::string itemId, transactionId, currencyCode;
  std::optional<double> localizedPrice;
};

struct GameDayCompletedEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "GameDayCompleted"; }
  int32_t gameDay = 0;
};

struct LevelUpEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "LevelUp"; }
  int32_t progressionLevel = 0;
};

struct AdWatchedEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "AdWatched"; }
  std::string outcome;  // the name of a RewardedAdEndState
  std::string networkName;
  std::string revenue;  // a number with a point
};

struct UiScreenEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "UIScreen"; }
  std::string context, visitReason;
};

struct CurrencySpentEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "CurrencySpent"; }
  std::string context;
};

struct GemBalanceChangedEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "GemBalanceChanged"; }
  float newValue = 0, oldValue = 0;
};

struct UAConversionEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "UAConversion"; }
  Json parameters() const override;
  std::string conversionData;
  std::string attributionId;  // of this installation
};

struct FirstInstallEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "FirstInstall"; }
};

struct OpenedFromNotificationEvent : AnalyticsEventData {
  std::string_view eventName() const override { return "OpenedFromNotification"; }
  Json parameters() const override;
  std::string notificationId, notificationType;
};

}  // namespace mirrowen
