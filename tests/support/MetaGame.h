#pragma once

#include <gtest/gtest.h>

#include <vector>

#include "content/CMSService.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/framework/VeskDataVersion.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/Clock.h"
#include "engine/World.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "support/FakeServices.h"

namespace mirrowen {

// The game behind the screens, with the real content and a player who has just arrived: what the player owns,
// what time does, what rewards bring. Tests add the managers of their own room in makeManagers().
class MetaGame : public testing::Test {
 protected:
  explicit MetaGame(const std::string& language = "") {
    CMSService& content = CMSService::Initialize();
    content.loader().AddDatabaseVariantMapping("localisation", "", language);
    content.Load();
    Injection::Map<Clock>(clock);
    Injection::Map<IServiceManager>(services);
    Injection::Map<World>(world);
    Injection::Map<PlayerModel>(player);
    const auto features = make<FeatureModel>();
    Injection::Map<FeatureModel>(features);
    features->LoadFeatures(*CMS::settings()->m_features);
    Injection::Map<EventDispatcher>(shellBus);
    player->Initialize();
    services->serverTime = clock->utc;
  }
  ~MetaGame() override {
    endMeta();
    Injection::DestroyProvider(InjectionContext::Shell);
    CMSService::Dispose();
  }

  void SetUp() override { startMeta(); }

  void startMeta() {
    metaBus = make<EventDispatcher>();
    metaBus->AddDispatcher(*shellBus);
    Injection::Map<EventDispatcher>(InjectionContext::Meta, metaBus);
    Injection::Map<ConditionUpdater>();
    makeManagers();
    for (const Ref<IManager>& manager : managers) manager->Initialize();
    for (int i = 0; i < 2; ++i) world->runFrame({});  // the heartbeat begins
  }
  void endMeta() {
    for (const Ref<IManager>& manager : managers) manager->stopListening();
    for (const Ref<IManager>& manager : managers) manager->UnsubscribeFromEvents();
    for (const Ref<IManager>& manager : managers) manager->Destroy();
    managers.clear();
    Injection::DestroyProvider(InjectionContext::Meta);
  }

  virtual void makeManagers() {
    currencies = add<CurrencyManager>();
    timers = add<TimersManager>();
    rewards = add<RewardsManager>();
  }
  template <class T>
  T* add() {
    const Ref<T> manager = make<T>();
    Injection::Map<T>(manager);
    managers.push_back(manager);
    return manager.get();
  }

  // The game is killed, and started again from what was saved.
  void restart(TimeSpan away = {}) {
    const std::vector<uint8_t> file = VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer();
    endMeta();
    pass(away);
    player->Reset();
    player->LoadFromDto(*VeskDataVersion::Unwrap(file, PlayerModelDto::Record));
    startMeta();
  }

  // Time goes by, and the game runs a frame.
  void pass(TimeSpan time) {
    clock->advance(time);
    if (services->serverTime) services->serverTime = *services->serverTime + time;
    world->runFrame(time);
  }

  float balance(CurrencyId currency) const { return currencies->GetCurrency(currency)->GetValue(); }
  // As a debug screen would, past all rewards.
  void setBalance(CurrencyId currency, float value) {
    currencies->GetCurrency(currency)->SetValue(value, true);
  }
  // An error keeps that reward from the player while he tries to take it.
  void failToGive(Rewards& reward, const std::function<void()>& take) {
    rewards->AddKind<RewardItemTimer>(nullptr,
                                      [](auto&, const auto&, auto&) { throw std::runtime_error("not now"); });
    const Rewards own = std::exchange(reward, {make<RewardItemTimer>()});
    take();
    reward = own;
  }

  const Ref<SettableClock> clock = make<SettableClock>();
  const Ref<FakeServices> services = make<FakeServices>();
  const Ref<World> world = make<World>();
  const Ref<PlayerModel> player = make<PlayerModel>();
  const Ref<EventDispatcher> shellBus = make<EventDispatcher>();
  Ref<EventDispatcher> metaBus;
  std::vector<Ref<IManager>> managers;
  CurrencyManager* currencies = nullptr;
  TimersManager* timers = nullptr;
  RewardsManager* rewards = nullptr;
};

}  // namespace mirrowen
