#include "analytics/MetaAnalyticsManager.h"

#include "board/GameEvents.h"
#include "board/grid/GridEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "meta/chat/ChatState.h"
#include "meta/story/StoryEvents.h"
#include "meta/story/StoryProgressionTimeline.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "ui/framework/LoadingScreenMonitor.h"

namespace mirrowen {

static void count(const char* trait, int32_t by = 1) {
  Injection::Get<PlayerModel>()->segmentation.traits.AddInt(trait, by);
}

void MetaAnalyticsManager::Initialize() {
  EventDispatcher& bus = *Injection::Get<EventDispatcher>();
  bus.Add<GameEvents::SlotPurchased>(*m_listener, [](const auto& bought) {
    track(SlotPurchasedEvent{bought.slotIndex, bought.cost, CurrencyName::FromEnum(bought.id)});
    count(PlayerTraitKeys::GemsSpentOnStorage);
  });
  bus.Add<GameEvents::LevelUp>(*m_listener, [](const auto& reached) {
    track(LevelUpEvent{reached.newLevel});
    if (reached.newLevel == 3) track(GameTutorialCompleteEvent{});
  });
  bus.Add<GameEvents::GameDayCompleted>(
      *m_listener, [](const auto& completed) { track(GameDayCompletedEvent{completed.gameDay}); });
  bus.Add<GameEvents::RewardsClaimed>(*m_listener, [](const auto& claimed) {
    track(RewardClaimedEvent{claimed.context.value,
                             claimed.reason.value,
                             claimed.rewardId,
                             claimed.rewardInstanceId,
                             claimed.wallet});
  });
  bus.Add<ChatCompletedEvent>(*m_listener, [](const auto& chat) {
    track(ConversationCompleteEvent{chat.chatId, chat.seconds, chat.skipped, true});
  });
  bus.Add<GridHandlerActivatedEvent>(*m_listener, [](const auto& opened) {
    if (opened.disableAnalytics) return;
    track(CoreOpenedEvent{});
    count(PlayerTraitKeys::CoreSessionCount);
  });
  bus.Add<GridHandlerDeactivatedEvent>(*m_listener, [](const auto& closed) {
    if (!closed.disableAnalytics) track(CoreClosedEvent{}, closed.handler->boardManager()->boardId().id);
  });
}

}  // namespace mirrowen
