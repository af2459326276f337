#include "analytics/AnalyticsContexts.h"

#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "delivery/CMSContentDeliveryService.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "meta/story/ProgressionManager.h"
#include "services/Analytics.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/SessionTracker.h"
#include "services/WalletEventData.h"
#include "state/environment/ITestEnvironmentConfig.h"

namespace mirrowen {

Json sessionContext(const AnalyticsEventData& event) {
  const auto* time = IServiceManager::Find<IServerTimeService>();
  const auto* board = Injection::Get<IGridHandler>();
  const IBoardManager* shown = board && board->isShown() ? board->boardManager() : nullptr;
  return toJson({{"ts", event.timeStamp},
                 {"sts", time ? time->GetServerTime() : std::nullopt},
                 {"bid", std::string(MIRROWEN_VERSION)},
                 {"ssid", Injection::Get<SessionTracker>()->sessionId()},
                 {"cmsv", Injection::Get<CMSContentDeliveryService>()->activeManifest().contentVersion},
                 {"board",
                  !event.boardId.empty() ? event.boardId
                  : shown                ? shown->trackingId()
                                         : std::string()},
                 {"ptfm", "AND"},
                 {"escp", AnalyticsEventGroupScope::TryGetScopeId()}});
}

Json progressionContext() {
  const ProgressionValues values = Injection::Get<ProgressionManager>()->GetProgressionValues();
  return toJson({{"goal", values.gameDay},
                 {"tsk", values.task},
                 {"lvl", values.level},
                 {"opnt", values.openTasks},
                 {"xpPct", values.xpPercentToNextLevel}});
}

Json walletContext() {
  WalletEventData wallet;
  for (const auto& stat : Injection::Get<CurrencyManager>()->GetCurrencies())
    wallet.Add(CurrencyName::FromEnum(stat->id), int32_t(stat->GetValue()));
  return wallet.toJson();
}

void addBoardContext(AnalyticsEventData& event) {
  event.parameters.set("csnp", Json::object());
  event.parameters.set("cdff", Json::object());
}

}  // namespace mirrowen
