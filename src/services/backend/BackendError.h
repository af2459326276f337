#pragma once

#include <cstdint>
#include <string>

#include "engine/Json.h"

namespace mirrowen {

// Why the backend refuses a call, in its own words and numbers.
struct BackendError {
  enum Code : int32_t {
    None = 0,
    ConnectionError = 2,  // no answer at all
    InvalidParams = 1000,
    AccountNotFound = 1001,
    AccountBanned = 1002,
    InvalidUsernameOrPassword = 1003,
    InvalidTitleId = 1004,
    InvalidUsername = 1007,
    AccountAlreadyLinked = 1011,
    LinkedAccountAlreadyClaimed = 1012,
    InvalidSocialNetworkToken = 1013,
    AccountNotLinked = 1014,
    UnknownError = 1039,
    InvalidRequest = 1071,
    NotAuthenticated = 1074,
    NotAuthorized = 1089,
    InvalidSessionTicket = 1100,
    LinkedDeviceAlreadyClaimed = 1118,
    ServiceUnavailable = 1123,
    SocialNetworkApiError = 1143,
    LinkedIdentifierAlreadyClaimed = 1184,
    OverLimit = 1214,
    DataUpdateRateExceeded = 1287,
    AccountDeleted = 1322,
    EntityFileOperationPending = 1350,
    EntityFilesHaveChanged = 1351,
  };

  int32_t code = None;
  int32_t httpCode = 0;
  std::string httpStatus;
  std::string message;
  // What is wrong with which field.
  engine::Json details;
};

}  // namespace mirrowen
