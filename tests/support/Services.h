#pragma once

#include "services/ServiceManager.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {

// The service manager of one run of the game, in a folder that outlives it, with a clock that stands still.
struct Services {
  explicit Services(const std::filesystem::path& folder) : manager(make<ServiceManager>(clock, folder)) {}

  template <class P>
  P& add() {
    const Ref<P> provider = make<P>(*manager);
    manager->RegisterProvider<P>(provider);
    return *provider;
  }
  // Lets what runs on the worker end.
  template <class R>
  R finish(R request) {
    manager->worker().finish();
    return request;
  }

  const Ref<SettableClock> clock = make<SettableClock>();
  const Ref<ServiceManager> manager;
};

}  // namespace mirrowen
