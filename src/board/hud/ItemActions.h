#pragma once

#include <optional>
#include <vector>

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;

enum class ItemAction : int32_t {
  OpenChest,
  Speedup,      // has a generator, or a chest that is being opened, ready at once
  BurstBubble,  // buys the item in a bubble
  SellBubble,
  Sell,
  Delete,   // what nobody pays for
  WatchAd,  // in place of a small price for time, or for what is in a bubble
};

// Something that the player can do with an item now.
struct ItemOffer {
  ItemAction action;
  CurrencyId currency = CurrencyId::None;  // of the price
  int32_t price = 0;                       // what it costs, or brings when the item is sold
  TimeSpan time = {};                      // that it takes to open the chest, or that is left
  bool isPossible = true;                  // false while another chest is being opened

  friend bool operator==(const ItemOffer&, const ItemOffer&) = default;
};

// What is offered for the selected item, and the way to do it. The rules of the board carry it out.
class ItemActions {
 public:
  // The one that matters most first.
  static std::vector<ItemOffer> GetOffers(const GameEntity& item);
  // Pays, where there is a price; without enough money a popup says so. Nothing happens to an item that is
  // busy, or to which the same is about to happen.
  static void Execute(ItemAction action, GameEntity& item);
  // The player is shown that an ad can be watched for the item.
  static void NoteAdOffer(GameEntity& item);
  // A chest of the board is being opened. There is only one at a time.
  static bool IsOpeningChest();
};

}  // namespace mirrowen
