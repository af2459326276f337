/*
 * Wraps the strings that say where a grant comes from and why in two separate types, so that a
 * context can't be passed as a reason. The named functions each build a fresh value, and equality
 * compares the strings inside. RewardsManager copies both into the events it sends and also
 * branches on two of them, so a changed string changes what listeners receive.
 */
#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

// Where a grant or a purchase comes from, for analytics and for support. Contexts of live events are made by
// their room.
class RewardContext {
 public:
  // An empty value is the same as None().
  RewardContext() = default;
  explicit RewardContext(std::string value) : value(std::move(value)) {}

  static RewardContext None() { return {}; }
  static RewardContext Debug() { return RewardContext("debug"); }
  // The string differs from the function's name, as it does for several others here; what
  // listeners see is the string.
  static RewardContext Customer() { return RewardContext("CustomerOrder"); }
  static RewardContext Progression() { return RewardContext("Progression"); }
  static RewardContext BoardItem() { return RewardContext("BoardItem"); }
  static RewardContext Free() { return RewardContext("free"); }
  // ApplyReward() compares with this one: each reward granted in this context is also reported as
  // a support case.
  static RewardContext CustomerSupport() { return RewardContext("cspt"); }
  static RewardContext Ads() { return RewardContext("ads"); }
  static RewardContext DailyQuest() { return RewardContext("DailyQuest"); }
  static RewardContext Gift() { return RewardContext("gift"); }
  static RewardContext CollectionFeature() { return RewardContext("CollectionFeature"); }
  static RewardContext IAP() { return RewardContext("iap"); }
  static RewardContext StorageSlot() { return RewardContext("StorageSlot"); }
  static RewardContext LiveOpUnknown() { return RewardContext("lop_Unknown"); }
  // Bought with that currency.
  static RewardContext InGameCost(CurrencyId currency);

  // Compares the exact strings, upper and lower case included.
  friend bool operator==(const RewardContext&, const RewardContext&) = default;

  std::string value;
};

// Why something was granted, within its context; an empty one says nothing. Reasons that name an order, an
// event or a product are made by the rooms of these.
class RewardReason {
 public:
  // Left empty when ApplyRewardData is given no reason.
  RewardReason() = default;
  explicit RewardReason(std::string value) : value(std::move(value)) {}

  friend bool operator==(const RewardReason&, const RewardReason&) = default;

  std::string value;
};

// For items on the board. Like the groups below, it only holds functions and is never needed as an
// object.
struct RewardReasonBoardItem {
  static RewardReason ItemSold() { return RewardReason("ItemSold"); }
  static RewardReason ItemClaimed() { return RewardReason("ItemClaimed"); }
  static RewardReason ChoiceChestOpened() { return RewardReason("ChoiceChestOpened"); }
};

// The name and the string differ here: BakeOut() is sent as "EndOfContent".
struct RewardReasonCoins {
  static RewardReason BakeOut() { return RewardReason("EndOfContent"); }
};

// CollectionPrestige() is more than a label: ApplyReward() sends no RewardsClaimed for a grant
// with this reason, though its rewards are given and told one by one as usual.
struct RewardReasonCollectionFeature {
  static RewardReason CollectionPrestige() { return RewardReason("card_prestiged"); }
  static RewardReason CollectionPack() { return RewardReason("CardPackOpened"); }
  static RewardReason CardTotal() { return RewardReason("CardTotal"); }
  static RewardReason Unique() { return RewardReason("Unique"); }
};

struct RewardReasonDailyQuest {
  static RewardReason Quest() { return RewardReason("Quest"); }
  static RewardReason Streak() { return RewardReason("Streak"); }
  static RewardReason DayCompletion() { return RewardReason("DayCompletion"); }
};

// One reason for each kind of energy.
struct RewardReasonEnergyRefill {
  static RewardReason Main() { return RewardReason("MainEnergy"); }
  static RewardReason Toyshop() { return RewardReason("ToyShopEnergy"); }
  static RewardReason Arcade() { return RewardReason("ArcadeEnergy"); }
};

// CustomerSupport() has the same string as the context of that name, but doesn't make a grant
// count as support's: ApplyReward() looks at the context and the source, not at the reason.
struct RewardReasonGift {
  static RewardReason Inbox() { return RewardReason("inbox"); }
  static RewardReason GiftOp() { return RewardReason("GiftOp"); }
  static RewardReason InGameSurvey() { return RewardReason("ingamesurvey"); }
  static RewardReason SocialMedia() { return RewardReason("SocialMediaFollow"); }
  static RewardReason CustomerSupport() { return RewardReason("cspt"); }
};

struct RewardReasonProgression {
  static RewardReason Task() { return RewardReason("task"); }
  static RewardReason LevelUp() { return RewardReason("LevelUp"); }
};

// Shares its string with the context Debug(), yet the two can't be compared, being of different
// types.
struct RewardReasonDebug {
  static RewardReason Debug() { return RewardReason("debug"); }
};

struct RewardReasonFree {
  static RewardReason Tutorial() { return RewardReason("tutorial"); }
};

struct RewardReasonStorageSlot {
  static RewardReason IncludedBoardItem() { return RewardReason("IncludedBoardItem"); }
};

}  // namespace mirrowen
