#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

// A part of the game's logic that lives from one start of the meta game to the next. All managers are made
// and mapped first, then initialised in their order, so each finds the others in Initialize().
class IManager : public Object {
 public:
  virtual void Initialize() = 0;
  // All managers have stopped listening before the first one is destroyed. Here they also take back what they
  // have told others.
  virtual void UnsubscribeFromEvents() {}
  virtual void Destroy() {}
};

// A manager that waits for the store: it hears when that is there.
class IStoreDependencyManager {
 public:
  virtual void OnStoreInitialised() = 0;

 protected:
  ~IStoreDependencyManager() = default;
};

}  // namespace mirrowen
