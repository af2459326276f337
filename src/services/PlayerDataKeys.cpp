/*
 * Turns the declared player data keys into text and finds the declaration that a text belongs to.
 * Find goes through the list of GetAll and asks IsMatch of one key after another, so the first
 * that fits wins. A new key can be found only once it stands in that list.
 */
#include "services/PlayerDataKeys.h"

#include <algorithm>
#include <span>

#include "services/TitleDataPrefix.h"

namespace mirrowen {

std::string PlayerDataKey::ToString() const {
  // {"inbox", "MessagesStatus"} gives "inbox:MessagesStatus", {"", "CSGifts"} just "CSGifts".
  return *prefix ? std::string(prefix) + ":" + value : std::string(value);
}

bool PlayerDataKey::IsMatch(std::string_view key) const {
  if (!*prefix) return key == value;
  const auto name = TitleDataPrefix(prefix).match(key);
  // A key without a colon is refused even where the prefix alone would match.
  if (!name || key.find(':') == key.npos) return false;
  // A repeating key takes whatever follows its prefix, if it isn't empty; its own value plays no
  // part here.
  return isRepeating ? !name->empty() : *name == value;
}

std::span<const PlayerDataKey* const> PlayerDataKeys::GetAll() {
  static constexpr const PlayerDataKey* all[] = {&CSGiftsKey,
                                                 &Inbox_MessagesStatus,
                                                 &Inbox_PlayerMessages,
                                                 &ABTestManager,
                                                 &Client_LastSeenAppVersion,
                                                 &Client_LastSeenAppVersionDeprecated,
                                                 &Client_LastSeenCmsVersion,
                                                 &Client_LastSeenCmsVersionDeprecated,
                                                 &CSForceCloudLoad,
                                                 &Bank_PurchaseRecord,
                                                 &Client_GameAccountToken,
                                                 &QA_TestEnvironment,
                                                 &QA_TestEnvironmentWipe,
                                                 &QA_TestEnvironmentIgnoreDataLoss,
                                                 &QA_TimeSkip,
                                                 &QA_BankSaleDebug,
                                                 &QA_SegmentsInclude,
                                                 &QA_SegmentsExclude};
  return all;
}

const PlayerDataKey* PlayerDataKeys::Find(std::string_view key) {
  // Both calls of GetAll give spans over the same static array, so the iterator outlives the first
  // span and can be compared with the end of the second.
  const auto found = std::ranges::find_if(GetAll(), [&](const PlayerDataKey* k) { return k->IsMatch(key); });
  return found == GetAll().end() ? nullptr : *found;
}

}  // namespace mirrowen
