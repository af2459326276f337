/*
 * Brings an older player save up to the present records by changing it in place, one function for
 * each step between versions. registerPlayerUpgrades ties the functions to their versions and
 * passes them on for registration. The steps hand data to one another through the save itself, so
 * a later one may build on an earlier one: 0.42.0 compares item ids that 0.41.0 has renamed. Parts
 * of a save can be null, so the steps here check for them and then either create them or leave the
 * save as it is. The 0.41.0 and 0.42.0 steps share the helpers that grant town items for the
 * milestones of an event.
 */
#include <algorithm>
#include <set>

#include "content/data/currency/CurrencyAmount.h"
#include "engine/EnumNames.h"
#include "foundation/CollectionUtil.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "save/records/economy/CurrencySaveRecords.h"
#include "save/records/economy/ItemShopRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/PurchaseSaveRecords.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "save/upgrades/LiveOpUpgrades.h"

namespace mirrowen {

// Sessions were not noted yet: whoever has such a save has seen all there was.
static void PlayerModelUpgrade_0_2(PlayerModelDto& player) {
  // Either record can be missing, and the outer one has to exist before the inner one can be
  // looked at. The two flags are then set whatever they held before.
  if (!player.m_behaviour) player.m_behaviour = make<PlayerBehaviourModelDto>();
  if (!player.m_behaviour->m_properties) player.m_behaviour->m_properties = make<BehaviourPropertiesDto>();
  player.m_behaviour->m_properties->m_playerSeenMeta = true;
  player.m_behaviour->m_properties->m_playerSeenCore = true;
}

// Tutorials were numbers, later texts.
static void PlayerModelUpgrade_0_10_0(PlayerModelDto& player) {
  // The place in this table is the old number: 3 becomes Game-TaskReady and 12 becomes
  // Game-AdsIntroduction, so the rows must keep their order. Number 0 stands for no tutorial, and
  // 21 and 22 lead to the same one.
  static constexpr const char* scripted[] = {"",
                                             "Game-OutOfEnergy",
                                             "Game-FirstGenerator",
                                             "Game-TaskReady",
                                             "Game-BubbleItems",
                                             "Game-Chests",
                                             "Game-Storage",
                                             "Game-RefreshCustomer",
                                             "Game-Intro",
                                             "Game-DrinkTray",
                                             "Game-SecondCustomer",
                                             "Game-StoreIntroduction",
                                             "Game-AdsIntroduction",
                                             "LiveOp-CashDash-Intro",
                                             "LiveOp-ChristmasDash-Intro",
                                             "LiveOp-DateDash-Intro",
                                             "LiveOp-DateDash-RoseItem",
                                             "LiveOp-Toyshop-Intro",
                                             "LiveOp-Toyshop-StumpRemoval",
                                             "LiveOp-Toyshop-Paint",
                                             "LiveOp-Toyshop-BackToBoard",
                                             "LiveOp-Toyshop-Reminder",
                                             "LiveOp-Toyshop-Reminder"};
  // Old names on the left, present ids on the right. A name has to match in full.
  static constexpr std::pair<const char*, const char*> custom[] = {
      {"Events-End Of Content-Coin Donation", "EndOfContent-CoinDonation"},
      {"Events-End Of Content-Leaderboard", "EndOfContent-Leaderboard"},
      {"Events-End Of Content-Social Profile", "EndOfContent-SocialProfile"}};
  if (!player.m_tutorial) return;
  std::vector<CmsId>& seen = player.m_tutorial->m_seenTutorialIdentifiers;
  // Both old lists end up in the one list of ids, which may have entries already. The check keeps
  // an id from being added twice, as when a save holds both 21 and 22.
  const auto add = [&](const char* id) {
    const CmsId tutorial(id, {});
    if (!contains(seen, tutorial)) seen.push_back(tutorial);
  };
  for (const int32_t old : player.m_tutorial->m_deprecated_seenScriptedTutorials) {
    // With 23 rows, the numbers 1 to 22 are taken over. Zero, negative numbers and those from 23
    // on are skipped, so the table is not read past its end.
    if (old > 0 && size_t(old) < std::size(scripted)) add(scripted[old]);
  }
  // A name that is not in the table adds nothing.
  for (const std::string& old : player.m_tutorial->m_deprecated_seenCustomTutorials) {
    for (const auto& [name, id] : custom) {
      if (old == name) add(id);
    }
  }
}

// Offers of a past season that nobody took.
static void PlayerModelUpgrade_0_15_8(PlayerModelDto& player) {
  if (!player.m_purchases || !player.m_purchases->m_catalogTriggeredOffers) return;
  // An offer goes only if its id contains "Halloween" and it has no purchase time; one that was
  // bought even once stays. A null entry fails the first test and stays too.
  std::erase_if(player.m_purchases->m_catalogTriggeredOffers->m_completedProducts, [](const auto& product) {
    return product && product->m_productId.find("Halloween") != std::string::npos &&
           product->m_purchaseTimes.empty();
  });
}

// Each currency had a field of its own.
static void PlayerModelUpgrade_0_22_0(PlayerModelDto& player) {
  if (!player.m_currency) return;
  CurrencyModelDto& currency = *player.m_currency;
  // Pairs each old field with the id under which its value goes on in m_currencyValues. A balance
  // of zero gets an entry as well.
  const std::pair<CurrencyId, float> balances[] = {
      {CurrencyId::Gems, currency.m_gems},
      {CurrencyId::Coins, currency.m_coins},
      {CurrencyId::Experience, currency.m_experience},
      {CurrencyId::Stars, currency.m_stars},
      {CurrencyId::SeasonPassPoint, currency.m_seasonPassPoints},
      {CurrencyId::TipJarPoints, currency.m_tipJarPoints},
      {CurrencyId::LiveOpEventPoints, currency.m_liveOpEventPoints},
      {CurrencyId::LiveOpToyshopPoints, currency.m_liveOpToyshopPoints},
      {CurrencyId::LiveOpArcadePoints, currency.m_liveOpArcadePoints},
      {CurrencyId::Energy, currency.m_energy},
      {CurrencyId::ArcadeEnergy, currency.m_arcadeEnergy}};
  for (const auto& [id, value] : balances) {
    const auto known = std::ranges::find_if(currency.m_currencyValues, [id = id](const auto& entry) {
      return entry && entry->m_currencyId == id;
    });
    // This must be settled before the push_back, which can invalidate the iterator. After that,
    // known is followed only when nothing was added.
    const bool isNew = known == currency.m_currencyValues.end();
    if (isNew) currency.m_currencyValues.push_back(make<CurrencyValueDto>());
    CurrencyValueDto& entry = isNew ? *currency.m_currencyValues.back() : **known;
    // The old field wins over an entry that is there already, and the two are not summed: with 5
    // coins in the list and 120 in m_coins, the entry ends at 120.
    entry.m_currencyId = id;
    entry.m_name = enumName<CurrencyId>(int32_t(id));
    entry.m_value = value;
  }
  // The field alone told which kind of energy the costs were for. In the common list the id has to
  // say it, so it is set before the record is added. Without a record, nothing is added.
  const auto addRefills = [&](const Ref<EnergyRefillCostDto>& refills, CurrencyId id) {
    if (!refills) return;
    refills->m_currencyId = id;
    currency.m_energyRefillCosts.push_back(refills);
  };
  addRefills(currency.m_energyRefillCostDto, CurrencyId::Energy);
  addRefills(currency.m_arcadeEnergyRefillCostDto, CurrencyId::ArcadeEnergy);
}

// There was one record for all boards.
static void PlayerModelUpgrade_0_37_0(PlayerModelDto& player) {
  if (!player.m_ads) return;
  AdsModelDto& ads = *player.m_ads;
  // The main board takes over what was noted for all boards. The old fields are only read here and
  // keep what they held.
  ads.m_mainEnergyAdDto = ads.m_energyAdDto;
  ads.m_mainBubbleAdDto = ads.m_bubbleAdDto;
  ads.m_mainGeneratorAdDto = ads.m_generatorAdDto;
  ads.m_mainBoardItemShopRefreshAdDto = ads.m_boardItemShopRefreshAdDto;
}

// What reaching a milestone of an event has earned.
struct MilestoneItem {
  // The item is due once m_milestoneReached is equal to this or higher, so a row with 0 is already
  // met by a result that stands at 0.
  int32_t milestone;
  const char* item;
};

// Adds to the shop's purchases the items whose milestone the result has reached, except those in
// `purchased`. With the valentine table below and a result at 9, the rows 0, 4, 7 and 9 are due
// and those from 11 on are not. The table is taken by reference to an array, so its length is
// deduced and cannot be passed wrongly.
template <size_t count>
static void grantMissedItems(PlayerModelDto& player,
                             const AbstractLiveOpResultDto& result,
                             const std::set<std::string>& purchased,
                             const MilestoneItem (&items)[count]) {
  // A result of another kind gives null here, as it has no milestone to compare. Without a shop
  // record there is no list to add to. Nothing is granted in either case.
  const auto* goals = dynamic_cast<const LiveOpResultGoalDto*>(&result);
  if (!goals || !player.m_itemShop) return;
  for (const MilestoneItem& item : items) {
    // A row that is not due is skipped and does not end the loop, so this does not rely on the
    // rows being sorted.
    if (item.milestone > goals->m_milestoneReached || purchased.contains(item.item)) continue;
    player.m_itemShop->m_purchasedItems.push_back(make<ItemShopPurchaseRecordDto>());
    player.m_itemShop->m_purchasedItems.back()->m_itemId = item.item;
  }
}

// The static empty list lets this return a reference even when the save has no live op data, so
// callers can loop over the results without a check and without a copy. The entries themselves may
// still be null.
static const std::vector<Ref<AbstractLiveOpResultDto>>& resultsOf(const PlayerModelDto& player) {
  static const std::vector<Ref<AbstractLiveOpResultDto>> none;
  return player.m_liveOps ? player.m_liveOps->m_eventResults : none;
}

// The things for the town that two events sold are named after their places now.
static void PlayerModelUpgrade_0_41_0(PlayerModelDto& player) {
  static constexpr std::pair<std::string_view, const char*> renamed[] = {
      {"Valentines2024-PrettyPhotoZone", "Valentines2024-LeftRoomBack"},
      {"Valentines2024-DreamyDiningChairs", "Valentines2024-LeftRoomCenter"},
      {"Valentines2024-RomanticEntrancewayWalls", "Valentines2024-LeftRoomWallsAndFloor"},
      {"Valentines2024-ValentineTree", "Valentines2024-OutsideBack"},
      {"Valentines2024-SweetSwing", "Valentines2024-OutsideLeft"},
      {"Valentines2024-CuteCupidFountain", "Valentines2024-OutsideRight"},
      {"Valentines2024-LoveLetterLounge", "Valentines2024-RightRoomCenter"},
      {"Valentines2024-FancifulFireplace", "Valentines2024-RightRoomFireplace"},
      {"Valentines2024-WonderfulWallsFloors", "Valentines2024-RightRoomWallsAndFloor"},
      {"Winter2023-NorthPoleWorkshop", "Winter2023-LeftRoomBack"},
      {"Winter2023-YuletideTable", "Winter2023-LeftRoomCenter"},
      {"Winter2023-HolidayDecorations", "Winter2023-LeftRoomWallsAndFloor"},
      {"Winter2023-TwinklingTree", "Winter2023-OutsideBack"},
      {"Winter2023-JollyReindeer", "Winter2023-OutsideLeft"},
      {"Winter2023-SantasSleigh", "Winter2023-OutsideRight"},
      {"Winter2023-SeatingArea", "Winter2023-RightRoomCenter"},
      {"Winter2023-FestiveFireplace", "Winter2023-RightRoomFireplace"},
      {"Winter2023-WinterWalls", "Winter2023-RightRoomWallsAndFloor"}};
  // These are the new names. They can be compared with what the player has only after the old ids
  // went through newId.
  static constexpr MilestoneItem valentine[] = {{0, "Valentines2024-LeftRoomWallsAndFloor"},
                                                {4, "Valentines2024-LeftRoomCenter"},
                                                {7, "Valentines2024-LeftRoomBack"},
                                                {9, "Valentines2024-RightRoomWallsAndFloor"},
                                                {11, "Valentines2024-RightRoomFireplace"},
                                                {13, "Valentines2024-RightRoomCenter"},
                                                {15, "Valentines2024-OutsideBack"},
                                                {16, "Valentines2024-OutsideLeft"},
                                                {17, "Valentines2024-OutsideRight"}};
  static constexpr MilestoneItem winter[] = {{0, "Winter2023-RightRoomWallsAndFloor"},
                                             {4, "Winter2023-RightRoomFireplace"},
                                             {7, "Winter2023-RightRoomCenter"},
                                             {9, "Winter2023-LeftRoomBack"},
                                             {11, "Winter2023-LeftRoomBack"},
                                             {13, "Winter2023-LeftRoomCenter"},
                                             {15, "Winter2023-OutsideBack"},
                                             {16, "Winter2023-OutsideRight"},
                                             {17, "Winter2023-OutsideLeft"}};
  // An id that is not in the left column comes back unchanged. No new name appears there, so an id
  // that is already in the new form passes through as it is.
  const auto newId = [](const std::string& id) {
    const auto entry =
        std::ranges::find(renamed, std::string_view(id), [](const auto& r) { return r.first; });
    return entry == std::end(renamed) ? id : std::string(entry->second);
  };
  // All that the player has, under the new names. It has to be complete before the grants below,
  // or an item held under its old name would look missing and be granted again.
  std::set<std::string> purchased;
  if (player.m_itemShop) {
    for (const auto& record : player.m_itemShop->m_purchasedItems) {
      if (!record) continue;
      record->m_itemId = newId(record->m_itemId);
      purchased.insert(record->m_itemId);
    }
  }
  // An item that still waits among the pending rewards counts as owned, so it is not granted on
  // top of that.
  if (player.m_pendingMetaRewards) {
    for (const auto& reward : player.m_pendingMetaRewards->m_items) {
      if (reward && !reward->m_shopItem.m_Id.empty()) purchased.insert(newId(reward->m_shopItem.m_Id));
    }
  }
  // Grants go to the shop's purchases and not to this list, so the loop is not disturbed. Example:
  // a valentine result at milestone 4 and a purchase of Valentines2024-DreamyDiningChairs. The
  // purchase is now Valentines2024-LeftRoomCenter, so of the two rows that are due only
  // Valentines2024-LeftRoomWallsAndFloor is added.
  for (const auto& result : resultsOf(player)) {
    if (!result) continue;
    const std::string& event = result->m_eventDefinitionId.m_Id;
    // For the valentine event, ids that go on after this prefix count too, while the winter event
    // needs its exact id.
    if (event.starts_with("Valentine-Valentine2024")) grantMissedItems(player, *result, purchased, valentine);
    if (event == "Winter-Winter2023") grantMissedItems(player, *result, purchased, winter);
  }
}

static void PlayerModelUpgrade_0_42_0(PlayerModelDto& player) {
  static constexpr MilestoneItem winter[] = {{9, "Winter2023-LeftRoomWallsAndFloor"}};
  // Read afresh from the save, so it includes what the 0.41.0 step has just granted.
  std::set<std::string> purchased;
  if (player.m_itemShop) {
    for (const auto& record : player.m_itemShop->m_purchasedItems) {
      if (record) purchased.insert(record->m_itemId);
    }
  }
  for (const auto& result : resultsOf(player)) {
    if (result && result->m_eventDefinitionId.m_Id == "Winter-Winter2023") {
      grantMissedItems(player, *result, purchased, winter);
    }
  }
}

// The rows go up by version number, which is not the order of the texts: 0.8.4 comes before
// 0.10.0. A new step belongs at the end, as it may rely on what those before it wrote.
void registerPlayerUpgrades() {
  static constexpr SaveUpgrade<PlayerModelDto> upgrades[] = {{"0.2", PlayerModelUpgrade_0_2},
                                                             {"0.8.4", PlayerModelUpgrade_0_8_4},
                                                             {"0.10.0", PlayerModelUpgrade_0_10_0},
                                                             {"0.15.8", PlayerModelUpgrade_0_15_8},
                                                             {"0.22.0", PlayerModelUpgrade_0_22_0},
                                                             {"0.25.0", PlayerModelUpgrade_0_25_0},
                                                             {"0.27.0", PlayerModelUpgrade_0_27_0},
                                                             {"0.29.0", PlayerModelUpgrade_0_29_0},
                                                             {"0.31.0", PlayerModelUpgrade_0_31_0},
                                                             {"0.31.3", PlayerModelUpgrade_0_31_3},
                                                             {"0.34.0", PlayerModelUpgrade_0_34_0},
                                                             {"0.37.0", PlayerModelUpgrade_0_37_0},
                                                             {"0.41.0", PlayerModelUpgrade_0_41_0},
                                                             {"0.42.0", PlayerModelUpgrade_0_42_0},
                                                             {"0.45.4", PlayerModelUpgrade_0_45_4}};
  registerUpgrades(upgrades);
}

}  // namespace mirrowen
