#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

class GameEntity;
class IBoardManager;
class IStoreProduct;
class PlayerMoveEntity;

// What happens to the items of a board, for quests, tutorials, goals and analytics. All of it is told on the
// meta game's bus. Items are good for the length of the call.
namespace GameEvents {

// An item came into being through a merge.
struct ObjectCreated : IEvent {
  GameEntity* entity = nullptr;
};
struct ObjectsMerged : IEvent {
  GameEntity* entity1 = nullptr;  // the dragged one
  GameEntity* entity2 = nullptr;
  GameEntity* resultEntity = nullptr;
  IBoardManager* boardManager = nullptr;
};
// From a generator.
struct ObjectSpawned : IEvent {
  GameEntity* entity = nullptr;
};
struct ObjectPlacedFromRewardQueue : IEvent {
  GameEntity* entity = nullptr;
};
// The first of its kind that the player can use.
struct ObjectUnlocked : IEvent {
  GameEntity* entity = nullptr;
};
struct ObjectSold : IEvent {
  GameEntity* entity = nullptr;
  int32_t cost = 0;
  CurrencyId currencyId = CurrencyId::None;
};
struct BoardItemUnsold : IEvent {
  GameEntity* entity = nullptr;
  int32_t cost = 0;
  CurrencyId currencyId = CurrencyId::None;
};

struct GeneratorUsed : IEvent {
  GameEntity* generatorEntity = nullptr;
};
struct EnergyUsed : IEvent {
  int32_t amount = 0;
  CurrencyId energyType = CurrencyId::None;
};
// A generator is full again: "cmpt" for time that passed, "adwa" for an ad, "gem" for a price.
struct GeneratorCooldown : IEvent {
  std::string id, context;
  int32_t timeInSeconds = 0;
  int32_t cost = 0;
  int32_t adOffered = -1;  // -1 where none could be
  bool adWatched = false;
};
struct GemsSpent : IEvent {
  std::string context;
  int32_t cost = 0;
};
struct ChestOpened : IEvent {
  GameEntity* entity = nullptr;
};
struct ChestDepleted : IEvent {
  GameEntity* entity = nullptr;
};

struct BubbleItemAppeared : IEvent {
  GameEntity* entity = nullptr;
  int32_t cost = 0, cooldown = 0;
  bool adOffered = false;
};
struct BubbleItemRemoved : BubbleItemAppeared {
  std::string ctx;
};
struct BubbleItemPurchased : BubbleItemAppeared {
  bool adWatched = false;
};

// For an item: its generator's time, or the bubble around it.
struct GameAdWatchedSuccess : IEvent {
  GameEntity* adTarget = nullptr;
};

// Something of the shop is the player's now.
struct StoreItemPurchased : IEvent {
  const IStoreProduct* product = nullptr;
  const CurrencyAmount* cost = nullptr;  // null for what cost money, an ad or nothing
  std::string context;                   // the board that is played, or how else it was paid
};

struct BoosterActivated : IEvent {
  PlayerMoveEntity* boosterEntity = nullptr;
};
struct AllGeneratorsOnCooldown : IEvent {};
struct OutOfMoves : IEvent {};
// Nothing lies in the way any more.
struct AllWreckageCleared : IEvent {};

}  // namespace GameEvents
}  // namespace mirrowen
