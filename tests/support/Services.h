#pragma once

#include "services/ServiceManager.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {

// The service manager of one run of the game, in a folder that outlives it, with a clock that stands still.
struct Services {
  explicit Services(const std::filesystem::path& folder) : manager(make<ServiceManager>(clock, folder)) {}

  template <class P, class... Args>
  P& add(Args&&... args) {
    const Ref<P> provider = make<P>(*manager, std::forward<Args>(args)...);
    manager->RegisterProvider<P>(provider);
    return *provider;
  }
  void finishWork() {
    manager->network().finish();
    manager->worker().finish();
  }
  // Lets a few frames go by, and all that runs meanwhile end.
  void runFrames(int frames = 3) {
    for (; frames > 0; --frames) {
      finishWork();
      manager->Update();
    }
    finishWork();
  }
  template <class R>
  R finish(R request) {
    for (int i = 0; i < 100 && !request->isComplete(); ++i) runFrames(1);
    runFrames(1);
    return request;
  }

  const Ref<SettableClock> clock = make<SettableClock>();
  const Ref<ServiceManager> manager;
};

}  // namespace mirrowen
