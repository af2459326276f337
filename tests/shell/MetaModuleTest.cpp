/*
 * Drives a running game through requests on the meta bus and checks which board, popup, loading
 * screen or town view it ends up with. Tests send open and close requests through the fixture, let
 * frames pass, then read the state from injected services. How many frames run between two
 * requests matters as much as their order, since several cases interrupt an opening or closing
 * halfway. Services are looked up from the running game, so changes to them or to shared content
 * definitions reach the code under test directly.
 */
#include "board/BoardEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/CurrencyManager.h"
#include "foundation/MetaBus.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/hud/MetaHudController.h"
#include "meta/story/StoryEvents.h"
#include "meta/tutorials/TutorialManager.h"
#include "services/Analytics.h"
#include "services/ServiceManager.h"
#include "store/IBank.h"
#include "support/RunningGame.h"
#include "support/TimedFrames.h"
#include "ui/popups/DefaultErrorPopup.h"

namespace mirrowen {
namespace {

class MetaModuleTest : public RunningGame {
 protected:
  MetaModuleTest() { back(); }

  // Sends the requests in argument order with no frames between them, then runs 200 frames for the
  // outcome to settle. So ask(market, town) makes the second request interrupt the first, while
  // two separate calls let the first finish.
  template <class... Wishes>
  void ask(const Wishes&... wishes) {
    (tellMeta(wishes), ...);
    frames(200);
  }
};

TEST_F(MetaModuleTest, OpensTheBoardThatWasAskedForLast) {
  const auto owner = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  // A board with this id may already exist, so one is created only when the lookup finds none.
  if (!boards.GetBoard(owner->boardId())) boards.CreateBoard(*owner);
  std::string shown;
  metaBus()->Add<BoardShownEvent>(*owner,
                                  [&](const BoardShownEvent& event) { shown += event.boardId.id + " "; });
  const GameEvents::RequestPlayCore market(BoardId::Default), workshop(owner->boardId());
  const GameEvents::RequestCloseCore town;

  ask(market, workshop);
  EXPECT_EQ(boards.currentBoard()->boardId(), owner->boardId());
  ask(town);
  ask(market);
  // The market asked for in the first call must leave no entry: workshop replaced it before it was
  // shown. "default " comes from the later, separate request.
  EXPECT_EQ(shown, owner->boardId().id + " default ");
  ask(town);
  ask(market, town);
  EXPECT_FALSE(Injection::Get<IGridHandler>()->isShown());
  EXPECT_FALSE(Injection::Get<MoravelLoadingScreenController>()->isVisible());
}

TEST_F(MetaModuleTest, TheCurtainRisesOnceAllPicturesHaveBeenRead) {
  // Stays in scope for the whole test, so it covers each frame run below.
  const engine::TimedFrames asOnADevice;
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  std::vector<bool> hadPictures;
  // Sent without ask, whose 200 frames could pass before the listener below is attached.
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  Injection::Need<MoravelLoadingScreenController>().currentLoadingScreen()->onHide.add(
      boards, [&](const IUiShowHide&) {
        const auto* screen = boards.currentBoard()->assetManager()->gameplayScreenController();
        hadPictures.push_back(Stage::hasPictures(screen->object()));
      });
  for (int i = 0; i < 1000 && hadPictures.empty(); ++i) frames(1);
  // Demands exactly one hide, with pictures present. If the curtain never lifts within 1000 frames
  // the vector stays empty and this fails too.
  EXPECT_EQ(hadPictures, std::vector{true});
}

// An event may have begun to speak, and had nothing to say.
TEST_F(MetaModuleTest, ABoardThatIsWantedBackAtOnceOpens) {
  const GameEvents::RequestPlayCore market(BoardId::Default);
  const GameEvents::RequestCloseCore town;
  ask(market);
  // Varies how far the reopening gets before it is cancelled, from 5 to 12 frames. The final
  // request then follows the close after no frame when i is odd (5 gives 6 % 2 = 0) and after one
  // when i is even.
  for (int i = 5; i < 13; ++i) {
    ask(town);
    tellMeta(market);
    frames(i);
    tellMeta(town);
    frames((i + 1) % 2);
    ask(market);
    EXPECT_TRUE(Injection::Get<IGridHandler>()->isReady()) << i;
    EXPECT_FALSE(popup<DefaultErrorPopup>()) << i;
  }
}

TEST_F(MetaModuleTest, ASceneThatBeginsHasTheTownToItself) {
  Injection::Need<TutorialManager>().Destroy();  // no lessons now
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins)->SetValue(1000, true);
  const GameEvents::RequestPlayCore market(BoardId::Default);
  ask(market, StartStoryProgressionNodeEvent());
  EXPECT_TRUE(Injection::Need<MetaUpdateExecutor>().hasExecutors());
  EXPECT_FALSE(Injection::Get<IGridHandler>()->isShown());
  // Asking again while the scene is under way must not bring the board up either.
  ask(market);
  EXPECT_FALSE(Injection::Get<IGridHandler>()->isShown());
  EXPECT_FALSE(Injection::Get<MoravelLoadingScreenController>()->isVisible());
}

// The live event that it belongs to has ended.
TEST_F(MetaModuleTest, ABoardMayGoWhileAnotherOneOpens) {
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  BoardDefinition& workshop = *CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop");
  const auto other = VeskItemUtil::Duplicate(workshop);
  CMSService::SharedRegistry().PropagateRegistry(*other);
  // Boards are found and removed by id, so the copy needs its own before a board is created for
  // it.
  other->setId("secondEvent");
  const auto first = make<LoneBoardOwner>(workshop), second = make<LoneBoardOwner>(*other);
  boards.CreateBoard(*first);
  boards.CreateBoard(*second);
  ask(GameEvents::RequestPlayCore(BoardId::Default));
  // Removes the second board at the moment the default board's screen hides, which falls in the
  // middle of the switch to the first.
  boards.currentBoard()->assetManager()->gameplayScreenController()->onHide.add(
      *second, [&](auto&&...) { boards.RemoveBoard(second->boardId()); });
  ask(GameEvents::RequestPlayCore(first->boardId()));
  EXPECT_FALSE(boards.GetBoard(second->boardId()));
  EXPECT_EQ(boards.currentBoard()->boardId(), first->boardId());
}

TEST_F(MetaModuleTest, SaysWhenABoardCannotBeOpened) {
  BoardDefinition& market =
      *Injection::Get<MultipleBoardsManager>()->GetBoard(BoardId::Default)->definition();
  // Takes the screen out of the shared definition and keeps it, so that the same object can be put
  // back for the second attempt.
  const auto screen = std::exchange(market.m_gamplayScreen, nullptr);
  const auto play = [this] { tap(Injection::Get<MetaHudController>()->playButton()->object()); };
  play();
  ASSERT_TRUE(popup<DefaultErrorPopup>());
  back();
  EXPECT_TRUE(Injection::Get<MetaHudController>()->isShown());

  market.m_gamplayScreen = screen;
  play();
  EXPECT_FALSE(popup<DefaultErrorPopup>());
  EXPECT_TRUE(Injection::Get<IGridHandler>()->isShown());
}

TEST_F(MetaModuleTest, TellsOfAVisitToTheShopAlsoFromTheBoard) {
  struct Tracker : Object, IEventTrackingService {
    Request<bool> SubmitEvent(const AnalyticsEventData& event) override {
      // Adds 1 for a matching event name and 0 for any other.
      visits += event.eventName == "MonetisationPopupTracking";
      // The request is already successful when returned, so the caller has no pending result to
      // wait for.
      const auto taken = make<ServiceRequest<bool>>();
      taken->RaiseSuccess(true);
      return taken;
    }
    int visits = 0;
  };
  const auto tracker = make<Tracker>();
  Injection::Get<ServiceManager>()->aggregates.eventTracking.AddService(*tracker);
  Injection::Get<TutorialManager>()->Destroy();  // no lessons now
  ask(GameEvents::RequestPlayCore(BoardId::Default));
  Injection::Get<IBank>()->ShowBank();
  frames(60);
  // Opening the shop alone reports nothing; the visit is counted once the player goes back.
  EXPECT_EQ(tracker->visits, 0);
  back();
  EXPECT_EQ(tracker->visits, 1);
  // The tracker is a local registered by reference, so the game is reset while it still exists;
  // locals are gone before the fixture is torn down.
  game.reset();
}

}  // namespace
}  // namespace mirrowen
