#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class UserDataValuePermission : int32_t { Private = 0, Public = 1 };

// One of the texts that the backend keeps about the player.
struct UserDataValue {
  std::string Key;
  DateTime LastUpdated;
  UserDataValuePermission Permission = UserDataValuePermission::Private;
  std::string Value;
};
// By their keys.
using UserData = std::map<std::string, UserDataValue>;

}  // namespace mirrowen
