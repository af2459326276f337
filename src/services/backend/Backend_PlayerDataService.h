#pragma once

#include <map>
#include <set>

#include "services/IPlayerDataService.h"
#include "services/RemoteKVPDataUtil.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Mirrors the player's data of the backend. Changes hold here at once; they are sent one request after
// another, and again when that fails. Some are also kept on the device.
class Backend_PlayerDataService final : public Backend_Service,
                                        public IPlayerDataService,
                                        public ISequentialService {
 public:
  using Backend_Service::Backend_Service;

  void OnRegistered() override;
  void OnIdentityChanged() override;
  // With the player's records of a sign-in or a fetch.
  void LoadFromLoginData(const Json& playerData);
  void Start(SequentialServiceRequest& request) override;

  Ref<SequentialServiceRequest> FetchPlayerData() override;
  void ReEvaluate() override;
  const UserDataValue* TryGetData(const PlayerDataKey& key) const override;
  std::string GetData(const PlayerDataKey& key, const std::string& otherwise) const override;
  std::vector<UserDataValue> TryGetRepeatedData(const PlayerDataKey& key) const override;
  Ref<SequentialServiceRequest> SavePlayerData(const UserData& records) override;
  Ref<SequentialServiceRequest> SavePlayerDataValue(const std::string& key,
                                                    const std::string& value,
                                                    UserDataValuePermission permission) override;
  Ref<SequentialServiceRequest> ClearPlayerDataValue(const std::string& key) override;
  Ref<SequentialServiceRequest> SavePlayerDataValue(const PlayerDataKey& key,
                                                    const std::string& value,
                                                    UserDataValuePermission permission) override;
  Ref<SequentialServiceRequest> ClearPlayerDataValue(const PlayerDataKey& key) override;

 private:
  Ref<SequentialServiceRequest> queueRequest();
  // False for what is there already.
  bool hold(const UserDataValue& value);
  void replaceOldKeys(UserData& records);
  void evaluate(const UserData& candidates);
  void saveLocally();
  // As it is stored; empty for a repeating one that isn't there.
  std::string rawKeyOf(const PlayerDataKey& key) const;

  bool hasPending() const;
  Async<> fetch(Ref<SequentialServiceRequest> request);
  Async<> sendChanges(Ref<SequentialServiceRequest> request);
  void succeed(SequentialServiceRequest& request, const BackendResult& result);

  std::string m_playerId;  // whose data this is
  UserData m_userData;
  std::vector<TitleDataKey> m_acceptedKeys;
  // Still to be sent.
  bool m_pendingValueFetch = false;
  UserData m_pendingValueUpdates;
  std::set<std::string> m_pendingDeleteKeys;
};

}  // namespace mirrowen
