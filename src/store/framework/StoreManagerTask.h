#pragma once

#include <vector>

#include "foundation/ModuleTask.h"

namespace mirrowen {

class AbstractStoreProduct;

// Keeps the store going while the town is open: brings offers when their time has come, has their state
// saved, and lets their popups come when nothing else is on the screen.
class StoreManagerTask final : public IModuleTask, public IEnterTask, public IUpdateTask, public IExitTask {
 public:
  void Enter() override;
  void Update() override;
  void Exit() override;

 private:
  void start();
  void OnProductActivated(AbstractStoreProduct& product);
  void requestTurn();
  void useTurn();

  bool m_isRunning = false;
  bool m_isMorning = true;  // until the first quiet moment
  struct WaitingPopup {
    Weak<AbstractStoreProduct> product;
    bool onlyInMeta;
  };
  std::vector<WaitingPopup> m_productsToShow;
};

}  // namespace mirrowen
