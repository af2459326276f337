#pragma once

#include <cstdint>
#include <string>

namespace mirrowen {

// What can go wrong with a service, whichever it is. Callers, logs and reports know the numbers.
enum class FrameworkError : int32_t {
  None = 0,
  Unknown = 1,
  NotConnected = 2,
  NotInitialised = 3,
  DuplicateRequest = 4,
  Cancelled = 5,
  NotSupported = 6,
  Busy = 7,
  DownloadFailure = 8,
  Connection_ServiceUnavailable = 400,
  Authentication_NotLoggedIn = 1000,
  Authentication_TokenExpired = 1001,
  Authentication_AccountNotFound = 1002,
  Authentication_UnableToCreateAccount = 1003,
  Authentication_PendingAccountDeletion = 1004,
  IdentityLink_ApiError = 2001,
  IdentityLink_InvalidToken = 2002,
  IdentityLink_AccountAlreadyLinked = 2003,
  IdentityLink_IdentityAlreadyClaimed = 2004,
  IdentityLink_DeviceLinkedToADifferentAccount = 2005,
  IdentityLink_AccountNotLinked = 2006,
  IdentityLink_IdentifierAlreadyClaimed = 2007,
  CloudSerialization_SerializationFailed = 3000,
  CloudSerialization_DeserializationFailed = 3001,
  CloudSerialization_RemoteVersionDoesNotMatchLocal = 3002,
  CloudSerialization_UploadFailed = 3003,
  LocalSerialization_SerializationFailed = 4000,
  LocalSerialization_ModelWrapFailed = 4001,
  LocalSerialization_FileWriteFailed = 4002,
  LocalSerialization_DtoNull = 4003,
  Analytics_UnableToSendEvent = 5000,
  LocalLeaderboard_MissingLeaderboard = 6000,
};

// Why a request failed.
struct ServiceError {
  FrameworkError frameworkError = FrameworkError::None;
  std::string message;
  // What the outside service itself says: its own number, and its words where it has no number.
  int32_t providerCode = 0;
  std::string providerError;

  // The message, or else what is known.
  std::string ToString() const;
};

}  // namespace mirrowen
