/*
 * Checks what can be done with an item on the board and what comes of it. GetOffers lists the
 * actions for an item, which offers() turns into one string, and Execute asks for one of them. The
 * board does the work in the frames that follow, so tests wait before they look at cells or
 * balances. The last test is about the ring that shows how much of a waiting time has gone.
 */
#include <gtest/gtest.h>

#include "board/hud/ItemActions.h"
#include "board/hud/ItemDescription.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "engine/canvas/ProgressBar.h"
#include "meta/popups/TimerNotEnoughGemsContext.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class ItemActionsTest : public BoardGame {
 protected:
  // "Sell 3 coins, …"
  static std::string offers(const GameEntity& item) {
    // Indexed by the value of the action, so the order must be that of ItemAction, and a new
    // action needs a name here.
    static const std::string names[] = {"open", "speed up", "burst", "sell bubble", "sell", "delete"};
    std::string all;
    for (const ItemOffer& offer : ItemActions::GetOffers(item)) {
      all += (all.empty() ? "" : ", ") + names[int(offer.action)];
      // Free actions show no price, and what is listed but can't be done yet ends in "later", as
      // in "open later".
      if (offer.price > 0) all += " " + std::to_string(offer.price);
      if (!offer.isPossible) all += " later";
    }
    return all;
  }
};

TEST_F(ItemActionsTest, GoodsAreSoldAndTheRestIsThrownAway) {
  GameEntity& seedling = put("seedling", {1, 1});
  GameEntity& tulip = put("tulip", {2, 2});
  frame();
  EXPECT_EQ(offers(seedling), "delete");
  // The price depends on the content, so only the word before it is compared.
  EXPECT_EQ(offers(tulip).substr(0, 5), "sell ");
  const float before = balance(CurrencyId::Coins);
  // Asked twice before a frame passes, yet the balance may grow by one payment only, the one that
  // the buyback has noted.
  ItemActions::Execute(ItemAction::Sell, tulip);
  ItemActions::Execute(ItemAction::Sell, tulip);
  ItemActions::Execute(ItemAction::Sell, seedling);  // not offered
  frame(3);
  EXPECT_EQ(at({2, 2}), "");
  EXPECT_EQ(at({1, 1}), "seedling");
  EXPECT_EQ(balance(CurrencyId::Coins) - before, float(handler->buyback()->paid()->m_amount));
  ItemActions::Execute(ItemAction::Delete, seedling);
  frame(3);
  EXPECT_EQ(at({1, 1}), "");
}

// The best ones merge with nothing.
TEST_F(ItemActionsTest, OfSeveralBestToolsAllButOneAreSold) {
  GameEntity& tractor = put("tractor", {3, 3});
  tractor.set<SelectedComponent>();
  frame();
  EXPECT_EQ(offers(tractor).find("sell"), std::string::npos);
  // One more of the same kind is enough for the first to be offered for sale.
  put("tractor", {5, 5});
  frame();
  EXPECT_NE(offers(tractor).find("sell"), std::string::npos);
}

TEST_F(ItemActionsTest, OneChestOpensAtATimeAndCanBeHurried) {
  GameEntity& chest = put("backpack", {3, 3});
  GameEntity& other = put("luggage", {5, 5});
  frame();
  EXPECT_EQ(offers(chest), "open");
  ItemActions::Execute(ItemAction::OpenChest, chest);
  frame(2);
  // While one chest is opening, the other still lists the action but as not possible, and
  // executing it anyway starts no timer.
  EXPECT_EQ(offers(other), "open later");
  ItemActions::Execute(ItemAction::OpenChest, other);
  frame(2);
  EXPECT_FALSE(other.has<ChargeTimerComponent>());

  // The offer is kept, since its price is compared with the balance after the chest has opened.
  const ItemOffer hurry = ItemActions::GetOffers(chest).at(0);
  EXPECT_EQ(hurry.action, ItemAction::Speedup);
  EXPECT_EQ(hurry.currency, CurrencyId::Gems);
  // One gem too few, so the timer goes on.
  setBalance(CurrencyId::Gems, float(hurry.price) - 1);
  ItemActions::Execute(ItemAction::Speedup, chest);
  frame();
  EXPECT_TRUE(chest.has<ChargeTimerComponent>());
  setBalance(CurrencyId::Gems, 100);
  ItemActions::Execute(ItemAction::Speedup, chest);
  ItemActions::Execute(ItemAction::Speedup, chest);  // before the board has done it: paid once
  frame(2);
  EXPECT_TRUE(chest.has<GeneratorInventoryComponent>());
  EXPECT_EQ(balance(CurrencyId::Gems), 100 - float(hurry.price));
  // The first chest has finished and no longer holds up the other.
  EXPECT_EQ(offers(other), "open");
}

TEST_F(ItemActionsTest, WhoeverCantPayForTimeSeesHowMuchHasGone) {
  GameEntity& chest = put("luggage", {0, 0});
  SceneObject& ring = world->root().createChild("ring");
  auto& context = ring.add<TimerNotEnoughGemsContext>();
  // No template is loaded here, so the ring is wired by hand.
  context.m_timerImage = &ring.add<ProgressBar>();
  chest.set<ChargeTimerComponent>(boardNow(), TimeSpan::fromMinutes(30));
  context.SetContext(chest);
  EXPECT_FLOAT_EQ(context.m_timerImage->m_value, 0.5f);
  // A start that seems to lie ahead, as after a clock was set back, would give a share below zero.
  // The ring stays at 0.
  chest.get<ChargeTimerComponent>().timeSinceStart = TimeSpan::fromDays(-1);
  context.SetContext(chest);
  EXPECT_EQ(context.m_timerImage->m_value, 0);
  // No waiting time and none gone would be 0 / 0. Such a ring counts as full.
  chest.definition()->GetComponentDefinition<GeneratorComponent::Definition>()->m_rechargeTime = {};
  chest.get<ChargeTimerComponent>().timeSinceStart = {};
  context.SetContext(chest);
  EXPECT_EQ(context.m_timerImage->m_value, 1);
}

}  // namespace
}  // namespace mirrowen
