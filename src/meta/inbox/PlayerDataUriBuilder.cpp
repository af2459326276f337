/*
 * Fills web addresses with facts about the player, read afresh on each call. One table pairs each
 * wildcard with a short parameter name and a function that fetches the value. Both public ways of
 * writing an address go through that table, so a new row serves replacement and appending alike.
 */
#include "meta/inbox/PlayerDataUriBuilder.h"

#include <algorithm>

#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/player/PlayerModel.h"
#include "services/PlayerTraitKeys.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

std::string PlayerDataUriBuilder::playerId() {
  // Without such a provider the id is empty, and the parameter is then written as a bare "u=".
  const auto* backend = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>();
  return backend ? backend->storage().GetString(StorageKeys::BackendMasterId) : "";
}

static std::string encodedId() { return Links::percentEncoded(PlayerDataUriBuilder::playerId()); }

static std::string playerLevel() {
  return std::to_string(Injection::Need<PlayerModel>().CurrentPlayerLevel());
}

static std::string hasPaid() {
  const PlayerTraits& traits = Injection::Need<PlayerModel>().segmentation.traits;
  return traits.GetInt(PlayerTraitKeys::RealMoneySpendAmountUSD) > 0 ? "1" : "0";
}

namespace {

struct Part {
  // The wildcard is kept without its angle brackets: replacing adds them, appending compares the
  // plain name.
  std::string_view wildCard, name;
  std::string (*value)();

  std::string write() const { return std::string(name) + value(); }
};

constexpr Part parts[] = {
    {"playerId", "u=", encodedId}, {"level", "l=", playerLevel}, {"payer", "p=", hasPaid}};

}  // namespace

std::string PlayerDataUriBuilder::ReplaceWildCardsWithPlayerDataParametersForUri(const std::string& uri) {
  const size_t from = uri.find_first_not_of(" \t\r\n"), to = uri.find_last_not_of(" \t\r\n");
  std::string result = from == uri.npos ? "" : uri.substr(from, to - from + 1);
  for (const Part& part : parts) {
    const std::string wildCard = "<" + std::string(part.wildCard) + ">";
    // Name and value both go in, so "page?<level>" at level 12 becomes "page?l=12". Each search
    // starts again from the front, so a written part must never contain its own wildcard, or this
    // would not end.
    for (size_t at; (at = result.find(wildCard)) != result.npos;)
      result.replace(at, wildCard.size(), part.write());
  }
  return result;
}

std::string PlayerDataUriBuilder::AppendPlayerDataParametersToUri(
    std::string uri, std::initializer_list<std::string_view> names) {
  char separator = uri.find('?') == uri.npos ? '?' : '&';
  for (const std::string_view name : names) {
    const auto* part = std::ranges::find(parts, name, &Part::wildCard);
    if (part == std::end(parts)) {
      Log::Error("[PlayerDataUriBuilder] AppendPlayerDataParametersToUri => Provided invalid wildcard: " +
                 std::string(name) + ". Wildcard will be ignored.");
      continue;
    }
    // Only the first part written gets the '?': "page" with level and payer gives "page?l=12&p=1".
    // An unknown name was skipped before this and does not use it up.
    uri += std::exchange(separator, '&') + part->write();
  }
  return uri;
}

}  // namespace mirrowen
