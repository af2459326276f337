#pragma once

#include "engine/Async.h"
#include "foundation/Engine.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class AbstractStoreProductDefinition;

// Lets QA put a sale before a tester who plays in a test environment: a product as JSON in the player's data,
// "qa:bankSaleDebug", is on offer as soon as the game learns of it, once. It takes the place of the sale
// before it.
class StoreDebugTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;

  // Asks the backend first whether there is a new one.
  static Async<> InvokeDebugCheck();
  // A product that content doesn't have, until the next one.
  static void Offer(AbstractStoreProductDefinition& product);

 private:
  static void CheckUserData();
};

}  // namespace mirrowen
