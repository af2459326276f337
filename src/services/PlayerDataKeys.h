#pragma once

#include <span>
#include <string>
#include <string_view>

namespace mirrowen {

// A text that the backend keeps about the player, as the game declares it. Its key is "prefix:value", or the
// value alone; a repeating one stands for all keys of its prefix.
struct PlayerDataKey {
  enum class Priority { Server, DateUpdated };

  const char* prefix;
  const char* value;
  // Also kept on the device. Where the two differ, that of the backend holds, or the newer one.
  bool isSavedLocally = false;
  Priority priority = Priority::Server;
  bool isRepeating = false;

  std::string ToString() const;
  bool IsMatch(std::string_view key) const;
};

// All of them.
struct PlayerDataKeys {
  using Priority = PlayerDataKey::Priority;

  static constexpr PlayerDataKey CSGiftsKey{"", "CSGifts"};
  static constexpr PlayerDataKey Inbox_MessagesStatus{"inbox", "MessagesStatus"};
  static constexpr PlayerDataKey Inbox_PlayerMessages{
      "inboxMessage", "Message", false, Priority::Server, true};
  static constexpr PlayerDataKey ABTestManager{"", "AbTestManager", true, Priority::DateUpdated};
  static constexpr PlayerDataKey Client_LastSeenAppVersion{
      "Client", "LastSeenAppVersion", true, Priority::DateUpdated};
  static constexpr PlayerDataKey Client_LastSeenAppVersionDeprecated{
      "", "Client_LastSeenAppVersion", true, Priority::DateUpdated};
  static constexpr PlayerDataKey Client_LastSeenCmsVersion{
      "Client", "LastSeenCmsVersion", true, Priority::DateUpdated};
  static constexpr PlayerDataKey Client_LastSeenCmsVersionDeprecated{
      "", "Client_LastSeenCmsVersion", true, Priority::DateUpdated};
  static constexpr PlayerDataKey CSForceCloudLoad{"", "CSForceCloudLoad"};
  static constexpr PlayerDataKey Bank_PurchaseRecord{
      "BankPricePoint", "BankPricePoint", true, Priority::Server, true};
  static constexpr PlayerDataKey Client_GameAccountToken{"", "gameAccountToken"};
  static constexpr PlayerDataKey QA_TestEnvironment{"qa", "environment", true};
  static constexpr PlayerDataKey QA_TestEnvironmentWipe{"qa", "environmentWipe", true};
  static constexpr PlayerDataKey QA_TestEnvironmentIgnoreDataLoss{"qa", "environmentIgnoreDataLoss", true};
  static constexpr PlayerDataKey QA_TimeSkip{"qa", "timeSkip", true};
  static constexpr PlayerDataKey QA_BankSaleDebug{"qa", "bankSaleDebug"};
  static constexpr PlayerDataKey QA_SegmentsInclude{"qa", "segmentInclude"};
  static constexpr PlayerDataKey QA_SegmentsExclude{"qa", "segmentExclude"};

  static std::span<const PlayerDataKey* const> GetAll();
  // Null for a key that nobody has declared.
  static const PlayerDataKey* Find(std::string_view key);
};

}  // namespace mirrowen
