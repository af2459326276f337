/*
 * Drives the whole running game with a simulated finger, direct button calls and counted frames,
 * and checks what the controls around a board charge, give or refuse. The fixture completes the
 * lessons, switches on the features it needs, and has helpers that open a board, place an item,
 * fill the storage or leave a generator empty. A test sets its state through the injected
 * managers, lets frames pass until entities and popups have caught up, acts, and then compares
 * gems, storage or visible popups. The frame counts matter: several tests act once shortly after
 * something has changed, when a tap must not count, and again later, when it must.
 */
#include <fstream>

#include "board/BoardEvents.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CallACustomerPopup.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/hud/InventoryPopup.h"
#include "board/hud/InventoryQuestions.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/hud/MergerUIBoosterConfirmationPanel.h"
#include "board/hud/MergerUIGoalTargetItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/GameplayOrderSlot.h"
#include "board/orders/OrderEvents.h"
#include "board/screen/GameplayScreenController.h"
#include "board/screen/InventoryButtonController.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyEvents.h"
#include "economy/CurrencyManager.h"
#include "engine/Device.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/ExecutionQueue.h"
#include "foundation/MetaBus.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/RewardContents.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/popups/ChestPopups.h"
#include "meta/popups/ChestWarningPopup.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/tipjar/TipJarManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/gameplay/InventorySlot.h"
#include "save/player/PlayerModel.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "services/Analytics.h"
#include "state/TimeUtil.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/StorePlacementId.h"
#include "store/framework/StoreManager.h"
#include "store/screens/BankSections.h"
#include "store/screens/MonetisationPopupTracking.h"
#include "support/Finger.h"
#include "support/PlayableBoard.h"
#include "support/RunningGame.h"
#include "ui/highlight/MoravelUIHighlightController.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

// What players buy beside the board, in the real game.
class BoardButtonsTest : public RunningGame {
 protected:
  // Marking each lesson as completed keeps it from starting in the middle of a test, where its
  // popups would take the taps. A test that needs a lesson again has to remove its completion
  // itself.
  BoardButtonsTest() {
    // No lessons now.
    Injection::Get<TutorialManager>()->Destroy();
    back();
    for (const TutorialIdentifier& lesson : *CMS::content()->m_tutorialIdentifiers)
      Injection::Get<TutorialManager>()->SetTutorialCompleted(CmsId(lesson));
    // Switched on by hand, whatever the player's progress would have unlocked, because the tests
    // below count on the bank and on the bell.
    for (const auto feature : {GameFeature::Monetisation_Feature, GameFeature::CallACustomer_Feature}) {
      FeatureModel::GetFeature(feature)->SetActive(true);
    }
  }
  // The request only starts the change of screens. The 200 frames let the board be built before a
  // test looks for its buttons or items.
  void open(const BoardId& id) {
    tellMeta(GameEvents::RequestPlayCore(id));
    frames(200);
  }
  void openWorkshop() {
    auto& boards = *Injection::Get<MultipleBoardsManager>();
    // The board is created only when none has this id yet, so a second call just opens the one
    // that is there.
    if (!boards.GetBoard(workshop->boardId())) boards.CreateBoard(*workshop);
    open(workshop->boardId());
  }
  // Looked up anew on each call, since opening another board changes the answer. There must be a
  // current board, as the pointer is followed without a check.
  static BoardManager& board() { return *Injection::Get<MultipleBoardsManager>()->currentBoard(); }
  // On the cell above the bucket, which is free at first.
  static GameEntity& newItem(const GameEntityDefinition& definition) {
    // The entity is placed without asking whether the cell is taken. Whoever calls this twice must
    // first move the earlier item away or mark it dead.
    GameEntity& item = Injection::Get<Contexts>()->game().CreateEntity(&definition);
    item.set<GridPositionComponent>(Vector2Int{3, 4});
    return item;
  }
  // Of the first customer, with all that they want in the storage.
  GameplayOrder& storeOrder() {
    // Each wanted item is made on the board, stored and then marked dead, so that in the end only
    // the storage can serve the order. There must be an active order, or at(0) throws.
    GameplayOrder& order = *board().orders()->GetCurrentActiveOrders().at(0);
    for (const GameEntityDefinition* wanted : order.GetCollectedGameEntityDefinitions()) {
      GameEntity& item = newItem(*wanted);
      frames(10);
      EXPECT_EQ(board().inventory()->StoreGameEntity(item), InvalidStorageReason::None);
      // The storage holds its own record by now. If the item stayed on the board, the order could
      // be served from there, and the next wanted item would land on the same cell.
      item.set<DeadComponent>();
    }
    frames(60);
    return order;
  }
  static bool isStorageEmpty() {
    // Asks the storage of the default board, whichever board is open, and looks at all its slots,
    // bought or not.
    InventoryManager& storage = *Injection::Need<MultipleBoardsManager>().defaultBoardManager()->inventory();
    return std::ranges::none_of(storage.GetAllInventorySlots(),
                                [](const InventorySlot* slot) { return slot->m_storedEntity != nullptr; });
  }
  static CurrencyStat& gems() { return *Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems); }

  // The place of the button that hurries it.
  Vector2 openWithEmptyBucket() {
    open(BoardId::Default);
    GameEntity& item = *CurrentGrid()->GetNode(bucket)->GetEntities().front();
    // Without this component the bucket has nothing left to give, which makes it something to
    // hurry. Selecting it brings its actions into the info panel, and the 90 frames let the panel
    // show them before the place of the button is measured.
    item.remove<GeneratorInventoryComponent>();
    item.set<SelectedComponent>();
    gems().SetValue(100, true);
    frames(90);
    const auto& actions = app.world().root().findBelow<CoreInfoPanel>()->m_actions;
    // The actions are indexed by the value of the enum, so the list in the panel has to keep the
    // order of ItemAction.
    return Finger::middleOf(actions[size_t(ItemAction::Speedup)]->object());
  }

  // The bucket's cell at the start of the default board. The cell that newItem() fills, {3, 4}, is
  // the one right above it.
  static constexpr Vector2Int bucket{3, 3};
  // Initialised after the base class has started the game, so the definitions are already loaded.
  // The fixture holds the owner for as long as a test may have a board made from it.
  const Ref<LoneBoardOwner> workshop =
      make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
};

TEST_F(BoardButtonsTest, WhoHasTooFewGemsForASlotIsLedToTheShop) {
  open(BoardId::Default);
  // One gem is too little for a slot, yet it is enough to show at the end that nothing was taken.
  gems().SetValue(1, true);
  InventoryPopup::ShowPopup();
  frames(60);
  ASSERT_TRUE(popup<InventoryPopup>());
  for (auto* cell : popup<InventoryPopup>()->m_slotsContainer->findAllBelow<InventoryPopupItemController>()) {
    // Only cells on sale are tapped. The tap should lead past the purchase to the popup about
    // missing gems.
    if (cell->definition().m_canBePurchased) tap(cell->m_buySlotButton->object());
  }
  auto* shortage = popup<NotEnoughGemsPopupOld>();
  ASSERT_TRUE(shortage);
  EXPECT_EQ(gems().GetValue(), 1);
  tap(*shortage->m_goToBankButton);
  EXPECT_TRUE(Injection::Get<IBank>()->IsBankOpen());
  frames(60);
  // The last session on record has to name the popup that led to the shop, so that a purchase can
  // be traced back to the shortage.
  const auto& seen = Injection::Get<MoravelUIMonetisationPopupTrackingController>()->PopupSessionData();
  ASSERT_FALSE(seen.empty());
  EXPECT_NE(seen.back().trackedButton.find("Popup: NotEnoughGems"), std::string::npos)
      << seen.back().trackedButton;
}

// The same item widget is clicked twice. The first click comes 30 frames after the customer was
// served and must do nothing. The second comes 40 frames later, 70 after the serving, and must
// open the details, so the pause has to end between the two.
TEST_F(BoardButtonsTest, WhoServesOneCustomerAfterTheOtherIsToldNothingOfTheirItems) {
  open(BoardId::Default);
  const auto& row = *board().assetManager()->gameplayScreenController()->goalsController();
  auto* wanted = row.object().findBelow<MergerUIGoalTargetItem>();
  ASSERT_TRUE(wanted);
  row.GetFirstActiveCustomer()->AttemptCompletion();
  frames(30);
  wanted->OnItemClick();
  frames(40);
  EXPECT_FALSE(popup<ItemDetailsPopup>()) << "meant for a green button of a moment ago";
  wanted->OnItemClick();
  frames(40);
  EXPECT_TRUE(popup<ItemDetailsPopup>());
}

TEST_F(BoardButtonsTest, WhatFliesOverAButtonTakesNoTapFromIt) {
  open(BoardId::Default);
  // The queue may hold presents from the start of the game. They are taken from its head until
  // none is left, so that the card shows the tulips and nothing else.
  auto& waiting = *board().itemQueue();
  while (waiting.GetNextItem()) waiting.RemoveQueuedItem(*waiting.GetNextItem());
  const auto& tulip = *CMS::gameplay()->m_gameEntities->GetById("tulip");
  // Two of them, so that one still waits on the card while the other flies from it to the board.
  for (int i = 0; i < 2; ++i) waiting.AddItems({GameEntityDtoUtil::CreateGameEntityDto(tulip)}, false);
  frames(120);
  const auto* gifts = app.world().root().findBelow<CoreDeeplinkRewardQueueItem>();
  ASSERT_TRUE(gifts && gifts->isShown());
  const Finger finger(app);
  const SceneObject& card = gifts->object().findBelow<Button>()->object();
  finger.tap(card);
  // Looked at in every frame, because the flying item covers the card for only a part of its way
  // and a single look could miss that.
  for (int i = 0; i < 40; ++i) {
    frames(1);
    EXPECT_TRUE(finger.canReach(card));
  }
}

// The popup is asked for at frame 0 and tapped at 25 and 40, where both taps are leftovers of
// earlier tapping and must cost nothing. The third tap comes at frame 115, after a rest of 75
// frames, and has to pay.
TEST_F(BoardButtonsTest, WhoTapsOnWhenTheEnergyIsGonePaysNothing) {
  open(BoardId::Default);
  gems().SetValue(100, true);
  OutOfEnergyPopup::Show(CurrencyId::Energy);
  frames(25);
  const Weak<OutOfEnergyPopup> shop = popup<OutOfEnergyPopup>();
  ASSERT_TRUE(shop);
  const SceneObject& button = shop->m_costCurrencyContent->object();
  // The finger starts out at the very place of the button, like that of a player who was tapping
  // there before the popup appeared.
  Finger(app).comeFrom(button);
  for (int taps = 0; taps < 2; ++taps) {
    Finger(app).tap(button);
    frames(15);
  }
  EXPECT_EQ(gems().GetValue(), 100);
  frames(60);
  Finger(app).tap(button);
  EXPECT_LT(gems().GetValue(), 100) << "meant this time";
}

TEST_F(BoardButtonsTest, ARefillThatALessonPromisedIsFreeOnce) {
  open(BoardId::Default);
  gems().SetValue(100, true);
  // The promise is good for one refill. The first call of refill() uses it up and leaves the 100
  // gems alone, the second has to pay.
  Injection::Get<TutorialManager>()->KeepFreePurchase(TutorialFreePurchaseId::Energy);
  const auto refill = [&] {
    OutOfEnergyPopup::Show(CurrencyId::Energy);
    frames(60);
    // An ASSERT only leaves the lambda, not the test, and for that the lambda must return nothing.
    ASSERT_TRUE(popup<OutOfEnergyPopup>());
    EXPECT_TRUE(popup<OutOfEnergyPopup>()->m_close->activeSelf()) << "nobody has to take it now";
    // The handler is called directly, since this test is about the price and not about when a tap
    // counts.
    popup<OutOfEnergyPopup>()->OnPurchaseButton();
    frames(200);
  };
  refill();
  EXPECT_EQ(gems().GetValue(), 100);
  refill();
  EXPECT_LT(gems().GetValue(), 100);
}

// The question opens where the player has just tapped. The tap 15 frames later is taken for a
// repetition and leaves the 1000 gems as they are, the one after it buys the slot.
TEST_F(BoardButtonsTest, WhoTapsThePriceOfASlotTwiceIsAskedAllTheSame) {
  open(BoardId::Default);
  gems().SetValue(1000, true);
  InventoryPopup::ShowPopup();
  frames(60);
  ASSERT_TRUE(popup<InventoryPopup>());
  for (auto* cell : popup<InventoryPopup>()->m_slotsContainer->findAllBelow<InventoryPopupItemController>()) {
    if (cell->definition().m_canBePurchased) cell->m_askButton->click();
  }
  frames(15);
  ASSERT_TRUE(popup<InventorySlotUnlockPopup>());
  const SceneObject& price = popup<InventorySlotUnlockPopup>()->m_currencyContent->object();
  Finger(app).comeFrom(price);
  tap(price);
  EXPECT_EQ(gems().GetValue(), 1000);
  tap(price);
  EXPECT_LT(gems().GetValue(), 1000);
}

// In town, too, where nothing can be taken out.
TEST_F(BoardButtonsTest, TheLastSlotOpensForAllToSee) {
  // No board is opened first, so the flow has to show the storage by itself. It is asked for by
  // the id of the board that owns it.
  const auto flow = InventoryPopup::MakeSlotUnlockFlow(BoardId::Default);
  flow->Start();
  InventoryPopupItemController* opened = nullptr;
  // Stops at the first frame in which the popup has an unlocked cell, to catch it before the
  // animation. The inner loop goes on to the end, so the last unlocked cell wins, which is the one
  // with index 3.
  for (int i = 0; i < 60 && !opened; ++i) {
    frames(1);
    if (!popup<InventoryPopup>()) continue;
    for (auto* cell : popup<InventoryPopup>()->m_slotsContainer->findAllBelow<InventoryPopupItemController>())
      if (!cell->definition().m_isLocked) opened = cell;
  }
  ASSERT_TRUE(opened);
  EXPECT_EQ(opened->definition().m_index, 3);
  // The definition says already that the slot is open while the picture of the lock is still
  // there. Only after 90 more frames may the lock be gone.
  EXPECT_TRUE(opened->m_locked->activeSelf()) << "not yet";
  frames(90);
  EXPECT_FALSE(opened->m_locked->activeSelf());
  // The flow lasts as long as its popup. It ends when the player goes back, not when the animation
  // is over.
  EXPECT_TRUE(flow->isRunning());
  back();
  EXPECT_FALSE(flow->isRunning());
}

TEST_F(BoardButtonsTest, AGeneratorIsHurriedBeforeAnotherFingerPutsItAway) {
  const Vector2 speedup = openWithEmptyBucket();
  const auto& button = *app.world().root().findBelow<InventoryButtonController>();
  const Vector2 basket = Finger::middleOf(button.object());
  // Finger 0 drags the bucket to the storage button and holds it there while finger 1 taps the
  // speedup. Both are lifted before the next frame, finger 1 first, so the purchase has to take
  // effect before the bucket is put away.
  app.stage().pointerDown(0, PlayableBoard::place(bucket));
  frames(1);
  app.stage().pointerMove(0, basket);
  frames(1);
  app.stage().pointerDown(1, speedup);
  frames(1);
  app.stage().pointerUp(1, speedup);
  app.stage().pointerUp(0, basket);
  frames(1);
  EXPECT_LT(gems().GetValue(), 100);
  const Ref<GameEntityDto> stored = board().inventory()->GetStandardSlots()[0]->m_storedEntity;
  ASSERT_TRUE(stored);
  // The helper had removed this component from the bucket. That the stored record has it again
  // shows that the bucket was refilled before it was stored, and that the player keeps what the
  // gems paid for.
  EXPECT_TRUE(stored->GetComponent<GeneratorInventoryComponentDto>());
}

TEST_F(BoardButtonsTest, NobodyPaysForAnythingOnABoardThatIsJustBeingLeft) {
  const Vector2 speedup = openWithEmptyBucket();
  // The place of the button was measured before the reload. One frame later the game is being
  // rebuilt, and a press at that place must not buy anything.
  app.said.raise("reload");
  frames(1);
  app.stage().pointerDown(0, speedup);
  app.stage().pointerUp(0, speedup);
  EXPECT_EQ(gems().GetValue(), 100);
}

TEST_F(BoardButtonsTest, NothingIsTakenOutOntoAnotherBoard) {
  openWorkshop();
  InventorySlot& slot =
      *Injection::Get<MultipleBoardsManager>()->defaultBoardManager()->inventory()->GetStandardSlots()[0];
  // Written straight into the slot, because the storage belongs to the default board while the
  // workshop is the one that is open.
  slot.m_storedEntity = GameEntityDtoUtil::CreateGameEntityDto("seedling");
  const auto flow = InventoryPopup::MakeSlotUnlockFlow(BoardId::Default);
  flow->Start();
  frames(120);
  ASSERT_TRUE(popup<InventoryPopup>());
  auto* cell = popup<InventoryPopup>()->m_slotsContainer->findBelow<InventoryPopupItemController>();
  // Compares addresses, to be sure that the tapped cell stands for the very slot that was filled.
  // Otherwise the last check would prove nothing.
  ASSERT_EQ(&cell->definition(), &slot);
  tap(cell->object());
  EXPECT_TRUE(slot.m_storedEntity);
}

TEST_F(BoardButtonsTest, TheBellBringsACustomerForItsPrice) {
  openWorkshop();
  CallACustomerManager& bell = *board().callACustomerManager();
  ASSERT_TRUE(bell.IsActive());
  gems().SetValue(1000, true);
  // Read before the button is pressed, since a use of the bell may change the next price.
  const int32_t price = bell.GetNextCost()->m_amount;
  bell.ShowCallACustomerPopup();
  frames(60);
  ASSERT_TRUE(popup<CallACustomerPopup>());
  // Reports know that the gems and the customer belong together.
  const Ref<Object> listener = make<Object>();
  std::vector<std::string> groups;
  // One generic handler serves both events. The id has to be read inside it, while the event is
  // being raised, because the scope that groups the reports is open only then.
  const auto note = [&](const auto&) { groups.push_back(AnalyticsEventGroupScope::TryGetScopeId()); };
  metaBus()->Add<OrderActivatedEvent>(*listener, note);
  metaBus()->Add<GameCurrencySpentEvent>(*listener, note);
  popup<CallACustomerPopup>()->OnButtonPressed();
  // Checked without a frame in between: both events must be raised within the press itself, and
  // just once each.
  ASSERT_EQ(groups.size(), 2u);
  EXPECT_NE(groups[0], "");
  EXPECT_EQ(groups[0], groups[1]);
  frames(200);
  EXPECT_TRUE(bell.HasActiveCallACustomerOrder());
  // The first customer is still there, so the second press must be refused. The gems stay at 1000
  // minus a single price.
  bell.ShowCallACustomerPopup();
  frames(60);
  ASSERT_TRUE(popup<CallACustomerPopup>());
  popup<CallACustomerPopup>()->OnButtonPressed();
  EXPECT_EQ(gems().GetValue(), 1000 - price) << "there is no room for another one";
}

TEST_F(BoardButtonsTest, TheBellCostsLessAgainFromMidnightOnAlsoForWhoLooksAtItThen) {
  openWorkshop();
  gems().SetValue(100, true);
  // Two uses make today's price higher than the first one. The popup opens with that price, and
  // the clock passes midnight while it is up.
  for (int i = 0; i < 2; ++i) board().model()->callACustomer().IncrementUses();
  board().callACustomerManager()->ShowCallACustomerPopup();
  frames(60);
  dynamic_cast<SettableClock&>(*app.clock()).advance(TimeSpan::fromDays(1));
  frames(200);
  popup<CallACustomerPopup>()->OnButtonPressed();
  // The price is 5 again, so 95 of the 100 gems are left. An open popup that kept the price of
  // yesterday would have taken more.
  EXPECT_EQ(gems().GetValue(), 95);
}

TEST_F(BoardButtonsTest, TheFirstRingOfTheBellIsFreeAndSoIsOneThatALessonPromised) {
  openWorkshop();
  CallACustomerManager& bell = *board().callACustomerManager();
  gems().SetValue(1000, true);
  // Rings, waits for the customer and serves them at once. The next ring depends on that, because
  // a second customer is refused while the first is there.
  const auto ring = [&] {
    bell.ShowCallACustomerPopup();
    frames(60);
    ASSERT_TRUE(popup<CallACustomerPopup>());
    popup<CallACustomerPopup>()->OnButtonPressed();
    frames(200);
    EXPECT_TRUE(board().orders()->CompleteOrder(*board().orders()->callACustomerSlot()->order()));
    frames(200);
  };
  const auto* lesson = bell.GetTutorials().at(0);
  // The fixture has marked this lesson as completed, which would make the first ring cost gems.
  // With the mark removed the first ring is free, the second uses the kept promise, and the third
  // is paid.
  Injection::Need<PlayerModel>().tutorial.RemoveTutorialCompleted(CmsId(*lesson->m_identifier.value()));
  ring();
  Injection::Get<TutorialManager>()->KeepFreePurchase(TutorialFreePurchaseId::CallACustomer);
  ring();
  EXPECT_EQ(gems().GetValue(), 1000);
  ring();
  EXPECT_LT(gems().GetValue(), 1000);
}

// Whoever was in the shop until then bought things that nobody wanted any more.
TEST_F(BoardButtonsTest, WithTheCustomerInAHurryGoTheirGoods) {
  open(BoardId::Default);
  auto& known = Injection::Get<GameplayModel>()->itemDiscovery();
  for (const char* path : {"garden", "catch"}) {
    for (int32_t level = 0; level < 8; ++level)
      known.SetItemCreated(*CMS::gameplay()->m_entityMergePaths->GetById(path), level);
  }
  ASSERT_TRUE(setDebugOption("PlayerLevel 9"));
  frames(60);
  AbstractOrdersManager& orders = *board().orders();
  GameplayOrderSlot* counter = orders.timedOrderManager()->timedSlot();
  ASSERT_TRUE(counter);
  const auto order = make<TimedProceduralGameplayOrder>(
      std::vector<GameEntityDefinition*>{CMS::gameplay()->m_gameEntities->GetById("rose")},
      TimeUtil::now(),
      TimeSpan::fromHours(3));
  // The game may have brought a customer in a hurry by itself. Only when the counter is free does
  // the prepared order take it, with three hours to run.
  ASSERT_TRUE(counter->hasOpenOrder() || orders.AddActiveOrder(order, *counter));
  // In town nobody looks after the board.
  tellMeta(GameEvents::RequestCloseCore());
  frames(120);
  Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_PopupPlacement);
  frames(120);
  const auto* shop = app.world().root().findBelow<BankSections>();
  ASSERT_TRUE(shop);
  EXPECT_TRUE(shop->GetSection("Bank-Section-TimedCustomer"));
  // Four hours are more than the three that the order lasts. The shop stays open meanwhile and has
  // to drop the section without being opened again.
  dynamic_cast<SettableClock&>(Injection::Need<Clock>()).advance(TimeSpan::fromHours(4));
  frames(120);
  EXPECT_FALSE(shop->GetSection("Bank-Section-TimedCustomer"));
}

// As on a board that goes with its event.
TEST_F(BoardButtonsTest, WithTheBoardGoTheGoodsOfWhoeverIsThere) {
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  const auto& market = dynamic_cast<const DefaultOrderSettings&>(*board().orders()->settings());
  auto& toys = dynamic_cast<LegacyOrderSettings&>(*workshop->definition()->m_orderSettings.value());
  // The workshop borrows the timed slots of the market, so that a customer in a hurry can come
  // there too. This has to happen before CreateBoard(), as the new board takes its settings from
  // this definition.
  toys.m_timedSlotSchedules = market.m_timedSlotSchedules;
  auto& rule = *CMS::monetisation()->m_presentationRules->GetById("toyWorkshop");
  toys.m_timedSlotSchedules.at(0)
      ->m_timedSlotDefinitions.at(0)
      ->m_slotDefinition.value()
      ->m_storePresentationRules.emplace_back()
      .setValue(&rule);
  // Looks the rule up in the store on each call, so that it tells the state of that moment.
  const auto isOnSale = [&rule] {
    return Injection::Need<StoreManager>().PresentationRules.GetItem(rule.guid())->IsActive();
  };
  const auto order = make<TimedProceduralGameplayOrder>(
      std::vector{CMS::gameplay()->m_gameEntities->GetById("kite")}, TimeUtil::now(), TimeSpan::fromHours(3));
  BoardManager& left = *boards.CreateBoard(*workshop);
  ASSERT_TRUE(left.orders()->AddActiveOrder(order, *left.orders()->timedOrderManager()->timedSlot()));
  // The store was running before this board was made, so the board is told of it by hand. From
  // then on the rule is active.
  left.OnStoreInitialised();
  EXPECT_TRUE(isOnSale());
  // The reference to the board is not used after this. Only the store is asked, which has to
  // withdraw the goods along with the board.
  boards.RemoveBoard(left);
  EXPECT_FALSE(isOnSale());
}

TEST_F(BoardButtonsTest, AnOrderTakesFromTheStorageOnceThePlayerAgrees) {
  open(BoardId::Default);
  const GameplayOrder& order = storeOrder();
  ASSERT_TRUE(order.isOrderReady());

  MergerUIGoalsCustomerItem* card = nullptr;
  for (auto* item : app.world().root().findAllBelow<MergerUIGoalsCustomerItem>()) {
    // Several customers may be waiting, so the card is found by the address of its order.
    if (item->gameplayOrder() == &order) card = item;
  }
  ASSERT_TRUE(card);
  card->AttemptCompletion();
  frames(60);
  auto* question = popup<InventoryOrderConfirmPopup>();
  ASSERT_TRUE(question);
  // Closing the question counts as a no: the order stays open and can be tried again.
  question->Close();
  frames(60);
  EXPECT_FALSE(order.isCompleted());

  card->AttemptCompletion();
  frames(60);
  popup<InventoryOrderConfirmPopup>()->OnConfirm();
  frames(200);
  EXPECT_TRUE(order.isCompleted());
  EXPECT_TRUE(isStorageEmpty());
}

TEST_F(BoardButtonsTest, WhoIsServedFromTheStorageAsTheGameIsBuiltAnewTakesWhatTheyPayFor) {
  app.said.raise("PlayerLevel 9");
  open(BoardId::Default);
  Injection::Need<TipJarManager>().SetupTipJarStatus();
  GameplayOrder& order = storeOrder();
  const auto tip = make<RewardItemTipJarPoint>();
  tip->m_rewardAmount = 3;
  // The order pays tips only, in place of its usual rewards.
  order.SetOverwriteRewards({tip});
  InventoryOrderConfirmPopup::ShowPopup(order);
  frames(60);
  EXPECT_FALSE(isStorageEmpty());
  popup<InventoryOrderConfirmPopup>()->OnConfirm();
  // Two frames after the agreement the serving is still under way. The reload falls into it, and
  // the items must be gone afterwards all the same, or the player could use them for another
  // order. The order itself belongs to the old board and is not touched again.
  frames(2);
  app.said.raise("reload");
  frames(300);
  EXPECT_TRUE(isStorageEmpty());
}

TEST_F(BoardButtonsTest, WhoTapsOnAtAChestIsNotToldWhatItMayHold) {
  open(BoardId::Default);
  GameEntity& chest = newItem(*CMS::gameplay()->m_gameEntities->GetById("backpack"));
  frames(10);
  chest.set<GeneratorInventoryComponent>(3);
  // Setting this component does what a tap on the chest would do. The warning is up 25 frames
  // later, and a tap on its picture still counts as meant for the chest. The tap 60 frames later
  // opens the list.
  chest.set<TriggerComponent>();
  frames(25);
  ASSERT_TRUE(popup<ChestWarningPopup>());
  const SceneObject& picture =
      popup<ChestWarningPopup>()->object().findBelow<RewardContentsButton>()->object();
  Finger(app).comeFrom(picture);
  Finger(app).tap(picture);
  frames(60);
  EXPECT_FALSE(popup<ItemDropRatePopup>()) << "meant for the chest on the board";
  Finger(app).tap(picture);
  frames(60);
  EXPECT_TRUE(popup<ItemDropRatePopup>());
}

TEST_F(BoardButtonsTest, AChestThatCouldStillBeMergedAsksOnceBeforeItOpens) {
  open(BoardId::Default);
  GameEntity& chest = newItem(*CMS::gameplay()->m_gameEntities->GetById("backpack"));
  frames(10);
  chest.set<GeneratorInventoryComponent>(3);
  // Triggers the chest and tells whether the warning came up. It is expected after the first tap
  // and again after a refusal, but not once the player has agreed.
  const auto tapChest = [&] {
    chest.set<TriggerComponent>();
    frames(60);
    const auto* question = popup<ChestWarningPopup>();
    return question && question->isShown();
  };
  ASSERT_TRUE(tapChest());
  popup<ChestWarningPopup>()->Close();
  frames(60);
  // The tally appears once the chest has been opened. Refusing must not leave one behind, agreeing
  // must.
  EXPECT_FALSE(chest.has<GeneratorTallyComponent>());
  ASSERT_TRUE(tapChest());
  popup<ChestWarningPopup>()->OnConfirmButton();
  frames(60);
  EXPECT_TRUE(chest.has<GeneratorTallyComponent>());
  EXPECT_FALSE(tapChest());

  // And then another one says why it only changes places with it.
  GameEntity& closed = newItem(*chest.definition());
  // The second chest is made on the cell of the first, so it is moved to a free cell before a
  // frame can pass. At least one cell has to be empty for that.
  const Vector2Int free = Injection::Need<IGridHandler>().gridGraph()->emptyNodes().nodes().front()->position;
  closed.set<GridPositionComponent>(free);
  frames(60);
  const auto& screen = *Injection::Need<IGridHandler>().gridLayout();
  // The closed chest ends up on {3, 4}, where the opened one stood, because the two can't be
  // merged.
  Finger(app).drag(screen.GridToScreen({float(free.x), float(free.y)}), screen.GridToScreen({3, 4}));
  frames(10);
  EXPECT_EQ(closed.get<GridPositionComponent>().position, (Vector2Int{3, 4}));
  const auto* banner = app.world().root().findBelow<ScreenBannerItem>();
  ASSERT_TRUE(banner);
  EXPECT_EQ(banner->object().findBelow<Label>()->m_text, Loc::GetTranslationById("banner-opened-chest"));
}

TEST_F(BoardButtonsTest, WhoTapsTheMirrorOnceMoreIsStillAskedWhatLooksIntoIt) {
  open(BoardId::Default);
  newItem(*CMS::gameplay()->m_gameEntities->GetById("mirror"));
  frames(60);
  const Vector2 place = Injection::Need<IGridHandler>().gridLayout()->GridToScreen({3, 4});
  const SceneObject* panel = board().assetManager()->gameplayScreenController()->boosterConfirmationPanel();
  const auto& question = *panel->find<MergerUIBoosterConfirmationPanel>();
  // Three taps, 6 frames apart. The surplus one must not take back the question that the others
  // have called up, so it is still there 100 frames later. A single tap after that rest does
  // withdraw it.
  for (int taps = 0; taps < 3; ++taps) {
    Finger(app).tap(place);
    frames(6);
  }
  frames(100);
  EXPECT_TRUE(question.isShown());
  Finger(app).tap(place);
  frames(60);
  EXPECT_FALSE(question.isVisible()) << "given up";
  Finger(app).tap(place);
  frames(100);
  ASSERT_TRUE(question.isShown());
  // Opening another popup withdraws the question as well, without a tap on the board.
  InventoryPopup::ShowPopup();
  frames(60);
  EXPECT_FALSE(question.isVisible()) << "for something else";
}

TEST_F(BoardButtonsTest, TheTownIsLightThoughTheMirrorWasStillWaiting) {
  open(BoardId::Default);
  newItem(*CMS::gameplay()->m_gameEntities->GetById("mirror"));
  frames(60);
  const Vector2 place = Injection::Need<IGridHandler>().gridLayout()->GridToScreen({3, 4});
  // With 30 frames between them, these two taps bring up the question and the shade behind it.
  for (int taps = 0; taps < 2; ++taps) {
    Finger(app).tap(place);
    frames(30);
  }
  // The shade belongs to the highlight controller and not to the board, so it could stay dark in
  // town if leaving the board did not clear it.
  const BaseHighlight& shade = MoravelUIHighlightController::Current()->highlightInstance();
  ASSERT_TRUE(shade.isShown());
  tellMeta(GameEvents::RequestCloseCore());
  frames(200);
  EXPECT_FALSE(shade.isVisible());
}

TEST_F(BoardButtonsTest, WhoseDeviceIsFullIsToldUntilThereIsRoom) {
  // The folder of the saves is moved aside and a plain file takes its name. Every attempt to write
  // a save below it then fails, as on a device without room.
  const std::filesystem::path saves = Device::detect("mirrowen").dataFolder / "Models";
  std::filesystem::rename(saves, saves.string() + "-aside");
  std::ofstream(saves) << "in the way";
  gems().SetValue(77, true);
  Injection::Get<ModelManager>()->ForceSave(true);
  const auto isOpen = [this] {
    const auto* message = popup<SaveFileErrorPopup>();
    return message && message->isShown();
  };
  // Waits for up to 600 frames, as the message may come some time after the failed save, and stops
  // as soon as it is shown.
  const auto isTold = [&] {
    for (int i = 0; i < 600 && !isOpen(); ++i) frames(1);
    return isOpen();
  };
  ASSERT_TRUE(isTold());
  popup<SaveFileErrorPopup>()->OnTryAgain();
  // Gives the first message time to close, so that the next check finds a new one and not what is
  // left of the old.
  frames(60);
  ASSERT_TRUE(isTold()) << "nothing has changed";
  // The plain file has to go first, since a folder can't be renamed onto it. Both steps come
  // before the new attempt, which then succeeds.
  std::filesystem::remove(saves);
  std::filesystem::rename(saves.string() + "-aside", saves);
  popup<SaveFileErrorPopup>()->OnTryAgain();
  frames(60);
  frames(200);
  EXPECT_FALSE(isOpen());
}

}  // namespace
}  // namespace mirrowen
