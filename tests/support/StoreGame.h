/*
 * Sets up a store that tests can run without a real disk, backend or platform shop. The two fakes
 * stand in for local saves and player data, and a test steers them through their public flags and
 * onWrite hooks, which run just before a write. StoreGame maps the services and the player's
 * ModelManager in its constructor, since the managers made during SetUp() may look for them. After
 * that openStore() loads the store and starts its task, and wait() moves the clock, the store's
 * conditions and the task on together. A restart ends the old task before it opens the store
 * again.
 */
#pragma once

#include <functional>
#include <map>

#include "engine/Preferences.h"
#include "save/IPlayerModel.h"
#include "save/ModelManager.h"
#include "save/registry/RegistryModel.h"
#include "services/PlayerDataKeys.h"
#include "store/bank/BankController.h"
#include "store/bank/MockIAPService.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreManagerTask.h"
#include "support/MetaGame.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {

// A disk that has room, or not.
class FakeStorage final : public ILocalStorageService {
 public:
  SaveRequests VerifySave(const Models& models) override { return SaveModelLocal(models); }
  SaveRequests SaveModelLocal(const Models& models) override {
    // A full disk is asked about first here and below: nothing is written, so onWrite stays silent
    // and the requests fail at once even if isSlow is set.
    if (onWrite && !isFull) onWrite();
    using Response = StorageServiceFileSaveResponse;
    // One request is shared by all the models of a save: three models give three entries that
    // point to the same request, and waiting holds it once. So finish() completes the whole save
    // with one call.
    if (isSlow && !isFull)
      return SaveRequests(models.size(), waiting.emplace_back(make<ServiceRequest<Response>>()));
    return SaveRequests(
        models.size(),
        isFull ? failedRequest<Response>(FrameworkError::NotSupported) : succeededRequest<Response>({}));
  }
  // Those who wait for a slow one hear that all is written.
  void finish() {
    // The list is emptied before anybody is told. A save that starts in answer to a success goes
    // into the new list and waits for the next finish(), and the loop doesn't walk over a list
    // that grows.
    for (const auto& request : std::exchange(waiting, {})) request->RaiseSuccess();
  }
  Request<bool> LoadModelLocal(IPersistentModel&) override {
    return failedRequest<bool>(FrameworkError::NotSupported);
  }
  LocalStorageServiceHooks& Hooks() override { return hooks; }

  bool isFull = false, isSlow = false;
  SaveRequests waiting;
  std::function<void()> onWrite;  // before it happens
  LocalStorageServiceHooks hooks;
};

// What is known about the player, whether the backend can be told of it or not.
class FakePlayerData final : public IPlayerDataService, public ISequentialService {
 public:
  using Answer = Ref<SequentialServiceRequest>;
  Answer FetchPlayerData() override { return answer(); }
  void ReEvaluate() override {}
  // Finds nothing even for a key that is in values; GetData and TryGetRepeatedData are the ones
  // that read them.
  const UserDataValue* TryGetData(const PlayerDataKey&) const override { return nullptr; }
  std::string GetData(const PlayerDataKey& key, const std::string& otherwise) const override {
    const auto found = values.find(key.ToString());
    return found == values.end() ? otherwise : found->second;
  }
  std::vector<UserDataValue> TryGetRepeatedData(const PlayerDataKey& key) const override {
    std::vector<UserDataValue> found;
    for (const auto& [name, value] : values) {
      if (key.IsMatch(name)) found.push_back({.Key = name, .LastUpdated = {}, .Value = value});
    }
    return found;
  }
  // The values are kept whatever answer() then says, so a write that fails or stays unanswered can
  // still be read here. onWrite runs once for the whole batch, before the first record changes.
  Answer SavePlayerData(const UserData& records) override {
    if (onWrite) onWrite();
    for (const auto& [key, record] : records) values[key] = record.Value;
    return answer();
  }
  Answer SavePlayerDataValue(const std::string& key,
                             const std::string& value,
                             UserDataValuePermission) override {
    if (onWrite) onWrite();
    values[key] = value;
    return answer();
  }
  Answer ClearPlayerDataValue(const std::string& key) override {
    if (onWrite) onWrite();
    values.erase(key);
    return answer();
  }
  Answer SavePlayerDataValue(const PlayerDataKey& key,
                             const std::string& value,
                             UserDataValuePermission permission) override {
    // Goes through the overload for plain strings, so that onWrite runs once and both kinds of key
    // end in the same entry.
    return SavePlayerDataValue(key.ToString(), value, permission);
  }
  Answer ClearPlayerDataValue(const PlayerDataKey& key) override {
    return ClearPlayerDataValue(key.ToString());
  }
  void Start(SequentialServiceRequest&) override {}

  bool isReached = true, answers = true;
  std::map<std::string, std::string> values;
  std::function<void()> onWrite;  // before it happens

 private:
  std::vector<Answer> unanswered;

  // Without answers the request is kept open in the list and isReached doesn't matter. Otherwise
  // it is complete before the caller gets it.
  Answer answer() {
    const Answer request = make<SequentialServiceRequest>(*this);
    if (!answers) return unanswered.emplace_back(request);
    isReached ? request->RaiseSuccess() : request->RaiseError(FrameworkError::NotConnected);
    return request;
  }
};

// The store with its real content, and a stand-in for the platform's store that keeps its ledger on the disk.
class StoreGame : public MetaGame {
 protected:
  // With another platform's store than the stand-in, if a test has one.
  explicit StoreGame(const Ref<IIAPService>& other = nullptr) {
    Injection::Map<IPlayerModel>(player);
    Injection::Map<RegistryModel>(registry);
    registry->Initialize();
    Injection::Map<IIAPService>(other ? other : Ref<IIAPService>(platform));
    Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences.json"));
    services->storage = &storage;
    services->playerData = &playerData;
    player->LoadFromDto(*VeskDataVersion::Wrap(player->SaveToDto()));
    const auto models = make<ModelManager>();
    models->Register(player, ModelPersistenceFrequencies::OnChange);
    models->setEnableSaving(true);
    Injection::Map<ModelManager>(models);
  }

  void makeManagers() override {
    MetaGame::makeManagers();
    store = add<StoreManager>();
    // Mapped before the bank is added, so that the bank can find the store from its first moment.
    Injection::Map<IStoreManager>(Ref(store));
    bank = add<BankController>();
  }
  void SetUp() override {
    // The base comes first, because store is null until makeManagers() has run.
    MetaGame::SetUp();
    openStore();
  }
  void openStore() {
    store->Load();
    store->StartupEvaluation();
    task = make<StoreManagerTask>();
    task->Enter();
    wait();
  }
  void restartStore(TimeSpan away = {}) {
    // The old task has to leave and stop listening before the restart, as openStore() puts a new
    // one in its place.
    task->Exit();
    task->stopListening();
    restart(away);
    openStore();
  }

  void wait(TimeSpan time = TimeSpan::fromSeconds(1)) {
    // Time passes first, so that the conditions are judged by the new time and the task sees their
    // outcome. Needs the task that openStore() makes.
    pass(time);
    store->EvaluateConditionItems();
    for (int i = 0; i < 2; ++i) task->Update();
  }
  void setLevel(int32_t level) {
    // Levels are counted from zero in the model: setLevel(5) stores 4. The wait lets the store's
    // conditions see the new level.
    player->progression.SetPlayerLevelData({level - 1, {}, {}});
    wait();
  }

  // The row has to be in the store. A product of another type ends in std::bad_cast.
  StoreProduct& product(const std::string& row) const {
    return dynamic_cast<StoreProduct&>(*store->Products.GetProduct(row));
  }
  void buy(const std::string& row) { bank->PurchaseProduct(product(row), nullptr); }

  FakeStorage storage;
  FakePlayerData playerData;
  // Declared before platform, whose ledger path is made from it.
  const TemporaryFolder folder;
  const Ref<RegistryModel> registry = make<RegistryModel>();
  const Ref<MockIAPService> platform = make<MockIAPService>(folder.path / "ledger.json");
  StoreManager* store = nullptr;
  BankController* bank = nullptr;
  Ref<StoreManagerTask> task;
};

}  // namespace mirrowen
