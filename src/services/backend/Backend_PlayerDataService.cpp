/*
 * Keeps the player's data in m_userData and brings it in line with the backend's. Writes and
 * deletions change m_userData at once, are noted in m_pendingValueUpdates or m_pendingDeleteKeys,
 * and queue a request. Start then runs either fetch or sendChanges, and succeed queues another
 * request while anything is left. What a sign-in or a fetch brings goes through LoadFromLoginData,
 * which renames old keys and lets evaluate merge the records without overwriting what still waits
 * to be sent. Readers go through m_acceptedKeys, so a value without an entry there isn't found.
 */
#include "services/backend/Backend_PlayerDataService.h"

#include <algorithm>

#include "engine/TimeText.h"
#include "foundation/Log.h"
#include "services/PlayerDataKeys.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

static constexpr const char* playerDataKey = "PlayerDataService_Values";

static Json toJson(const UserDataValue& value) {
  Json json = Json::object();
  json.set("Key", value.Key);
  json.set("LastUpdated", toIsoText(value.LastUpdated.withKind(DateTimeKind::Utc)));
  json.set("Permission", int32_t(value.Permission));
  json.set("Value", value.Value);
  return json;
}

// Both of what the backend sends and of the copy on the device.
static UserDataValue fromJson(const std::string& key, const Json& json) {
  UserDataValue value;
  value.Key = key;
  parseIsoText(json["LastUpdated"].text(), value.LastUpdated);
  // toJson writes the permission as a number, the other form is a text. Anything but "Public" or 1
  // is taken as private.
  const bool isPublic = json["Permission"].text() == "Public" || json["Permission"].integer() == 1;
  value.Permission = isPublic ? UserDataValuePermission::Public : UserDataValuePermission::Private;
  value.Value = json["Value"].text();
  return value;
}

void Backend_PlayerDataService::OnRegistered() {
  const std::string text = m_provider.storage().GetString(playerDataKey);
  if (text.empty()) return;
  try {
    const Json copy = Json::parse(text);
    m_playerId = copy["player"].text();
    for (const Json::Member& entry : copy["playerData"].members()) {
      // Fills m_userData alone. The values can be read only once evaluate or hold has entered
      // their keys in m_acceptedKeys.
      m_userData[entry.name] = fromJson(entry.name, entry.value);
    }
  } catch (const std::exception& e) {
    Log::Exception("The player data of the last run can't be read.", e);
  }
}

// What belongs to one player, and what was to be sent for them, is nothing to another. Payments are made on
// this device, and what they are for comes to whoever plays there.
static bool isOfPlayer(const UserData::value_type& entry) {
  return !PlayerDataKeys::Bank_PurchaseRecord.IsMatch(entry.first);
}

void Backend_PlayerDataService::OnIdentityChanged() {
  const std::string before = std::exchange(m_playerId, m_provider.loggedInUser()->masterAccountId);
  // The first player to sign in keeps what was read from the device. For a different one only the
  // purchase records stay, and all of these are marked to be sent to the new account.
  if (before.empty() || before == m_playerId) return;
  std::erase_if(m_userData, isOfPlayer);
  m_pendingValueUpdates = m_userData;
  m_pendingDeleteKeys.clear();
}

void Backend_PlayerDataService::saveLocally() {
  Json values = Json::object();
  for (const auto& [key, value] : m_userData) {
    // A key without a declaration, or with one that isn't saved locally, lives in memory only and
    // is gone after this run.
    const PlayerDataKey* declaration = PlayerDataKeys::Find(key);
    if (declaration && declaration->isSavedLocally) values.set(key, toJson(value));
  }
  Json copy = Json::object();
  copy.set("player", m_playerId);
  copy.set("playerData", std::move(values));
  m_provider.storage().Set(playerDataKey, copy.write());
  m_provider.storage().Save();
}

// ---- Reading

const UserDataValue* Backend_PlayerDataService::TryGetData(const PlayerDataKey& key) const {
  // The declared key is matched against accepted.key, while the value lies under accepted.rawKey.
  // The pointer returned leads into m_userData and is good only until that entry is erased.
  for (const TitleDataKey& accepted : m_acceptedKeys) {
    const auto found = m_userData.find(accepted.rawKey);
    if (found != m_userData.end() && key.IsMatch(accepted.key)) return &found->second;
  }
  return nullptr;
}

std::string Backend_PlayerDataService::GetData(const PlayerDataKey& key, const std::string& otherwise) const {
  const UserDataValue* value = TryGetData(key);
  return value ? value->Value : otherwise;
}

std::vector<UserDataValue> Backend_PlayerDataService::TryGetRepeatedData(const PlayerDataKey& key) const {
  std::vector<UserDataValue> values;
  for (const TitleDataKey& accepted : m_acceptedKeys) {
    const auto found = m_userData.find(accepted.rawKey);
    if (found != m_userData.end() && key.IsMatch(accepted.key)) values.push_back(found->second);
  }
  return values;
}

// ---- Writing

std::string Backend_PlayerDataService::rawKeyOf(const PlayerDataKey& key) const {
  // A key that is already known keeps the raw form it is stored under, so a write replaces that
  // value instead of adding a second one. A repeating key that isn't there has no single name to
  // write to, hence the empty text.
  const auto accepted =
      std::ranges::find_if(m_acceptedKeys, [&](const TitleDataKey& k) { return key.IsMatch(k.key); });
  if (accepted != m_acceptedKeys.end()) return accepted->rawKey;
  return key.isRepeating ? std::string() : key.ToString();
}

Ref<SequentialServiceRequest> Backend_PlayerDataService::queueRequest() {
  return m_provider.sequentialRequests().AddRequestForService(*this);
}

Ref<SequentialServiceRequest> Backend_PlayerDataService::SavePlayerDataValue(
    const std::string& key, const std::string& value, UserDataValuePermission permission) {
  return SavePlayerData({{key, {key, utcNow(), permission, value}}});
}

Ref<SequentialServiceRequest> Backend_PlayerDataService::SavePlayerDataValue(
    const PlayerDataKey& key, const std::string& value, UserDataValuePermission permission) {
  const std::string rawKey = rawKeyOf(key);
  return rawKey.empty() ? nullptr : SavePlayerDataValue(rawKey, value, permission);
}

Ref<SequentialServiceRequest> Backend_PlayerDataService::SavePlayerData(const UserData& records) {
  bool hasChanged = false;
  // The |= calls hold for each record, even after one has changed; a || would stop at the first.
  // hold goes by value.Key and not by the key of the map, so the two must agree.
  for (const auto& [key, value] : records) hasChanged |= hold(value);
  if (!hasChanged) return nullptr;
  saveLocally();
  return queueRequest();
}

// Together with ClearPlayerDataValue this keeps a key from waiting both as an update and as a
// deletion: each takes it out of the other's collection.
bool Backend_PlayerDataService::hold(const UserDataValue& value) {
  const std::string& key = value.Key;
  m_pendingDeleteKeys.erase(key);
  const auto held = m_userData.find(key);
  if (held != m_userData.end() && held->second.Value == value.Value) return false;
  // A new key needs its entry in m_acceptedKeys, or TryGetData would not find the value just
  // written.
  if (std::ranges::none_of(m_acceptedKeys, [&key = key](const auto& k) { return k.rawKey == key; })) {
    for (TitleDataKey& accepted : RemoteKVPDataUtil::Evaluate({key}).acceptedKeys) {
      m_acceptedKeys.push_back(std::move(accepted));
    }
  }
  m_userData[key] = m_pendingValueUpdates[key] = value;
  return true;
}

Ref<SequentialServiceRequest> Backend_PlayerDataService::ClearPlayerDataValue(const std::string& key) {
  // A key that already waits to be deleted needs no second request. One that isn't held here is
  // still sent, which replaceOldKeys relies on for keys that only the backend has.
  if (!m_pendingDeleteKeys.insert(key).second) return nullptr;
  m_pendingValueUpdates.erase(key);
  m_userData.erase(key);
  saveLocally();
  return queueRequest();
}

Ref<SequentialServiceRequest> Backend_PlayerDataService::ClearPlayerDataValue(const PlayerDataKey& key) {
  const std::string rawKey = rawKeyOf(key);
  return rawKey.empty() ? nullptr : ClearPlayerDataValue(rawKey);
}

// ---- What the backend sends

void Backend_PlayerDataService::LoadFromLoginData(const Json& playerData) {
  UserData records;
  for (const Json::Member& entry : playerData["Own"].members()) {
    records[entry.name] = fromJson(entry.name, entry.value);
  }
  // Has to come before evaluate: the renamed values are then among the records, and the old keys
  // are no longer there to be taken over.
  replaceOldKeys(records);
  evaluate(records);
}

// Keys of earlier versions of the game are renamed, on the backend too.
void Backend_PlayerDataService::replaceOldKeys(UserData& records) {
  static constexpr std::pair<const char*, const char*> copies[] = {
      {"Client_LastSeenAppVersion", "Client:LastSeenAppVersion"},
      {"Client_LastSeenCmsVersion", "Client:LastSeenCmsVersion"}};
  UserData renamed;
  for (auto record = records.begin(); record != records.end();) {
    const std::string& key = record->first;
    std::string newKey;
    // Must be tested before the prefix below, which this key has as well; it would otherwise
    // become "inboxMessage:sStatus". By the prefix, "Inbox_Message42" becomes "inboxMessage:42".
    if (key == "Inbox_MessagesStatus") newKey = "Inbox:MessagesStatus";
    constexpr std::string_view oldMessage = "Inbox_Message";
    if (newKey.empty() && key.starts_with(oldMessage))
      newKey = "inboxMessage:" + key.substr(oldMessage.size());
    // These are copied, not moved: the old key stays in the records, and a new key that is already
    // there wins.
    for (const auto& [from, to] : copies) {
      if (key == from && !records.contains(to)) {
        renamed[to] = record->second;
        renamed[to].Key = to;
        renamed[to].LastUpdated = DateTime();
      }
    }
    // Such records are deleted here and on the backend, with nothing put in their place.
    const bool isObsolete = key.starts_with("Bank_");
    if (newKey.empty() && !isObsolete) {
      ++record;
      continue;
    }
    ClearPlayerDataValue(key);
    if (!isObsolete) {
      renamed[newKey] = record->second;
      renamed[newKey].Key = newKey;
    }
    // Comes last, because key refers to the name inside this record and is gone with it.
    record = records.erase(record);
  }
  SavePlayerData(renamed);
  for (const auto& [key, value] : renamed) records[key] = value;
}

// Works on a copy, since evaluate erases from m_userData and writes to it while it goes through
// the candidates.
void Backend_PlayerDataService::ReEvaluate() { evaluate(UserData(m_userData)); }

void Backend_PlayerDataService::evaluate(const UserData& candidates) {
  // What the backend no longer has goes here as well, unless it is the device's to tell.
  std::erase_if(m_userData, [&](const auto& entry) {
    if (candidates.contains(entry.first) || m_pendingValueUpdates.contains(entry.first)) return false;
    const PlayerDataKey* declaration = PlayerDataKeys::Find(entry.first);
    // Of what the backend didn't send, this keeps the declared keys that either aren't saved
    // locally or don't have the priority Server.
    return !declaration ||
           (declaration->isSavedLocally && declaration->priority == PlayerDataKey::Priority::Server);
  });

  std::vector<std::string> keys;
  for (const auto& entry : candidates) keys.push_back(entry.first);
  std::vector<std::string> kept;
  for (const auto& entry : m_userData) {
    if (!candidates.contains(entry.first)) kept.push_back(entry.first);
  }
  // Built anew from the candidates. The keys that are only held here are added at the end, so a
  // reader that takes the first match meets the backend's keys first.
  m_acceptedKeys = RemoteKVPDataUtil::Evaluate(keys).acceptedKeys;
  for (const auto& [key, value] : candidates) {
    // Written since the backend was asked.
    if (m_pendingDeleteKeys.contains(key) || m_pendingValueUpdates.contains(key)) continue;
    const auto accepted =
        std::ranges::find_if(m_acceptedKeys, [&key = key](const auto& k) { return k.rawKey == key; });
    const bool isAccepted = accepted != m_acceptedKeys.end();
    const PlayerDataKey* declaration = isAccepted ? PlayerDataKeys::Find(accepted->key) : nullptr;
    if (isAccepted && !declaration) {
      Log::Error("PlayerDataService: Unable to resolve key " + key + " to PlayerDataKey.");
    }
    const auto held = m_userData.find(key);
    // The device wins only with a strictly later date: held from 12:05 against 12:00 from the
    // backend, its value stays and is queued to be sent. With equal dates the backend's is taken.
    // This also brings back changes that were saved here but not sent before the last run ended.
    if (declaration && declaration->isSavedLocally &&
        declaration->priority == PlayerDataKey::Priority::DateUpdated && held != m_userData.end() &&
        held->second.LastUpdated > value.LastUpdated) {
      m_pendingValueUpdates[key] = held->second;
      continue;
    }
    m_userData[key] = value;
  }
  for (TitleDataKey& key : RemoteKVPDataUtil::Evaluate(kept).acceptedKeys)
    m_acceptedKeys.push_back(std::move(key));
  saveLocally();
  if (!m_pendingValueUpdates.empty()) queueRequest();
}

// ---- Requests

Ref<SequentialServiceRequest> Backend_PlayerDataService::FetchPlayerData() {
  m_pendingValueFetch = true;
  return queueRequest();
}

bool Backend_PlayerDataService::hasPending() const {
  return m_pendingValueFetch || !m_pendingValueUpdates.empty() || !m_pendingDeleteKeys.empty();
}

// Does one thing per request, and a fetch goes first. With a fetch, a public and a private change
// waiting, it takes three requests until hasPending is false. Offline, everything stays noted for
// a later request.
void Backend_PlayerDataService::Start(SequentialServiceRequest& request) {
  if (!m_provider.isOnline()) {
    request.RaiseError(FrameworkError::NotConnected);
  } else if (!hasPending()) {
    request.RaiseSuccess();
  } else {
    (void)(m_pendingValueFetch ? fetch(Ref(&request)) : sendChanges(Ref(&request)));
  }
}

// What is left is for another request. After an error it waits with all else for the next try.
void Backend_PlayerDataService::succeed(SequentialServiceRequest& request, const BackendResult& result) {
  m_provider.OnSuccessfulResponse(result);
  if (hasPending()) m_provider.sequentialRequests().AddRequest(make<SequentialServiceRequest>(*this), false);
  request.RaiseSuccess();
}

Async<> Backend_PlayerDataService::fetch(Ref<SequentialServiceRequest> request) {
  // Cleared before the call, so that a FetchPlayerData made during it sets the flag again and gets
  // a fetch of its own.
  m_pendingValueFetch = false;
  const std::string player = m_playerId;
  const BackendResult result = co_await client().Call("GetPlayerData");
  if (result.error) {
    m_pendingValueFetch = true;
    const ServiceError error = HandleBackendError(*result.error);
    Log::MessageRelease("Can't fetch the player data: " + error.ToString());
    request->RaiseError(error);
    co_return;
  }
  // Whoever has signed in meanwhile has come with their own.
  if (player == m_playerId) LoadFromLoginData(result.data);
  succeed(*request, result);
}

// One update has one permission; those with the other follow.
Async<> Backend_PlayerDataService::sendChanges(Ref<SequentialServiceRequest> request) {
  UserData changes;
  // The first waiting key decides. With a private, b public and c private, a and c go now and b
  // with the next request. Deletions have no permission and all go with this one.
  const auto permission = m_pendingValueUpdates.empty() ? UserDataValuePermission::Private
                                                        : m_pendingValueUpdates.begin()->second.Permission;
  for (const auto& entry : m_pendingValueUpdates) {
    if (entry.second.Permission == permission) changes.insert(entry);
  }
  // Taken out before the call, so that whatever is in the pending collections afterwards was
  // written while it ran.
  for (const auto& entry : changes) m_pendingValueUpdates.erase(entry.first);
  std::set<std::string> deletions = std::exchange(m_pendingDeleteKeys, {});
  const std::string player = m_playerId;

  Json data = Json::object(), keysToRemove = Json::list();
  for (const auto& [key, value] : changes) data.set(key, value.Value);
  for (const std::string& key : deletions) keysToRemove.add(key);
  Json call = Json::object();
  call.set("Data", std::move(data));
  call.set("KeysToRemove", std::move(keysToRemove));
  call.set("Permission", permission == UserDataValuePermission::Public ? "Public" : "Private");
  const BackendResult result = co_await client().Call("UpdatePlayerData", std::move(call));
  if (!result.error) co_return succeed(*request, result);
  // The former player's changes and deletions must not reach the new account; only the purchase
  // records go on to it.
  if (player != m_playerId) {  // somebody else has signed in meanwhile
    std::erase_if(changes, isOfPlayer);
    deletions.clear();
  }
  // The next try sends them again, unless they have changed since.
  for (const auto& entry : changes) {
    // insert leaves an existing entry alone. If 1 was sent and 2 written during the call, 2 stays;
    // a key deleted meanwhile isn't brought back.
    if (!m_pendingDeleteKeys.contains(entry.first)) m_pendingValueUpdates.insert(entry);
  }
  for (const std::string& key : deletions) {
    if (!m_pendingValueUpdates.contains(key)) m_pendingDeleteKeys.insert(key);
  }
  const ServiceError error = HandleBackendError(*result.error);
  Log::MessageRelease("Can't send the player data: " + error.ToString());
  request->RaiseError(error);
}

}  // namespace mirrowen
