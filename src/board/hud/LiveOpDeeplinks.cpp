/*
 * Finds the event whose board is open, and runs two shortcuts: into an event, and back to the
 * default board. The first is given its event or takes it from the open board; while shown it is
 * the fly target for the event and for its currency. The second counts what waits on the default
 * board, on each show and each change that it hears of. Both change boards by a request on the
 * meta bus.
 */
#include "board/hud/LiveOpDeeplinks.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrder.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/ITutorialManager.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpDeeplinkItem, LiveOpTimerCoreDeeplinkItem, (m_collects))
COMPONENT_TYPE(BackToMainBoardDeeplinkItem, AbstractCoreDeeplinkItem, (m_breadcrumb))

ILiveOpEvent* eventOfOpenBoard() {
  const auto* board = Injection::Get<IBoardManager>();
  if (!board) return nullptr;
  for (ILiveOpEvent* event : RunningEvents()) {
    // Without the check for null, an event that has no board would match a board manager that has
    // no owner.
    if (event->board() && event->board() == board->boardOwner()) return event;
  }
  return nullptr;
}

void LiveOpDeeplinkItem::ActivateListeners() {
  // An item without an event at this point counts as one of the event's own board, and the flag is
  // not taken back. ShouldBeShown lets it stand there, where an item that was given its event
  // hides.
  if (!GetLiveOp()) {
    const auto* board = Injection::Get<IBoardManager>();
    if (ILiveOpEvent* event = eventOfOpenBoard()) {
      SetLiveOp(*event);
    } else if (!m_liveOpEvent.wasSet() && board && board->boardId() == BoardId(BoardId::Default)) {
      // wasSet tells an event that is gone from one that was never given; only the latter is
      // logged, and only on the default board.
      Log::Error(
          "LiveOpBoardItemShopDeeplink can't find LiveOpEventBoard, make sure this is on a live op board!");
    }
    m_isOfBoard = true;
  }
  DeactivateListeners();
  if (ILiveOpEvent* event = GetLiveOp())
    event->onPhaseChange.add(m_changes, [this](ILiveOpPhase&) { CheckVisibility(); });
}

bool LiveOpDeeplinkItem::ShouldBeShown() const {
  return LiveOpTimerCoreDeeplinkItem::ShouldBeShown() && (m_isOfBoard || eventOfOpenBoard() != GetLiveOp());
}

void LiveOpDeeplinkItem::OnDeeplinkButtonClicked() {
  ILiveOpEvent* event = GetLiveOp();
  if (!event || !event->GetCurrentPhase())
    return Log::Warning("Deeplink couldn't find liveop event when clicked");
  const IBoardOwner* board = event->board();
  const BoardDefinition* definition = board ? board->definition() : nullptr;
  // On the event's own board, or for a board without a gameplay screen, the tap goes on to the
  // phase's popup below.
  if (definition && definition->m_gamplayScreen && eventOfOpenBoard() != event) {
    // Who has found the way needn't be shown it.
    if (auto* lessons = Injection::Get<ITutorialManager>())
      lessons->SetTutorialCompleted(CmsId::parse("LiveOp-Toyshop-BackToBoard"));
    tellMeta(GameEvents::RequestPlayCore(board->boardId()));
    return;
  }
  // The prizes beside a shop are taken where it is entered.
  const bool isShop = event->TryGetFeatureProcessor<IShopGoalListLiveOpFeature>();
  // A shop tries to collect first, and shows its popup only when that returns false.
  if (!isShop || !CollectGoalReward(*event)) event->GetCurrentPhase()->ShowPhasePopup();
}

void LiveOpDeeplinkItem::DoShow() {
  LiveOpTimerCoreDeeplinkItem::DoShow();
  for (const Weak<BaseLayerElement>& counter : children()) {
    if (counter) counter->Show();
  }
  setFlyTarget(true);
}

void LiveOpDeeplinkItem::DoHide() {
  // Ends the role as target before the base class hides the item.
  setFlyTarget(false);
  LiveOpTimerCoreDeeplinkItem::DoHide();
}

void LiveOpDeeplinkItem::setFlyTarget(bool isTarget) {
  auto* targets = Injection::Get<RewardSettingsController>();
  // The new state is stored before the checks, so a second call with the same value ends here and
  // nothing is registered twice.
  if (std::exchange(m_isFlyTarget, isTarget) == isTarget || !targets) return;
  // Kept in a member, as the event may be gone by the time the target is removed, which needs the
  // same id.
  if (isTarget && GetLiveOp() && GetLiveOp()->LiveOpId()) m_eventId = GetLiveOp()->LiveOpId()->guid();
  if (isTarget) {
    targets->SetLiveOpFlyTarget(m_eventId, *this);
  } else {
    targets->RemoveLiveOpFlyTarget(m_eventId, *this);
  }
  if (m_collects == CurrencyId::None) return;
  if (isTarget) {
    targets->SetCurrencyFlyTarget(m_collects, *this);
  } else {
    targets->RemoveCurrencyFlyTarget(m_collects, *this);
  }
}

// ---- Back to the market

void BackToMainBoardDeeplinkItem::ActivateListeners() {
  DeactivateListeners();
  auto* liveOps = Injection::Get<ILiveOpsManager>();
  if (liveOps) liveOps->onEventChange.add(m_changes, [this](ILiveOpEvent&) { UpdateBreadcrumb(); });
  // What is bought here may be for there.
  hearMeta<ItemQueueChangedEvent>(m_changes, [this](const auto&) { UpdateBreadcrumb(); });
}

void BackToMainBoardDeeplinkItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  UpdateBreadcrumb();
}

// Customers that can be served, items that wait for a place, and what the season has.
void BackToMainBoardDeeplinkItem::UpdateBreadcrumb() {
  // A queue or order manager that is null counts as nothing. With 2 placeable items, 3 orders of
  // which 1 is ready, and a season pass with 4 notifications, the badge gets 2 + 1 + 4 = 7.
  const auto* market = Injection::Get<IDefaultBoardManager>();
  if (!m_breadcrumb || !market) return;
  int32_t waiting = market->itemQueue() ? int32_t(market->itemQueue()->GetPlaceableItems().size()) : 0;
  if (market->orders()) {
    const auto orders = market->orders()->GetCurrentActiveOrders();
    waiting +=
        int32_t(std::ranges::count_if(orders, [](const auto& order) { return order->isOrderReady(); }));
  }
  for (const ILiveOpEvent* event : RunningEvents()) {
    if (event->TryGetFeatureProcessor<ISeasonPassLiveOpFeature>())
      waiting += event->GetBreadcrumbNotifications();
  }
  m_breadcrumb->SetBreadcrumb(waiting);
}

void BackToMainBoardDeeplinkItem::OnDeeplinkButtonClicked() {
  tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
}

}  // namespace mirrowen
