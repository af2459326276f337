#pragma once

#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/ModuleTask.h"
#include "services/ICloudModelStorageService.h"

namespace mirrowen {

// Settles, once in a run and after each long break, whether the player goes on with the progress on this
// device or with that in the cloud. Lives as long as the program.
class CloudSaveAtStart final : public Object {
 public:
  // The player has to do something before the game goes on.
  Event<> onQuestion;

  // Before there is a meta game: takes the cloud's progress when customer support has ordered it.
  Async<> ForceCloudLoad();
  // As the last step before the town is shown, each time that it is built. True when it has to be built once
  // more, with the progress from the cloud.
  Async<bool> Resolve();
  // Before the town is built anew for a player who was away: another device may have gone on meanwhile.
  void ResolveAgain();

 private:
  Async<Request<CloudModels>> load();
  void endOrder();

  bool m_hasResolved = false;
  bool m_hasTakenOrderedCopy = false;
  // Asked for as soon as the player has signed in, so that it arrives while the game is still being loaded;
  // and asked for again.
  Ref<ServiceRequest<CloudModels>> m_first;
};

// Saves to the cloud when the town opens, and settles conflicts that this or a later save finds.
class CloudSaveOnEntryTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;
};

}  // namespace mirrowen
