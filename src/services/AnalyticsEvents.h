#pragma once

#include "services/Analytics.h"
#include "services/WalletEventData.h"

namespace mirrowen {

// All that is told about how the game is played. Names and keys are a promise to the backend.

struct SessionStartEvent {
  std::string previousSessionId;
  std::optional<int32_t> previousSessionLengthSeconds, timeAwayFromSessionSeconds;
  DateTime sessionStartDateTime;
  std::string launchContext, language;
  bool supportsASTC = false;
  ANALYTICS_EVENT("SessionStarted",
                  Session,
                  {"psid", previousSessionId, AnalyticsParameter::IfKnown},
                  {"ssln", previousSessionLengthSeconds, AnalyticsParameter::IfKnown},
                  {"taws", timeAwayFromSessionSeconds, AnalyticsParameter::IfKnown},
                  {"sstm", sessionStartDateTime},
                  {"ctx", launchContext},
                  {"lang", language},
                  {"isa", supportsASTC})
};

struct UAConversionEvent {
  std::string conversionData;
  std::string attributionId;  // of this installation
  ANALYTICS_EVENT("UAConversion", Session, {"cvrs", conversionData}, {"apfi", attributionId})
};

struct FirstInstallEvent {
  std::string uaChannel;
  ANALYTICS_EVENT("FirstInstall", Progression, {"ua", uaChannel})
};

struct OpenedFromNotificationEvent {
  std::string notificationId, notificationType;
  ANALYTICS_EVENT("OpenedFromNotification",
                  Progression,
                  {"ntfnid", notificationId},
                  {"ntfntyp", notificationType})
};

struct LoadingTimeEvent {
  std::string context;
  int32_t millisecondsInLoad = 0;
  ANALYTICS_EVENT("LoadTime", Progression, {"ctx", context}, {"taws", millisecondsInLoad})
};

struct SettingsChangedEvent {
  std::string key, value;
  ANALYTICS_EVENT("SettingsChanged", Progression, {"stgn", key}, {"stgv", value})
};

// ---- Story

struct GameTutorialCompleteEvent {
  ANALYTICS_EVENT("TutorialComplete", Wallet)
};

struct GameDayCompletedEvent {
  int32_t gameDay = 0;
  ANALYTICS_EVENT("GameDayCompleted", Progression)
};

struct LevelUpEvent {
  int32_t newLevel = 0;
  ANALYTICS_EVENT("LevelUp", Wallet)
};

struct ConversationCompleteEvent {
  std::string conversationName;
  int32_t timeInConversationSeconds = 0;
  bool skipped = false, isOptional = false;
  ANALYTICS_EVENT("ConversationComplete",
                  Progression,
                  {"cvnm", conversationName},
                  {"tics", timeInConversationSeconds},
                  {"skp", skipped},
                  {"opt", isOptional})
};

// ---- What players get and spend

struct CurrencySpentEvent {
  std::string context;
  int32_t amountGained = 0;
  WalletEventData walletDiff;
  ANALYTICS_EVENT("CurrencySpent", WalletDiff, {"ctx", context}, {"amt", amountGained}, {"wltd", walletDiff})
};

struct RewardClaimedEvent {
  std::string context, reason, id, rewardInstanceId;
  WalletEventData walletDiff;
  ANALYTICS_EVENT("RewardClaimed",
                  WalletDiff,
                  {"ctx", context},
                  {"rsn", reason},
                  {"rwid", id},
                  {"riid", rewardInstanceId},
                  {"wltd", walletDiff})
};

struct GemBalanceChangedEvent {
  float newValue = 0, oldValue = 0;
  ANALYTICS_EVENT("GemBalanceChanged", Nothing)
};

struct AdWatchedEvent {
  std::string context, reason;
  std::string outcome;  // the name of a RewardedAdEndState
  std::string networkName, creativeName;
  std::string revenue;  // a number with a point
  std::string objectPath;
  std::optional<int32_t> objectLevel;
  WalletEventData walletDiff;
  ANALYTICS_EVENT("AdWatched",
                  WalletDiff,
                  {"ctx", context},
                  {"rsn", reason},
                  {"otc", outcome},
                  {"adn", networkName},
                  {"adc", creativeName},
                  {"adrv", revenue},
                  {"objp", objectPath},
                  {"objl", objectLevel},
                  {"wltd", walletDiff})
};

struct IapSuccessEvent {
  std::string itemId, transactionId, currencyCode;
  std::optional<double> localizedPrice;
  ANALYTICS_EVENT("IAPSuccess",
                  WalletDiff,
                  {"iid", itemId},
                  {"tid", transactionId},
                  {"ccod", currencyCode},
                  {"camt", localizedPrice, AnalyticsParameter::IfKnown})
};

struct UiScreenEvent {
  std::string area, context, visitReason, action, itemId;
  bool online = true;
  ANALYTICS_EVENT("UIScreen",
                  Progression,
                  {"area", area},
                  {"ctx", context},
                  {"rsn", visitReason},
                  {"act", action},
                  {"iid", itemId},
                  {"oln", online})
};

// ---- Boards

struct SlotPurchasedEvent {
  int32_t slotIndex = 0, cost = 0;
  std::string currencyId;
  ANALYTICS_EVENT("SlotPurchased", Board, {"slid", slotIndex}, {"cost", cost}, {"cryd", currencyId})
};

struct BoardItemSoldEvent {
  std::string path;
  int32_t level = 0, cost = 0;
  std::string currencyId, itemType;
  ANALYTICS_EVENT("BoardItemSold",
                  Progression,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"cryd", currencyId},
                  {"objt", itemType})
};

struct CoreOpenedEvent {
  ANALYTICS_EVENT("CoreOpened", Board)
};
struct CoreClosedEvent {
  ANALYTICS_EVENT("CoreClosed", Board)
};

struct CustomerOrderRequirement {
  std::string id;
  int32_t count = 0;
  std::string itemType, path;
  int32_t level = 0;
  ANALYTICS_RECORD({"id", id}, {"count", count}, {"itemType", itemType}, {"path", path}, {"level", level})
};
struct CustomerOrderEvent {
  std::string context;
  std::vector<CustomerOrderRequirement> requirements;
  int32_t coinReward = 0;
  std::string customerOrderId;
  ANALYTICS_EVENT("CustomerOrder",
                  WalletDiff,
                  {"ctx", context},
                  {"req", requirements},
                  {"camt", coinReward},
                  {"coid", customerOrderId})
};

}  // namespace mirrowen
