#include "services/PlayerDataKeys.h"

#include <algorithm>
#include <iterator>

#include "services/TitleDataPrefix.h"

namespace mirrowen {

std::string PlayerDataKey::ToString() const {
  return *prefix ? std::string(prefix) + ":" + value : std::string(value);
}

bool PlayerDataKey::IsMatch(std::string_view key) const {
  if (!*prefix) return key == value;
  const auto name = TitleDataPrefix(prefix).match(key);
  if (!name || key.find(':') == key.npos) return false;
  return isRepeating ? !name->empty() : *name == value;
}

const PlayerDataKey* PlayerDataKeys::Find(std::string_view key) {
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
  const auto* found =
      std::find_if(std::begin(all), std::end(all), [&](const PlayerDataKey* k) { return k->IsMatch(key); });
  return found == std::end(all) ? nullptr : *found;
}

}  // namespace mirrowen
