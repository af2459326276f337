/*
 * Turns a ServiceError into one line of text for people and logs. ToString() takes the first
 * source that has something to say, and nameOf() supplies the text for framework errors from a
 * table.
 */
#include "services/ServiceError.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace mirrowen {

// Builds an entry from one word, the enumerator and its spelling, so the two can't drift apart
// when one is renamed.
#define NAMED(value) \
  { FrameworkError::value, #value }

// Gives an empty view for None and for a number that the table lacks. The views point at string
// literals, so they stay valid after the return. A new enumerator needs its entry here as well.
static std::string_view nameOf(FrameworkError error) {
  static constexpr std::pair<FrameworkError, std::string_view> names[] = {
      NAMED(Unknown),
      NAMED(NotConnected),
      NAMED(NotInitialised),
      NAMED(DuplicateRequest),
      NAMED(Cancelled),
      NAMED(NotSupported),
      NAMED(Busy),
      NAMED(DownloadFailure),
      NAMED(Connection_ServiceUnavailable),
      NAMED(Authentication_NotLoggedIn),
      NAMED(Authentication_TokenExpired),
      NAMED(Authentication_AccountNotFound),
      NAMED(Authentication_UnableToCreateAccount),
      NAMED(Authentication_PendingAccountDeletion),
      NAMED(IdentityLink_ApiError),
      NAMED(IdentityLink_InvalidToken),
      NAMED(IdentityLink_AccountAlreadyLinked),
      NAMED(IdentityLink_IdentityAlreadyClaimed),
      NAMED(IdentityLink_DeviceLinkedToADifferentAccount),
      NAMED(IdentityLink_AccountNotLinked),
      NAMED(IdentityLink_IdentifierAlreadyClaimed),
      NAMED(CloudSerialization_SerializationFailed),
      NAMED(CloudSerialization_DeserializationFailed),
      NAMED(CloudSerialization_RemoteVersionDoesNotMatchLocal),
      NAMED(CloudSerialization_UploadFailed),
      NAMED(LocalSerialization_SerializationFailed),
      NAMED(LocalSerialization_ModelWrapFailed),
      NAMED(LocalSerialization_FileWriteFailed),
      NAMED(LocalSerialization_DtoNull),
      NAMED(Analytics_UnableToSendEvent),
      NAMED(LocalLeaderboard_MissingLeaderboard),
  };
  const auto* found = std::find_if(
      std::begin(names), std::end(names), [&](const auto& entry) { return entry.first == error; });
  return found == std::end(names) ? std::string_view() : found->second;
}

// The order runs from the most specific to the barest. With no message, NotConnected and provider
// code 7 give "NotConnected"; with None and no provider text the same code gives "7". A framework
// error ends the search even if its name is not in the table, and the result is then empty. Code 0
// counts as no code.
std::string ServiceError::ToString() const {
  if (!message.empty()) return message;
  if (frameworkError != FrameworkError::None) return std::string(nameOf(frameworkError));
  if (!providerError.empty()) return providerError;
  return providerCode ? std::to_string(providerCode) : std::string();
}

}  // namespace mirrowen
