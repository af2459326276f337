/*
 * Translates messages from the event bus about the board, its items, bubbles and boosters into
 * analytics events. Initialize subscribes one handler to each message; the handlers capture
 * nothing, so an event is built from its message alone. Place and typeOf supply the path, level
 * and type of an item, and the tellOf functions put together the events that share a shape.
 */
#include "analytics/GameplayAnalyticsManager.h"

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"
#include "board/entities/PlayerMoveEntity.h"
#include "board/items/MergePath.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "economy/CurrencyName.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {
namespace {

// Where an item stands on its path.
struct Place {
  // Tells two cases apart: an item without a merge level keeps "N/A" and -1, while one that has a
  // level but no path gets an empty path and its real level.
  explicit Place(const GameEntity& item) {
    const auto* merging = item.find<MergeLevelComponent>();
    if (!merging) return;
    path = merging->path ? merging->path->id() : "";
    level = merging->level;
  }
  std::string path = "N/A";
  int32_t level = -1;  // from 0
};

std::string typeOf(const GameEntity& item) {
  return item.definition() ? GetItemTypeForEntity(*item.definition()) : std::string();
}

// Fills the fields that all three bubble events share; the handlers for bought and removed bubbles
// add their own before tracking.
template <class Event>
Event tellOfBubble(const GameEvents::BubbleItemAppeared& bubble) {
  const Place place(*bubble.entity);
  Event event;
  event.path = place.path;
  // Counted from 1 here, so an item without levels comes out as 0.
  event.level = place.level + 1;
  event.cost = bubble.cost;
  event.cooldown = bubble.cooldown;
  event.itemType = typeOf(*bubble.entity);
  event.adOffered = bubble.adOffered;
  event.iid = bubble.entity->definitionId();
  return event;
}

template <class Event, class Sale>
Event tellOfSale(const Sale& sale) {
  const Place place(*sale.entity);
  // Filled by position, so both sale events must keep these five fields first and in this order.
  return {
      place.path, place.level + 1, sale.cost, CurrencyName::FromEnum(sale.currencyId), typeOf(*sale.entity)};
}

// How long the generator would still have taken.
TimeSpan timeLeft(const GameEntity& generator) {
  // A charge timer goes before a buffer. The buffer needs both its component and its timer, and
  // with neither pair at hand the answer is zero.
  if (const auto* timer = generator.find<ChargeTimerComponent>())
    return generator.get<GeneratorComponent>().rechargeTime() - timer->timeSinceStart;
  const auto* buffer = generator.find<GeneratorBuffer>();
  const auto* timer = generator.find<BufferChargeTimerComponent>();
  return buffer && timer ? buffer->rechargeTime() - timer->timeSinceStart : TimeSpan();
}

// Levels of boosters and their targets go out from 0, as Place holds them, without the 1 that
// bubbles and sales add.
BoosterUsedEvent tellOfBooster(const char* kind, const GameEntity& booster) {
  const Place place(booster);
  return {kind, place.path, place.level, typeOf(booster), {}};
}

BoosterUsedEvent tellOfTimeSkip(const BoosterInstantTimeSkipAction& action) {
  BoosterUsedEvent event = tellOfBooster("timeskip", *action.booster);
  const auto* type = action.booster->find<BoosterTypeComponent>();
  // The configuration may be of another booster kind or missing, and then the skip is told as -1
  // seconds.
  const auto* skip = type ? dynamic_cast<const BoosterInstantTimeSkipDefinition*>(type->config()) : nullptr;
  const int32_t seconds = skip ? skip->m_minutesToSkip * 60 : -1;
  for (const GameEntity* target : action.entities.entities()) {
    const Place place(*target);
    // The skip is added back to what is left now, to get the time before it. With 600 seconds left
    // after a skip of 5 minutes, 900 are told as the time before and 300 as the skip.
    const TimeSpan before = timeLeft(*target) + TimeSpan::fromSeconds(seconds);
    event.targetData.push_back(
        {place.level, place.path, typeOf(*target), int32_t(before.totalSeconds()), seconds});
  }
  return event;
}

BoosterUsedEvent tellOfSplit(const BoosterSplitAction& action) {
  BoosterUsedEvent event = tellOfBooster("splitter", *action.booster);
  const Place place(*action.target);
  // A split has nothing to do with time, so both time fields are 0.
  event.targetData.push_back({place.level, place.path, typeOf(*action.target), 0, 0});
  return event;
}

}  // namespace

void GameplayAnalyticsManager::Initialize() {
  EventDispatcher& bus = *Injection::Get<EventDispatcher>();

  // ---- The board as a whole
  bus.Add<InitialBoardBuiltEvent>(*this, [](const auto&) { track(InitialBoardCreatedEvent{}); });
  bus.Add<GameEvents::AllWreckageCleared>(*this, [](const auto&) { track(AllWreckageClearedEvent{}); });
  bus.Add<GameEvents::OutOfMoves>(*this, [](const auto&) { track(OutOfMovesEvent{}); });
  bus.Add<GameEvents::AllGeneratorsOnCooldown>(*this,
                                               [](const auto&) { track(AllGeneratorsOnCooldownEvent{}); });

  // ---- Its items
  bus.Add<GameEvents::ObjectUnlocked>(*this, [](const auto& unlocked) {
    const Place place(*unlocked.entity);
    // Whatever does not generate is told as a plain object.
    const char* type = unlocked.entity->template has<GeneratorComponent>() ? "gen" : "obj";
    track(ObjectUnlockedEvent{place.path, type, place.level + 1});
  });
  bus.Add<GameEvents::ObjectSold>(*this,
                                  [](const auto& sale) { track(tellOfSale<BoardItemSoldEvent>(sale)); });
  bus.Add<GameEvents::BoardItemUnsold>(
      *this, [](const auto& sale) { track(tellOfSale<BoardItemUnsoldEvent>(sale)); });
  bus.Add<GameEvents::GeneratorCooldown>(*this, [](const auto& generator) {
    track(GeneratorCooldownEvent{generator.id,
                                 generator.context,
                                 generator.cost,
                                 generator.timeInSeconds,
                                 generator.adOffered,
                                 generator.adWatched});
  });
  // A chest without levels opens on the second and is emptied on none.
  bus.Add<GameEvents::ChestOpened>(*this, [](const auto& chest) {
    const int32_t level = Place(*chest.entity).level;
    track(ChestOpenedEvent{chest.entity->definitionId(), level < 0 ? 2 : level + 1});
  });
  bus.Add<GameEvents::ChestDepleted>(*this, [](const auto& chest) {
    const int32_t level = Place(*chest.entity).level;
    track(ChestDepletedEvent{{chest.entity->definitionId(), level < 0 ? -1 : level + 1}});
  });

  // ---- Bubbles and boosters
  bus.Add<GameEvents::BubbleItemAppeared>(
      *this, [](const auto& bubble) { track(tellOfBubble<BubbleItemAppearedEvent>(bubble)); });
  bus.Add<GameEvents::BubbleItemPurchased>(*this, [](const auto& bubble) {
    auto event = tellOfBubble<BubbleItemPurchasedEvent>(bubble);
    // Set only for bought bubbles, since the shared part knows just whether an ad was offered.
    event.adWatched = bubble.adWatched;
    track(event);
  });
  bus.Add<GameEvents::BubbleItemRemoved>(*this, [](const auto& bubble) {
    auto event = tellOfBubble<BubbleItemRemovedEvent>(bubble);
    event.ctx = bubble.ctx;
    track(event);
  });
  bus.Add<GameEvents::BoosterActivated>(*this, [](const auto& booster) {
    const PlayerMoveEntity& move = *booster.boosterEntity;
    // The kind of booster is known by the action on the move entity, and the time skip is looked
    // for first.
    if (const auto* skip = move.find<BoosterInstantTimeSkipAction>()) {
      track(tellOfTimeSkip(*skip));
    } else if (const auto* split = move.find<BoosterSplitAction>()) {
      track(tellOfSplit(*split));
    } else {
      // Other boosters are still counted, with an event that has nothing filled in.
      track(BoosterUsedEvent{});
    }
  });
}

}  // namespace mirrowen
