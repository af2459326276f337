#pragma once

#include "services/StorageServiceSaveResponse.h"
#include "shell/ShellState.h"

namespace mirrowen {

// The steps that build the meta game, from its saves and its content to its managers. They run at the start
// and again for every reload; the last ones take it down.

// Testers may play in a world of their own: see TestEnvironmentManager.
class MetaStateTestEnvironment final : public ShellState {
 protected:
  void OnInit() override;
  Async<> Work() override;
};

// A version of the game that is too old goes no further.
class ShellStateRequireUpdate final : public ShellState {
 protected:
  Async<> Work() override;
};

// Goes over to newer content where it is complete on this device. The player waits for it only where the game
// can't be played with what is there.
class MetaResolveCmsDownloadState final : public ShellState {
 protected:
  Async<> Work() override;
};

// Fetches what was published since the last time; the game also begins without.
class MetaStateUpdateRemoteData final : public ShellState {
 protected:
  Async<> Work() override;
};

// The meta game's bus, its pools, and empty content.
class MetaStateInitialiseContext final : public AbstractState {
 protected:
  void OnEnable() override;
};

// All that was saved. The player must make room where progress can't be written.
class MetaStateLoadModels final : public ShellState {
 protected:
  Async<> Work() override;

 private:
  void onSaveResponse(StorageServiceSaveResponse& response);
};

class MetaStateLoadCMS final : public BuildingState {
 protected:
  Async<> Work() override;
};

// Experiments: which variants the player has, and what they change in the content.
class MetaStateABTest final : public BuildingState {
 protected:
  Async<> Work() override;
};

// Corrections of the content, which all managers are to find applied.
class MetaStateQuickFix final : public AbstractState {
 protected:
  void OnEnable() override;
};

// All managers: see LogicManagers.cpp for the list.
class MetaStateLogicManagers final : public BuildingState {
 protected:
  Async<> Work() override;
};

class MetaStateInitializeLiveOpDependencies final : public BuildingState {
 protected:
  Async<> Work() override;
};

class MetaStateStoreManager final : public BuildingState {
 protected:
  Async<> Work() override;
};

// Packages of assets without which the player can't go on. All others come while they play.
class MetaResolveAssetsDownloadState final : public BuildingState {
 protected:
  Async<> Work() override;
};

// Nobody is asked at the first start: until the player says otherwise, there are notifications.
class ShellStateNotificationPermissions final : public AbstractState {
 protected:
  void OnEnable() override;
};

// Once, on devices that want players to be asked.
class ShellStateTrackingPermissions final : public ShellState {
 protected:
  Async<> Work() override;
};

// What the content says about the events that tell how the game is played.
class MetaStateAnalytics final : public AbstractState {
 protected:
  void OnEnable() override;
};

// Whether the player goes on with the progress here or in the cloud.
class MetaStateCloudSaveResolution final : public ShellState {
 protected:
  Async<> Work() override;
};

class MetaStateLogicManagersDispose final : public ShellState {
 protected:
  Async<> Work() override;
};

class MetaStateDisposeContext final : public ShellState {
 protected:
  Async<> Work() override;
};

// Also at the end of the program: forgets the content and all that lives no longer than the meta game.
void disposeMetaContext();

// After a long absence the backend may say something new.
class MetaRefreshServerConnectionState final : public ShellState {
 protected:
  Async<> Work() override;
};

}  // namespace mirrowen
