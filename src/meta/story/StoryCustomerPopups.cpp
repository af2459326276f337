/*
 * Runs the popups around a story customer and the one for the end of the story. The intro popup
 * shows either a welcome or a notice to wait, depending on the narrative slot of the default
 * board. Accepting the customer makes their pending order active, then queues the cutscene, a
 * sound and the popup with the customer's card. Orders are looked up afresh at each step, because
 * they can change while a popup is open.
 */
#include "meta/story/StoryCustomerPopups.h"

#include "board/BoardEvents.h"
#include "board/grid/GridEvents.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/NarrativeOrderManager.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpUtil.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "store/IBank.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/PlaySoundQueueItem.h"

namespace mirrowen {

SCREEN_TYPE(StoryCustomerIntroPopup,
            DefaultSoundsPopupBase,
            (m_customer, m_welcome, m_waits),
            (OnGoButton, OnMarketButton))
SCREEN_TYPE(StoryCustomerReceivedPopup, DefaultSoundsPopupBase, (m_customerGoalTemplate, m_customerContainer))
SCREEN_TYPE(StoryEndOfContentPopup,
            PopupBase,
            (m_timerWrapper, m_nextEndOfContentEventStartTimer, m_forSale, m_soldOut),
            (OnPlayNowPressed, OnShopPressed))

template <class T, class F>
static Ref<PopupInstance> show(Ref<VeskAssetReferenceWrapper> MetaModuleSettings::*source, F setUp) {
  // The pointer to a settings member picks the asset, so it has to belong to the popup type T.
  // Without settings nothing opens and setUp is dropped.
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const SettingsDatabase* settings = CMS::settings();
  if (!settings) return nullptr;
  return popups.ShowPopup<T>(assetGuid(settings->m_metaModule.get()->*source), std::move(setUp));
}

static void showCustomer(const Weak<SceneObjectInstancePlaceholder>& place,
                         const CustomerOrderDefinition& order) {
  const CoreCustomerDefinition* customer = order.m_customer.value();
  auto& pool = Injection::Need<AddressableManagedPool>();
  // An order without a customer, or a popup without the placeholder, simply shows no figure.
  if (place && customer) pool.LinkPlaceholder(assetGuid(customer->m_customerTemplate), *place);
}

// Null while there is no default board, so callers have to check.
static AbstractOrdersManager* marketOrders() {
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  return boards.defaultBoardManager() ? boards.defaultBoardManager()->orders() : nullptr;
}

Ref<PopupInstance> StoryCustomerIntroPopup::ShowPopup(const StoryCustomerOrderDefinition& order) {
  return show<StoryCustomerIntroPopup>(
      &MetaModuleSettings::m_storyCustomerIntroPopup, [order = Ref(&order)](StoryCustomerIntroPopup& popup) {
        popup.m_definition = order;
        showCustomer(popup.m_customer, *order);
        const AbstractOrdersManager* orders = marketOrders();
        const NarrativeOrderManager* story = orders ? orders->narrativeOrderManager() : nullptr;
        // Waiting takes both a taken slot and an order that is still pending. A customer whose own
        // order already fills the slot is no longer pending and gets the welcome.
        const bool mustWait =
            story && !story->narrativeSlot().IsAvailable() && story->GetPendingOrderByDefinition(*order);
        for (const auto& part : popup.m_welcome) setActive(part, !mustWait);
        for (const auto& part : popup.m_waits) setActive(part, mustWait);
      });
}

void StoryCustomerIntroPopup::OnMarketButton() {
  Close();
  const AbstractOrdersManager* orders = marketOrders();
  const NarrativeOrderManager* story = orders ? orders->narrativeOrderManager() : nullptr;
  // Who has their place: the row leads to them once the market is open.
  if (const GameplayOrder* guest = story ? story->GetActiveStoryCustomer() : nullptr) {
    // With the row on screen, scrolling is enough, and no request to open the board is sent.
    if (MergerUIGoalsController* row = TutorialTriggers::Customers()) return row->ScrollToOrder(*guest);
    // The row isn't there yet, so the scrolling is put off until the grid becomes active. The
    // listener is added before the request below, so it can't miss the event that follows from it.
    hearMeta<GridHandlerActivatedEvent>(*guest, [guest](const auto&) {
      // Removed on its first call, or each later activation of the grid would scroll the row
      // again.
      metaBus()->Remove<GridHandlerActivatedEvent>(*guest);
      if (MergerUIGoalsController* row = TutorialTriggers::Customers()) row->ScrollToOrder(*guest);
    });
  }
  // Also reached when nobody holds the place; then the board opens without any scrolling.
  tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
}

void StoryCustomerIntroPopup::OnGoButton() {
  AbstractOrdersManager* orders = marketOrders();
  NarrativeOrderManager* story = orders ? orders->narrativeOrderManager() : nullptr;
  // Null when the order is no longer pending. The scene below can still play then, without adding
  // the order a second time.
  const Ref<GameplayOrder> pending(story && m_definition ? story->GetPendingOrderByDefinition(*m_definition)
                                                         : nullptr);
  // If the order can't be added, the popup closes here, so no scene or card announces a customer
  // who got no place.
  if (pending && !orders->AddActiveOrder(pending, story->narrativeSlot())) return Close();
  CutsceneDefinition* const scene = m_definition ? m_definition->m_introCutscene.value() : nullptr;
  auto* const queue = Injection::Get<ProgressionHandlingQueue>();
  // Sound and card depend on the scene: without a scene or a queue the popup just closes.
  if (scene && queue) {
    // The queue works in order: first the scene, then the sound, then the card. If the sound can't
    // be loaded, only that item is left out.
    queue->Add(make<CutsceneQueueItem>(*scene));
    const Ref<Object> arrival = Injection::Need<Assets>().loadNow(guidOfPath("sounds/customer-arrives"));
    if (auto* sound = dynamic_cast<SoundFile*>(arrival.get()))
      queue->Add(make<PlaySoundQueueItem>(*sound, 0));
    // Captures the definition itself and not the popup, which is closed below, long before this
    // item has its turn.
    queue->Add(make<CallFunctionQueueItem>(
        [order = m_definition] { StoryCustomerReceivedPopup::ShowPopup(*order); }, "Story customer"));
  }
  Close();
}

Ref<PopupInstance> StoryCustomerReceivedPopup::ShowPopup(const StoryCustomerOrderDefinition& order) {
  return show<StoryCustomerReceivedPopup>(
      &MetaModuleSettings::m_storyCustomerReceivedPopup,
      [order = Ref(&order)](StoryCustomerReceivedPopup& popup) { popup.m_definition = order; });
}

void StoryCustomerReceivedPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto& board = Injection::Need<IDefaultBoardManager>();
  // The order is searched on the board by its definition. If it isn't there, the popup still
  // opens, only without a card.
  const Ref order(board.orders() ? board.orders()->GetOrderByDefinition(*m_definition) : nullptr);
  if (!order || !m_customerContainer || !m_customerGoalTemplate) return;
  m_card = Injection::Need<AddressableManagedPool>().GetPlaceholder(
      assetGuid(order->customerDefinition->m_customerTemplate), m_customerGoalTemplate, *m_customerContainer);
  if (!m_card) return;
  m_card->Place(this);
  // The card gets its order before it is shown, so it never appears empty.
  m_card->SetCustomerOrderForPopupVisuals(order);
  m_card->Show();
}

void StoryCustomerReceivedPopup::DoCompleteHide() {
  // The card is borrowed from the pool and goes back when hiding is complete. The reset afterwards
  // keeps a repeated hide from returning it twice.
  if (m_card) m_card->ReturnToPool();
  m_card.reset();
  DefaultSoundsPopupBase::DoCompleteHide();
}

void StoryEndOfContentPopup::OnShopPressed() {
  Close();
  Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_Section_Town);
}

void StoryEndOfContentPopup::DoShow() {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  const auto next = liveOps ? liveOps->GetNextEndOfContentStart() : std::nullopt;
  // Also logged when there is no live ops manager at all, since that leaves the start empty too.
  if (!next) Log::Warning("Expected to find an EndOfContent event in the schedule but none available.");
  // Who is in town already comes by in a moment.
  const bool isAhead = next && *next > LiveOpUtil::now();
  // The timer counts only towards a start in the future. For an event that began ten minutes ago,
  // or for none, its wrapper is hidden.
  setActive(m_timerWrapper, isAhead);
  if (isAhead && m_nextEndOfContentEventStartTimer) m_nextEndOfContentEventStartTimer->Initialise(*next);
  const auto* bank = Injection::Get<IBank>();
  // Without a bank the popup shows the sold-out parts. Exactly one of the two groups is visible.
  const bool isForSale = bank && bank->IsAnythingOffered(StorePlacementId::Bank_Section_Town);
  for (const auto& part : m_forSale) setActive(part, isForSale);
  for (const auto& part : m_soldOut) setActive(part, !isForSale);
  // The base class comes last here, so the parts are already switched when it shows the popup.
  PopupBase::DoShow();
}

}  // namespace mirrowen
