#pragma once

#include "foundation/ExecutionQueue.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class PrizePreview;
class StoreProduct;
struct PurchaseAttemptData;

// Gives the player, at the next quiet moment, what was paid for and never arrived.
class BankResumePendingPurchasesTask final : public IModuleTask, public IUpdateTask {
 public:
  void Update() override;
};

// Keeps the offers at the side of the town's screen as they are in the store.
class SaleEntrypointsTask final : public IModuleTask, public IEnterTask, public IUpdateTask {
 public:
  void Enter() override;
  void Update() override;

 private:
  bool m_hasChanged = true;
};

// Tells the player how a purchase went.
class BankUIShowPurchaseResultsTask final : public IModuleTask, public IEnterTask, public IExitTask {
 public:
  void Enter() override;
  void Exit() override;

 private:
  void OnPurchaseSuccess(const PurchaseAttemptData& attempt, const Ref<MergerRewardUISequenceQueue>& queue);
  void showInTown(const StoreProduct& product);
  void endProgress();

  // Shown for as long as the platform's store is busy.
  Ref<AbstractQueueItem> m_progress;
  Ref<PrizePreview> m_town;
};

}  // namespace mirrowen
