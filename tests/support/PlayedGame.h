/*
 * Runs a saved game together with a world, a stage and a popup layer, so that tests can see which
 * popups come up. The constructor maps the shared objects, builds the interface, loads the
 * progress and opens the town. After that frames() drives services, stage, priorities and world in
 * turn, and when reload() returns true it opens the town afresh and notes that in a flag.
 */
#pragma once

#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Stage.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/AccountEvents.h"
#include "meta/accounts/CloudSaveManager.h"
#include "save/IdentityLinkageModel.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "services/FocusManager.h"
#include "support/QuietTown.h"
#include "support/SavedGame.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// A device with a screen on which popups come up.
struct PlayedGame : SavedGame {
  PlayedGame(const std::filesystem::path& folder,
             const std::filesystem::path& backendFile,
             const std::string& player)
      : SavedGame(folder, backendFile, player) {
    CMSService::SharedInstance()->Load();
    Injection::Map<World>(world);
    Injection::Map<Stage>(stage);
    Injection::Map<Assets>(make<Assets>(*world, assetPath("")));
    Injection::Map<Preferences>(make<Preferences>(folder / "preferences.json"));
    Injection::Map<EventDispatcher>(InjectionContext::Shell, make<EventDispatcher>());
    // Added before ReportAccountDeletionAtStart() below, so that a deletion reported at the start
    // is noted as well. Context and user id are joined without a gap: "start" and "7" give
    // "start7".
    Injection::Get<EventDispatcher>()->Add<GameEvents::AccountDeletion>(
        *models, [this](const auto& event) { deletionEvents += event.context + event.userId; });
    Injection::Map<FocusManager>();
    world->layout.add(*stage, [this] { stage->layOut(); });
    auto* root = &world->root().createChild("ui").add<MoravelUIController>();
    popups = &root->object().add<MoravelUIPopupController>();
    Injection::Map<MoravelUIPopupController>(Ref(popups));
    root->Initialize();
    root->ShowAllLayers();
    ReportAccountDeletionAtStart();
    load();
    models->find<GameplayModel>()->boards().defaultBoard().grid().setInitialBoardGenerated(true);
    models->cloud().enableCloudSaving = true;
    openTown();
  }
  // The members still live while this runs, so the town's managers go before the world and the
  // quiet town that they were given.
  ~PlayedGame() { Injection::DestroyProvider(InjectionContext::Meta); }

  void openTown() {
    Injection::DestroyProvider(InjectionContext::Meta);
    Injection::Map<CloudSaveManager>();
    Injection::Get<CloudSaveManager>()->Initialize();
    Injection::Map<MetaPriorityManager>();
    Injection::Get<MetaPriorityManager>()->Activate(*quiet);
  }
  // Sixty frames of 0.02 seconds are 1.2 seconds of the game's time.
  void frames(int count = 60) {
    for (; count > 0; --count) {
      services.runFrames(1);
      stage->update(0.02f);
      Injection::Get<MetaPriorityManager>()->Update();
      world->runFrame(TimeSpan::fromSeconds(0.02));
      if (reload()) {
        openTown();
        models->cloud().enableCloudSaving = true;
        wasRebuilt = true;
      }
    }
  }
  template <class T>
  T* open() {
    T* popup = popups->GetPopupOfType<T>();
    // A popup without a parent counts as closed, even if the controller still finds it.
    return popup && popup->parent() ? popup : nullptr;
  }

  PlayerModel& player() { return *models->find<PlayerModel>(); }
  IdentityLinkageModel& identity() { return *models->find<IdentityLinkageModel>(); }
  void reach(int32_t level, float coins) {
    // Levels are counted from 0 in the save: level 5 is stored as 4.
    player().progression.SetPlayerLevelData({level - 1, {}, {}});
    player().currency.SetValueExplicit(CurrencyId::Coins, coins);
    player().currency.RegisterChange();
  }

  const Ref<QuietTown> quiet = make<QuietTown>();
  const Ref<World> world = make<World>();
  const Ref<Stage> stage = make<Stage>(*world);
  MoravelUIPopupController* popups;
  std::string deletionEvents;
  bool wasRebuilt = false;
};

}  // namespace mirrowen
