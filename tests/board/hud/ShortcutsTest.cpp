/*
 * Tests the shortcut cards beside the customers on an open board: the queue of waiting items,
 * customers of the story, tasks, and the order in which cards stand. Most tests change the game
 * through its managers, let frames pass and read the card that the deeplink controller returns for
 * a type. Cards react over several frames, so the waits belong to the tests. Where no frame lies
 * between a change and its check, the card has to follow at once.
 */
#include <gtest/gtest.h>

#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/hud/CoreDeeplinkStoryCustomerItem.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Drawing.h"
#include "engine/canvas/Label.h"
#include "meta/hud/MetaHudButtons.h"
#include "meta/story/StoryEvents.h"
#include "support/ConsoleRecorder.h"
#include "support/NoFiles.h"
#include "support/OpenBoard.h"
#include "ui/widgets/AssetImage.h"

using namespace mirrowen;

class Shortcuts : public OpenBoard {
 protected:
  CoreDeeplinkController& shortcuts() { return *screen->goalsController()->deeplinkController(); }
  // The card exists even while nothing waits and it is hidden, so it can be asked at any time
  // while the board is open.
  CoreDeeplinkRewardQueueItem& waiting() {
    return *shortcuts().GetDeepLinkItem<CoreDeeplinkRewardQueueItem>();
  }
  // The id must be in the content, as the definition found is dereferenced.
  void queueItem(const char* id) {
    board().itemQueue()->AddItems(
        {GameEntityDtoUtil::CreateGameEntityDto(*CMS::gameplay()->m_gameEntities->GetById(id))}, false);
    frame(60);
  }
  // Goes over all 7 by 9 cells. Empty cells and items without a definition count as nothing.
  int count(const char* id) {
    int found = 0;
    for (int x = 0; x < 7; ++x) {
      for (int y = 0; y < 9; ++y) {
        const GameEntity* item = at({x, y});
        found += item && item->definition() && item->definition()->id() == id;
      }
    }
    return found;
  }
};

TEST_F(Shortcuts, TheNextWaitingItemComesOntoTheBoardWithATap) {
  frame(60);
  EXPECT_FALSE(waiting().isShown());
  queueItem("tulip");
  queueItem("tulip");
  EXPECT_TRUE(waiting().isShown());
  EXPECT_EQ(waiting().m_itemCounter->m_text, "2");

  // The board may have tulips of its own, so only the difference is compared.
  const int before = count("tulip");
  Button& card = *waiting().object().findBelow<Button>();
  card.click();
  frame(60);
  EXPECT_EQ(waiting().m_itemCounter->m_text, "1");
  const ConsoleRecorder console;
  // Two taps without a frame between them, when a single item is left. The second must find
  // nothing to take and log no error, so both taps of this pair and the one before bring two
  // tulips in all.
  for (int finger = 0; finger < 2; ++finger) card.click();
  frame(120);
  EXPECT_EQ(count("tulip"), before + 2);
  EXPECT_FALSE(waiting().isShown());
  // The message is built only on failure, so front() is not called on an empty list.
  EXPECT_TRUE(console.errors.empty()) << console.errors.front();

  // Who comes back later finds what has come meanwhile.
  leave();
  // Queued while the board is closed, so the card can learn of it only when the board opens again.
  queueItem("tulip");
  EXPECT_FALSE(waiting().isShown());
  open();
  frame(60);
  EXPECT_TRUE(waiting().isShown());
}

TEST_F(Shortcuts, WhatACustomerGivesComesOnceTheyHaveTheirGoods) {
  // Lets the reward service handle the board's own kinds of reward before a customer gives one.
  addBoardRewards(*rewards);
  frame(120);
  // Whatever has waited there before.
  queueItem("tulip");
  // The card has been shown and emptied once, so that it starts hidden but not unused.
  waiting().object().findBelow<Button>()->click();
  frame(120);
  // Two drags, each with time to settle, make what the first customer wants.
  drag(seedling, otherSeedling);
  frame(90);
  drag(otherSeedling, Vector2Int{5, 4});
  frame(90);
  MergerUIGoalsCustomerItem* const tilda = goals().GetFirstReadyCustomer();
  ASSERT_TRUE(tilda);
  // The left edge of the customer, measured anew at each call.
  const auto place = [&] { return needRect(tilda->object()).worldCorners()[0].x; };
  const float before = place();
  tilda->AttemptCompletion();
  frame(30);
  // The reward is in the queue already, but its card waits until the customer is done, and so the
  // row does not shift under them.
  EXPECT_TRUE(board().itemQueue()->GetNextItem());
  EXPECT_FALSE(waiting().isShown());
  EXPECT_EQ(place(), before) << "nobody is pushed aside by it";
  frame(120);
  EXPECT_TRUE(waiting().isShown());
}

TEST_F(Shortcuts, WhatIsTakenIsCountedAtOnceAlsoWhileACustomerIsServed) {
  queueItem("tulip");
  queueItem("tulip");
  // Holds an order as it is held while its customer is being served. The counter must still fall
  // from 2 to 1.
  board().orders()->GetCurrentActiveOrders().at(0)->Retain(*clock);
  waiting().object().findBelow<Button>()->click();
  frame(30);
  EXPECT_EQ(waiting().m_itemCounter->m_text, "1");
}

TEST_F(Shortcuts, ShowWhoOfTheStoryWaits) {
  // Eight levels bring the player to where somebody of the story waits.
  for (int i = 0; i < 8; ++i) levelUp();
  frame(60);
  const auto* someone = shortcuts().GetDeepLinkItem<CoreDeeplinkStoryCustomerItem>();
  ASSERT_TRUE(someone->isShown());
  EXPECT_TRUE(someone->m_characterPlaceholder->object().findBelow<Drawing>());

  // They call for the player only while somebody of the story can come to the board.
  const auto& alert = *someone->object().find<StoryCustomerAlert>()->m_badge;
  EXPECT_TRUE(alert.activeSelf());
  for (int i = 0; i < 2; ++i) levelUp();
  NarrativeOrderManager& story = *board().orders()->narrativeOrderManager();
  // Kept by reference, since the order leaves the pending ones when it becomes active. at() throws
  // if nothing is pending.
  const Ref<GameplayOrder> first = story.GetCurrentPendingOrders().at(0);
  // The order takes the place of the story on the board, so nobody else can come and the badge
  // goes out, without a frame passing. Completing it frees the place and the badge returns.
  EXPECT_TRUE(board().orders()->AddActiveOrder(first, story.narrativeSlot()));
  EXPECT_FALSE(alert.activeSelf());
  EXPECT_TRUE(board().orders()->CompleteOrder(*first));
  EXPECT_TRUE(alert.activeSelf());
}

// Answers whether a package is there as the test wishes.
struct StoryOnItsWay final : NoFiles {
  bool RequirePackageIndex(int32_t) override { return isHere; }
  bool isHere = false;
};

TEST_F(Shortcuts, ATaskBeginsOnlyWithItsFiles) {
  const auto files = make<StoryOnItsWay>();
  Injection::Map<IPackageDownloadManager>(files);
  int begun = 0;
  metaBus->Add<StartStoryProgressionNodeEvent>(*world, [&](const auto&) { ++begun; });
  // Coins in plenty, so that only the lacking package can hold the task back.
  setBalance(CurrencyId::Coins, 10'000);
  frame(60);
  Button& card = *shortcuts().GetDeepLinkItem<CoreDeeplinkTaskItem>()->object().findBelow<Button>();
  // The refused tap is not remembered: once the package is there it takes another tap, and the
  // count is then 1 and not 2.
  card.click();
  EXPECT_EQ(begun, 0);
  files->isHere = true;
  card.click();
  EXPECT_EQ(begun, 1);
}

TEST_F(Shortcuts, StandInTheirOrderOncePerTarget) {
  const auto place = [this](AbstractCoreDeeplinkItem& item) { item.Place(screen.get()); };
  std::vector<Ref<DeeplinkDefinition>> added;
  std::vector<DeeplinkPlaceholder*> places;
  // Added out of order on purpose. Each definition is also its own target, and the template is
  // borrowed from a known card so that there is something to build.
  for (const float order : {30.f, 5.f, 10.f}) {
    added.push_back(make<DeeplinkDefinition>());
    added.back()->m_deeplinkTemplate = CMS::content()->m_deeplinks->GetById("task")->m_deeplinkTemplate;
    added.back()->m_sortOrder = order;
    added.back()->m_location = DeeplinkLocation::EndOfOrderBar;
    places.push_back(shortcuts().AddDeeplink(*added.back(), *added.back(), place));
    ASSERT_TRUE(places.back());
  }
  // Adding the same target again returns the place it already has.
  EXPECT_EQ(shortcuts().AddDeeplink(*added[0], *added[0], place), places[0]);
  // Reads the row as it stands in the scene and keeps only the cards added here.
  const auto order = [&] {
    std::vector<SceneObject*> objects;
    for (const auto& child : places[0]->object().parent()->children()) {
      // The board brings some of its own.
      if (std::ranges::count(places, child.get(), [](const auto* place) { return &place->object(); }) > 0)
        objects.push_back(child.get());
    }
    return objects;
  };
  // Sorted by 5, 10, 30, which are the second, third and first one added.
  EXPECT_EQ(order(), (std::vector{&places[1]->object(), &places[2]->object(), &places[0]->object()}));
  // Takes out the one with 10. The others keep their order, and its target leads to nothing any
  // more.
  shortcuts().RemoveDeeplink(*added[2]);
  EXPECT_EQ(order(), (std::vector{&places[1]->object(), &places[0]->object()}));
  EXPECT_FALSE(shortcuts().GetByTarget(*added[2]));
}
