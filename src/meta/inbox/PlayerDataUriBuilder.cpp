#include "meta/inbox/PlayerDataUriBuilder.h"

#include "engine/Links.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "services/backend/ProviderBackend.h"
#include "store/IStoreManager.h"

namespace mirrowen {

std::string PlayerDataUriBuilder::playerId() {
  const auto* backend = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>();
  return backend ? backend->storage().GetString(StorageKeys::BackendMasterId) : "";
}

static std::string encodedId() { return Links::percentEncoded(PlayerDataUriBuilder::playerId()); }

static std::string playerLevel() {
  return std::to_string(Injection::Need<PlayerModel>().CurrentPlayerLevel());
}

static std::string hasPaid() {
  return !Injection::Need<IStoreManager>().GetDailyReport().recordsPurchase.empty() ? "1" : "0";
}

std::string PlayerDataUriBuilder::ReplaceWildCardsWithPlayerDataParametersForUri(const std::string& uri) {
  static constexpr struct {
    std::string_view wildCard, name;
    std::string (*value)();
  } parts[] = {{"<playerId>", "u=", encodedId}, {"<level>", "l=", playerLevel}, {"<payer>", "p=", hasPaid}};
  const size_t from = uri.find_first_not_of(" \t\r\n"), to = uri.find_last_not_of(" \t\r\n");
  std::string result = from == uri.npos ? "" : uri.substr(from, to - from + 1);
  for (const auto& part : parts) {
    for (size_t at; (at = result.find(part.wildCard)) != result.npos;)
      result.replace(at, part.wildCard.size(), std::string(part.name) + part.value());
  }
  return result;
}

}  // namespace mirrowen
