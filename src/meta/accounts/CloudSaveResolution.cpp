#include "meta/accounts/CloudSaveResolution.h"

#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/accounts/CloudSaveComparison.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

static CloudSaves& cloud() { return Injection::Need<ModelManager>().cloud(); }

static bool choose(bool useCloud, const char* reason) {
  useCloud ? cloud().CommitCloudLoadedModels(reason) : cloud().ChooseLocalModelsOverCloud(reason);
  return useCloud;
}

// Support has to see what a player gave up.
static void tellWhatIsCompared(PlayerModel& local, PlayerModel& remote) {
  const auto tell = [](PlayerModel& player) {
    const auto number = [&](CurrencyId id) { return std::to_string(int64_t(player.currency.GetValue(id))); };
    return number(CurrencyId::Gems) + ", " + number(CurrencyId::Coins) + ", " +
           std::to_string(player.progression.GetPlayerLevelData().experienceCurrent);
  };
  Log::MessageRelease("Comparing local to cloud.  L: " + tell(local) + " vs C: " + tell(remote));
}

static Async<std::optional<bool>> askPlayer(Ref<PlayerModel> local, Ref<PlayerModel> remote) {
  // Until it is answered nothing is saved to the cloud by itself: the copies would be loaded anew for that.
  const auto question = make<LockObject>("CloudSaveResolution");
  cloud().accountDecisions.Retain(*question);
  const auto useCloud = co_await reply<std::optional<bool>>([&](auto answer) {
    // In the game the player may be in the shop by now. The loading screen has no such layer.
    const bool isInGame = accountPopups() == Injection::Get<MoravelUIPopupController>();
    showAccountPopup<CloudSaveConflictResolutionPopup>(
        &UISettings::m_cloudSaveConflictResolutionPopup,
        [local, remote, answer](CloudSaveConflictResolutionPopup& popup) {
          popup.Init(*local, *remote);
          const auto listen = [&](Event<>& event, bool useCloud) {
            event.clear();
            event.add(popup, [answer, useCloud] { answer(useCloud); });
          };
          listen(popup.onUseCloudData, true);
          listen(popup.onUseLocalData, false);
        },
        isInGame ? &DefaultLayers::SystemPopups : nullptr);
  });
  if (useCloud) choose(*useCloud, *useCloud ? "CloudLoad_UseCloudChosen" : "CloudLoad_UseLocalChosen");
  co_return useCloud;
}

Async<std::optional<bool>> ResolveCloudCopies(CloudModels copies, CloudSaveOccasion occasion) {
  const Ref<PlayerModel> local(Injection::Get<PlayerModel>());
  Ref<PlayerModel> remote;
  bool haveSameBoard = true;
  for (const Ref<IPersistentModel>& copy : copies) {
    if (auto* player = dynamic_cast<PlayerModel*>(copy.get()); player && !remote) remote = Ref(player);
    if (auto* gameplay = dynamic_cast<GameplayModel*>(copy.get())) {
      haveSameBoard = BoardsAreEqual(Injection::Need<GameplayModel>(), *gameplay);
    }
  }
  if (!remote) co_return choose(false, "CloudLoad_UseLocalChosen");
  tellWhatIsCompared(*local, *remote);
  if (occasion == CloudSaveOccasion::Order || remote->cloudSaveMetadata.forceRemoteLoad()) {
    co_return choose(true, "CloudLoad_ForcedCloudSupport");
  }
  CloudSaveChoice better = ChooseCloudSave(*local, *remote);
  if (better == CloudSaveChoice::CloudBetter) {
    Log::MessageRelease("Cloud model much higher level than local");
  } else if (better == CloudSaveChoice::LocalBetter) {
    Log::MessageRelease("Local model much higher level than cloud");
  }
  if (better == CloudSaveChoice::Equal && occasion == CloudSaveOccasion::GoneOn) {
    better = CloudSaveChoice::CloudBetter;
  } else if (better == CloudSaveChoice::Equal) {
    // An hour of merging may have earned nothing yet, and neither a card nor a pass shows in the wallet.
    const bool lacksSomething = HasWhatIsMissing(*remote, *local);
    const bool hasSomething = HasWhatIsMissing(*local, *remote);
    if (!haveSameBoard || (lacksSomething && hasSomething)) {
      better = CloudSaveChoice::AskPlayer;
    } else if (lacksSomething) {
      better = CloudSaveChoice::CloudBetter;
    }
  }
  switch (better) {
    case CloudSaveChoice::Equal:
      Log::MessageRelease("Player models look equal, automatically accepting the local save.");
      co_return choose(false, "CloudLoad_ForcedLocalEqual");
    case CloudSaveChoice::CloudBetter:
      // Who signs in wants that game back. Nobody else expects to find another one.
      if (cloud().IsGameOfOtherAccount() && occasion != CloudSaveOccasion::SignIn) break;
      co_return choose(true, "CloudLoad_ForcedCloudBetter");
    case CloudSaveChoice::LocalBetter:
      // Whoever signs in on a phone of somebody else's has a game of their own to lose.
      if (cloud().IsGameOfOtherAccount()) break;
      co_return choose(false, "CloudLoad_ForcedLocalBetter");
    case CloudSaveChoice::AskPlayer:
      Log::MessageRelease(
          "Models are too different to automatically select.  Displaying conflict resolution popup");
  }
  co_return co_await askPlayer(local, remote);
}

}  // namespace mirrowen
