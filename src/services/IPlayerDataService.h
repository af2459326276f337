#pragma once

#include <string>
#include <vector>

#include "services/SequentialServiceRequest.h"
#include "services/UserDataValue.h"

namespace mirrowen {

struct PlayerDataKey;

// Small texts about the player that the backend keeps: what support has granted, which messages were read.
// The game reads them here at once, and what it writes is sent when it can be.
class IPlayerDataService {
 public:
  virtual Ref<SequentialServiceRequest> FetchPlayerData() = 0;
  // Looks at the keys again, after families of keys were registered.
  virtual void ReEvaluate() = 0;

  // Null where there is none.
  virtual const UserDataValue* TryGetData(const PlayerDataKey& key) const = 0;
  virtual std::string GetData(const PlayerDataKey& key, const std::string& otherwise) const = 0;
  // All values of a key that may occur many times.
  virtual std::vector<UserDataValue> TryGetRepeatedData(const PlayerDataKey& key) const = 0;

  // The request that sends the changes; null when there are none to send.
  virtual Ref<SequentialServiceRequest> SavePlayerData(const UserData& records) = 0;
  virtual Ref<SequentialServiceRequest> SavePlayerDataValue(const std::string& key,
                                                            const std::string& value,
                                                            UserDataValuePermission permission) = 0;
  virtual Ref<SequentialServiceRequest> ClearPlayerDataValue(const std::string& key) = 0;
  virtual Ref<SequentialServiceRequest> SavePlayerDataValue(const PlayerDataKey& key,
                                                            const std::string& value,
                                                            UserDataValuePermission permission) = 0;
  virtual Ref<SequentialServiceRequest> ClearPlayerDataValue(const PlayerDataKey& key) = 0;

 protected:
  ~IPlayerDataService() = default;
};

}  // namespace mirrowen
