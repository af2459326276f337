/*
 * Plays the card collection through a whole game without a window: packs are given, popups opened
 * and tapped, and then the saved progress and the screen are checked. The fixture builds the app
 * and the game over a temporary data folder, and time passes through runFrame(), so whatever needs
 * an animation or a popup must be followed by enough frames. A pack waits in CollectionManager
 * until an OpenPacksQueueItem shows it in the reward popup, and a history popup follows when its
 * cards are done. Running start() again replaces the game but keeps the folder, which is how tests
 * look at what was saved.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <optional>
#include <set>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "meta/ITutorialManager.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CardLessons.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackDropRates.h"
#include "meta/collection/PackHistory.h"
#include "meta/collection/PackOpening.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/map/MetaItemPreviewDisplayPopup.h"
#include "meta/popups/ChestPopups.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "shell/Game.h"
#include "support/AlbumPlayer.h"
#include "support/Finger.h"
#include "support/TemporaryFolder.h"
#include "ui/input/UILayerUtil.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// The game from its very first start, for somebody who only wants the cards.
class AlbumTest : public testing::Test {
 protected:
  // The data folder has to be redirected before start(), because the game built there would
  // otherwise use the data of whoever runs the tests.
  AlbumTest() {
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    start();
  }
  ~AlbumTest() override { unsetenv("XDG_DATA_HOME"); }

  // Also a restart in the middle of a test. Managers, popups and references from the earlier game
  // must not be used afterwards.
  void start() {
    // The old game goes first, since it was built on the app that the next line replaces.
    game.reset();
    app = make<App>("Mirrowen", App::Options{.window = false, .size = {270, 480}, .touches = {}});
    app->stage().drawInterval = 61;  // nobody looks
    game.emplace(*app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false"});
    // The HUD controller turning up in the injector marks the end of loading. The bound keeps a
    // game that is stuck on the way from hanging the test, and the frames after it let whatever
    // opens at the start appear.
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
    for (int i = 0; i < 200; ++i) app->runFrame();
  }
  // The welcome, too.
  void closeAll() {
    // The top popup is asked for anew after 60 frames, so one that opens when another closes is
    // met as well. A popup on screen has to react to back, as the loop ends only when none is
    // left.
    while (Injection::Need<MoravelUIPopupController>().GetTopActivePopup()) {
      app->stage().back.raise();
      for (int i = 0; i < 60; ++i) app->runFrame();
    }
  }

  // Starts the queue item by hand and gives it 20 frames to show. The result is null if the popup
  // has not come up, so callers assert it before they use it.
  CollectionPackRewardPopup* openPack() {
    closeAll();
    GivePack("pocketful");
    make<OpenPacksQueueItem>()->Start();
    for (int i = 0; i < 20; ++i) app->runFrame();
    return Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionPackRewardPopup>();
  }
  // While the next card's back is active, more cards are to come. The first 60 frames run
  // regardless, so that a back which has not appeared yet isn't taken for the end of the pack.
  void goToLastCard(const CollectionPackRewardPopup& popup) {
    const SceneObject& nextCard = *popup.m_nextBack;
    for (int i = 0; i < 1200 && (i < 60 || nextCard.activeSelf()); ++i) app->runFrame();
    for (int i = 0; i < 20; ++i) app->runFrame();
  }

  // The order of these three matters: members are destroyed from the last to the first, so the
  // game goes before its app, and the folder outlasts both.
  TemporaryFolder folder;
  Ref<App> app;
  std::optional<Game> game;
};

TEST_F(AlbumTest, FillsUpPaysAndTurnsGold) {
  for (const auto* lesson : {CollectionManager::config()->m_duplicatePointReceivedTutorial.value(),
                             CollectionManager::config()->m_sameCardMultipleTutorial.value()})
    Injection::Need<ITutorialManager>().SetTutorialCompleted(CmsId(*lesson->m_identifier.value()));
  const auto market = []() -> const RoomDefinition& {
    return *CMS::collection()->m_rooms->GetById("market");
  };
  // Asks for the manager on each call instead of keeping a reference, because start() further down
  // replaces the game while this lambda stays in use.
  const auto progress = [&] { return Injection::Need<CollectionManager>().GetProgress(market()); };
  AlbumPlayer player(*app);
  int packs = 0;
  // A round is four packs, so the album has to be full after at most 60. The loop also stops at
  // the first failure, which keeps one broken round from causing a row of others.
  while (progress().owned < progress().cards && packs < 15 && !HasFailure()) {
    for (int i = 0; i < 4; ++i) GivePack("treasure");
    for (int i = 0; i < 120; ++i) app->runFrame();
    player.play();
    ++packs;
  }
  EXPECT_EQ(progress().owned, progress().cards) << "after four packs " << packs << " times";
  const auto& collection = Injection::Need<CollectionManager>();
  EXPECT_TRUE(collection.HasTakenAlbumPrize(market()));
  EXPECT_FALSE(collection.HasNews());

  // What is left over turns the first card gold.
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::CollectionPoints)->SetValue(200, true);
  GivePack("pocketful");
  for (int i = 0; i < 120; ++i) app->runFrame();
  player.play();
  EXPECT_GT(progress().prestiged, 0);
  const int32_t gold = progress().prestiged;
  // The same folder is loaded by a new game, so the gold count and the taken prize must come from
  // the save. The reference named collection is stale from here on.
  start();
  EXPECT_EQ(progress().prestiged, gold);
  EXPECT_TRUE(Injection::Need<CollectionManager>().HasTakenAlbumPrize(market()));
}

TEST_F(AlbumTest, WhoTapsFastSeesTheFaceOfEveryCard) {
  auto& collection = Injection::Need<CollectionManager>();
  auto& popups = Injection::Need<MoravelUIPopupController>();
  closeAll();
  // With one copy of each card owned beforehand, nothing in the pack can be new.
  for (const CardDefinition& card : *CMS::collection()->m_cards) collection.DebugSetCardCount(card, 1);
  GivePack("treasure");
  std::vector<const CardDefinition*> expected, seen;
  Weak<const CollectionCardUIElement> last;
  // Read before the pack is opened, as GetWaitingPack() stops returning it afterwards. The order
  // of the draw is kept, because the faces must be seen in that order.
  for (const PackCard& drawn : collection.GetCards(*collection.GetWaitingPack()))
    expected.push_back(drawn.card);
  make<OpenPacksQueueItem>()->Start();
  for (int i = 0; i < 3000 && collection.GetWaitingPack(); ++i) {
    app->runFrame();
    auto* popup = popups.GetPopupOfType<CollectionPackRewardPopup>();
    const auto* card = popup ? popup->m_cards->findBelow<CollectionCardUIElement>() : nullptr;
    // A card counts as seen once its holder has grown past 1.5 times its size, so a smaller
    // glimpse is not enough.
    const bool isFaceUp = card && popup->m_cards->place.scale.x > 1.5f;
    // One element stays up for many frames and is noted once. Elements are compared rather than
    // card definitions, so the same card drawn twice in a row still counts as two.
    if (isFaceUp && last != card) seen.push_back(card->card());
    if (isFaceUp) last = card;
    // Taps at frames 0, 6, 12 and so on, after the look at the card, so that a tap can't take a
    // face away before this frame has noted it.
    if (popup && i % 6 == 0) popup->Skip();
  }
  EXPECT_EQ(seen, expected);

  // The pack leaves for what was in it, and no page behind them lights up.
  const Weak<const PopupBase> pack = popups.GetPopupOfType<CollectionPackRewardPopup>();
  // The popup may be gone before the 300 frames are over, hence the weak reference. The loop stops
  // as soon as it starts to close, and the history popup must be there at that very moment.
  for (int i = 0; i < 300 && pack && !pack->isToClose(); ++i) app->runFrame();
  EXPECT_TRUE(popups.GetPopupOfType<CollectionPackRewardHistoryPopup>());
}

TEST_F(AlbumTest, OnlyTheCardThatFillsItsAlbumIsCheered) {
  auto& collection = Injection::Need<CollectionManager>();
  closeAll();
  // The comparison itself is the count: 0 for the honey-pot and 1 for the others, so one card is
  // lacking.
  for (const auto& card : CMS::collection()->m_rooms->GetById("market")->roomCards())
    collection.DebugSetCardCount(*card, card->id() != "honey-pot");
  // Two loaves, and then that.
  GivePack("firstCards");
  make<OpenPacksQueueItem>()->Start();
  std::set<std::string> cheered;
  for (int i = 0; i < 3000 && collection.GetWaitingPack(); ++i) {
    app->runFrame();
    const auto* popup =
        Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionPackRewardPopup>();
    const auto* card = popup ? popup->m_cards->findBelow<CollectionCardUIElement>() : nullptr;
    // The cheer counts as visible from half its size and is booked under the card shown with it.
    // Were it to appear beside a loaf, "bread" would join the set and the comparison below would
    // fail.
    if (card && popup->m_full->object().parent()->place.scale.x > 0.5f) cheered.insert(card->card()->id());
  }
  EXPECT_EQ(cheered, std::set<std::string>{"honey-pot"});
}

TEST_F(AlbumTest, AFullAlbumPaysBesideItsLastCard) {
  auto& collection = Injection::Need<CollectionManager>();
  auto& popups = Injection::Need<MoravelUIPopupController>();
  closeAll();
  const RoomDefinition& market = *CMS::collection()->m_rooms->GetById("market");
  for (const auto& card : market.roomCards()) collection.DebugSetCardCount(*card, card->id() != "honey-pot");
  GivePack("firstCards");
  // Kept in a variable because the end of the test asks whether it is still running.
  const auto opening = make<OpenPacksQueueItem>();
  opening->Start();
  for (int i = 0; i < 3000 && !popups.GetPopupOfType<CollectionPackRewardHistoryPopup>(); ++i)
    app->runFrame();
  for (int i = 0; i < 200; ++i) app->runFrame();
  const Finger finger(*app);
  const auto* inside = popups.GetPopupOfType<CollectionPackRewardHistoryPopup>();
  ASSERT_TRUE(inside);
  // Before the prize for so many cards.
  finger.tap(*inside->m_milestones->findBelow<RoomPrizeIndicator>()->object().child("claim"));
  EXPECT_TRUE(collection.HasTakenAlbumPrize(market));
  // The prize is booked at the tap, but its preview holds back until the main button of this popup
  // has been tapped.
  EXPECT_FALSE(popups.GetPopupOfType<MetaItemPreviewDisplayPopup>()) << "while that is still looked at";
  finger.wait(60);
  finger.tap(*inside->object().child("main"));
  finger.wait(60);
  const auto* inTown = popups.GetPopupOfType<MetaItemPreviewDisplayPopup>();
  ASSERT_TRUE(inTown);
  const auto words = inTown->object().findAllBelow<Label>();
  EXPECT_TRUE(std::ranges::any_of(words, [](const Label* label) {
    return label->m_text == Loc::GetTranslationById("album-prize-yours");
  })) << "not how it could be won";
  // The item must not end with the history popup: the prize preview that follows still belongs to
  // it.
  EXPECT_TRUE(opening->isRunning());
}

TEST_F(AlbumTest, WhoLeavesAtTheLastCardFindsItThereNextTime) {
  CollectionPackRewardPopup* popup = openPack();
  ASSERT_TRUE(popup);
  bool isOver = false;
  // Fires when the pack counts as opened. It must stay silent on the last card and also while the
  // game is torn down around the open popup. The flag is a local taken by reference, so the
  // teardown has to happen inside this test.
  popup->onPackOpened.add(*app, [&](const OpenedPack&) { isOver = true; });
  goToLastCard(*popup);
  ASSERT_FALSE(isOver);
  game.reset();
  EXPECT_FALSE(isOver);
}

TEST_F(AlbumTest, APackThatIsClosedWaitsUnlessACardOfItWasSeen) {
  const auto& collection = Injection::Need<CollectionManager>();
  CollectionPackRewardPopup* popup = openPack();
  ASSERT_TRUE(popup);
  popup->OnCloseButton();
  for (int i = 0; i < 60; ++i) app->runFrame();
  EXPECT_TRUE(collection.GetWaitingPack());
  popup = openPack();
  ASSERT_TRUE(popup);
  for (int i = 0; i < 150; ++i) app->runFrame();
  ASSERT_TRUE(popup->m_nextBack->activeSelf()) << "more are to come";
  // Kept for comparison, because two packs have been given by now. Closing after a card was seen
  // uses up this one, while the other may go on waiting, so the check asks for a different pack
  // and not for none.
  const Ref<PackCollectionHistoryDto> pack = collection.GetWaitingPack();
  popup->OnCloseButton();
  for (int i = 0; i < 60; ++i) app->runFrame();
  EXPECT_NE(collection.GetWaitingPack(), pack);
  EXPECT_TRUE(Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionPackRewardHistoryPopup>());
}

TEST_F(AlbumTest, TheAlbumOpensAfterThePackThatCameFirst) {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const Finger finger(*app);
  closeAll();
  GivePack("pocketful");
  finger.wait(60);
  auto* popup = popups.GetPopupOfType<CollectionPackRewardPopup>();
  ASSERT_TRUE(popup);
  // The pack still waits after this, so the entry button has something to show before the album.
  popup->OnCloseButton();
  finger.wait(60);
  auto* album = app->world().root().findBelow<CollectionEntrypoint>();
  ASSERT_TRUE(album);
  album->OnEntryPointButton();
  finger.wait(60);
  // Fetched again, since the earlier pointer belongs to the popup that was closed.
  popup = popups.GetPopupOfType<CollectionPackRewardPopup>();
  ASSERT_TRUE(popup);
  EXPECT_FALSE(popups.GetPopupOfType<CollectionPopup>());
  goToLastCard(*popup);
  popup->OnCloseButton();
  finger.wait(120);
  const auto* inside = popups.GetPopupOfType<CollectionPackRewardHistoryPopup>();
  ASSERT_TRUE(inside);
  finger.tap(*inside->object().child("main"));
  finger.wait(60);
  EXPECT_TRUE(popups.GetPopupOfType<CollectionPopup>());
}

TEST_F(AlbumTest, ManyPacksForManyAlbumsLeaveRoomForTheButton) {
  // Put together by hand instead of drawn, with the first card of each room: insert() reports true
  // just once per room, so there are as many cards as albums.
  OpenedPack opened{CMS::collection()->m_packs->GetById("treasure"), {}};
  std::set<const RoomDefinition*> rooms;
  for (CardDefinition& card : *CMS::collection()->m_cards) {
    if (rooms.insert(card.m_room.value()).second) opened.cards.push_back({&card, PackCard::State::New, 1, 0});
  }
  // With eight albums or fewer the list might be too short to crowd the button, and the test would
  // show nothing.
  ASSERT_GT(rooms.size(), 8u);
  auto& popups = Injection::Need<MoravelUIPopupController>();
  closeAll();
  const auto parameters = make<PopupInstanceParameters<CollectionPackRewardHistoryPopup>>();
  // Holds the opened pack by reference, which works because the popup is set up while this test is
  // still running.
  parameters->SetupFunction = [&](CollectionPackRewardHistoryPopup& popup) { popup.Initialise({opened}); };
  popups.ShowPopup<CollectionPackRewardHistoryPopup>(
      assetGuid(CollectionManager::config()->m_packRewardHistoryPopup), parameters);
  for (int i = 0; i < 200; ++i) app->runFrame();
  const auto* popup = popups.GetPopupOfType<CollectionPackRewardHistoryPopup>();
  ASSERT_TRUE(popup);
  EXPECT_TRUE(Finger(*app).canReach(*popup->object().child("main")));

  auto* prize = popup->m_milestones->findBelow<RoomPrizeIndicator>();
  prize->OnInfoButton();
  EXPECT_FALSE(prize->m_tooltip->object().findAbove<Mask>()) << "the list cuts off what it says";
}

TEST_F(AlbumTest, ALessonBringsItsCardIntoSight) {
  closeAll();
  const RoomDefinition& market = *CMS::collection()->m_rooms->GetById("market");
  // In this album just the umbrella has more than one copy, so it is the card that
  // FirstWithMultiple has to find here.
  for (const auto& card : market.roomCards())
    Injection::Need<CollectionManager>().DebugSetCardCount(*card, card->id() == "umbrella" ? 2 : 0);
  CollectionCardGalleryPopup::ShowPopup(market);
  for (int i = 0; i < 200; ++i) app->runFrame();
  const SceneObject* card = CardLessons::FindCard(CollectionTutorialFindRequirement::FirstWithMultiple);
  ASSERT_TRUE(card);
  // The rectangles are worked out on each call, since scrolling moves the card. The card must lie
  // within the list by its full height; its sides are not looked at.
  const auto isSeen = [&] {
    const Rect list = UILayerUtil::CalculateScreenRect(card->findAbove<ScrollView>()->viewport().object());
    const Rect area = UILayerUtil::CalculateScreenRect(*card);
    return area.y >= list.y && area.bottom() <= list.bottom();
  };
  // If the card were in sight from the start, the lesson would have nothing to scroll and the
  // later check would prove nothing.
  ASSERT_FALSE(isSeen());
  const auto& whole =
      dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("sameCardTwice"));
  // Carries the identifier of the real lesson but just its third step, so the steps before it need
  // not be played.
  const auto lesson = make<TutorialDefinition>();
  lesson->m_identifier = whole.m_identifier;
  // The gallery is a popup itself and stays open, so this requirement has to be dropped.
  lesson->m_requireNoPopups = false;
  lesson->m_steps = {whole.m_steps[2]};
  Injection::Need<TutorialManager>().RequestTutorial(*lesson);
  for (int i = 0; i < 120; ++i) app->runFrame();
  EXPECT_TRUE(isSeen());
  const auto* words = app->world().root().findBelow<TutorialConfigurable>();
  ASSERT_TRUE(words);
  const Rect said = UILayerUtil::CalculateScreenRect(words->object()),
             shown = UILayerUtil::CalculateScreenRect(*card);
  // The two must not overlap in height: beside a card from 200 to 300, the words may end at 200 or
  // begin at 300.
  EXPECT_TRUE(said.bottom() <= shown.y || said.y >= shown.bottom()) << "words lie over it";
}

TEST_F(AlbumTest, ALessonOpensItsAlbumWhereverThatIsTappedAndCoversNothing) {
  closeAll();
  const RoomDefinition& market = *CMS::collection()->m_rooms->GetById("market");
  Injection::Need<CollectionManager>().DebugSetCardCount(*market.roomCards()[0], 2);
  CollectionPopup::ShowPopup();
  for (int i = 0; i < 200; ++i) app->runFrame();
  // A lambda because the lesson is needed twice: the drop rate popup ends the first one, and back
  // must clear that popup before the lesson is asked for again.
  const auto teach = [&] {
    Injection::Need<TutorialManager>().RequestTutorial(
        dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("sameCardTwice")));
    for (int i = 0; i < 120; ++i) app->runFrame();
    return isLessonOn();
  };
  ASSERT_TRUE(teach());
  CollectionPackDropRatePopup::ShowPopup(*CMS::collection()->m_packs->GetById("pocketful"));
  for (int i = 0; i < 60; ++i) app->runFrame();
  EXPECT_FALSE(isLessonOn());
  app->stage().back.raise();
  for (int i = 0; i < 60; ++i) app->runFrame();
  ASSERT_TRUE(teach());
  const auto* album = CardLessons::FindAlbum(CollectionTutorialFindRequirement::FirstWithMultiple);
  ASSERT_TRUE(album);
  // Aims at the prize on the cover rather than the cover as a whole, since during the lesson a tap
  // there must open the album too.
  Finger(*app).tap(album->findBelow<RoomPrizeIndicator>()->object());
  for (int i = 0; i < 60; ++i) app->runFrame();
  EXPECT_TRUE(Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionCardGalleryPopup>());
}

TEST_F(AlbumTest, TheShelfLeadsToAnAlbumWithNews) {
  setDebugOption("ProgressionStory 9.1");
  closeAll();
  auto& collection = Injection::Need<CollectionManager>();
  const RoomDefinition& hats = *CMS::collection()->m_rooms->GetById("hats");
  // Leaves the hats as the one album whose unlocking has not been acknowledged.
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    if (&room != &hats) collection.AcknowledgeRoomUnlock(room);
  }
  ASSERT_TRUE(collection.HasNews(hats));
  CollectionPopup::ShowPopup();
  for (int i = 0; i < 200; ++i) app->runFrame();
  const auto covers = app->world().root().findAllBelow<CollectionRoomAlbumCoverUI>();
  const auto cover = std::ranges::find(covers, &hats, &CollectionRoomAlbumCoverUI::room);
  ASSERT_NE(cover, covers.end());
  // No swipe comes before this, so the shelf must have moved to the cover by itself.
  EXPECT_TRUE(Finger(*app).canReach((*cover)->object()));
}

TEST_F(AlbumTest, APrizeTellsWhatMayBeInside) {
  closeAll();
  CollectionPopup::ShowPopup();
  for (int i = 0; i < 100; ++i) app->runFrame();
  const auto* cover = app->world().root().findBelow<CollectionRoomAlbumCoverUI>();
  Finger(*app).tap(*cover->m_total->m_reward->object().child("contents"));
  for (int i = 0; i < 60; ++i) app->runFrame();
  EXPECT_TRUE(Injection::Need<MoravelUIPopupController>().GetPopupOfType<ChoiceChestDetailsPopup>());
}

TEST_F(AlbumTest, AClosedAlbumNamesTheDayThatOpensIt) {
  setDebugOption("ProgressionStory 3.1");
  closeAll();
  CollectionPopup::ShowPopup();
  for (int i = 0; i < 60; ++i) app->runFrame();
  // A room without a cover yields an empty string from the lookups below, and so fails its
  // comparison instead of crashing.
  std::map<const RoomDefinition*, std::string> names;
  for (const auto* cover : app->world().root().findAllBelow<CollectionRoomAlbumCoverUI>())
    names[cover->room()] = cover->m_albumName->m_text;
  const auto& rooms = *CMS::collection()->m_rooms;
  // With the story at 3.1, an open album shows its own name, one that opens later the same day
  // says so, and one from a later day names that day.
  EXPECT_EQ(names[rooms.GetById("deep")], "Below the Quay");
  EXPECT_EQ(names[rooms.GetById("parcels")], "Later on Day 3") << "it has begun";
  EXPECT_EQ(names[rooms.GetById("lunch")], "Day 4");
}

}  // namespace
}  // namespace mirrowen
