#include "debug/DebugOptions.h"
#include "economy/AdsManager.h"
#include "engine/EnumNames.h"
#include "foundation/Injection.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/player/PlayerModel.h"
#include "services/IServiceManager.h"
#include "services/PlayerTraitKeys.h"
#include "state/conditions/ConditionUpdater.h"
#include "store/bank/MockIAPService.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {
namespace {

// Money that was never spent.
void forgetPayments() {
  PlayerTraits& traits = Injection::Need<PlayerModel>().segmentation.traits;
  for (const char* key : {PlayerTraitKeys::RealMoneySpendAmountUSD,
                          PlayerTraitKeys::RealMoneySpendCount,
                          PlayerTraitKeys::DaysSinceSpendingRealMoney,
                          PlayerTraitKeys::DayOfFirstSpendingRealMoney,
                          PlayerTraitKeys::DayOfLastSpendingRealMoney}) {
    traits.SetInt(key, 0, true);
  }
  Injection::Need<ConditionUpdater>().EvaluatePurchaseUpdaters();
}

void writeBank(DebugPage& page) {
  page.heading("Bank");
  if (auto* store = dynamic_cast<MockIAPService*>(Injection::Get<IIAPService>())) {
    page.flag("Store", store->IsInitialized(), [store](bool isOpen) { store->SetOpen(isOpen); });
    page.flag("Bank_ForceDeferredPurchases", store->useDeferredPurchases, [store](bool isLater) {
      store->useDeferredPurchases = isLater;
    });
    page.show("Paid, and not given yet", std::to_string(store->GetPendingPurchases().size()));
  }
  page.action("ResetRealMoneySpendStatistic", forgetPayments);
}

void writeAds(DebugPage& page) {
  page.heading("Ads");
  page.action("ShowAdDebugger", [] {
    if (auto* service = IServiceManager::Find<IAdvertisingService>()) service->DisplayDebugger();
  });
  page.action("ResetAllAdPlacementAvailability", [] { Injection::Need<AdsManager>().DebugResetAllAds(); });
  for (int32_t type = 0; type < int32_t(RewardedAdType::Count); ++type) {
    page.show(std::string(enumName<RewardedAdType>(type)),
              Injection::Need<AdsManager>().CanShowAd(RewardedAdType(type)) ? "can be watched" : "none now");
  }
}

void writeTipJar(DebugPage& page) {
  page.heading("Tip jar");
  page.show("TipJarStatus",
            std::string(enumName<TipJarStatus>(int32_t(Injection::Need<TipJarManager>().status()))));
  page.action("SkipTipJarCooldown", [] { Injection::Need<TipJarManager>().DebugSkipWaiting(); });
}

}  // namespace

void storePage(DebugPage& page) {
  if (!Injection::Get<StoreManager>()) return;
  writeBank(page);
  writeAds(page);
  writeTipJar(page);
}

}  // namespace mirrowen
