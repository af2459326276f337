#pragma once

#include "services/PlayerTraits.h"

namespace mirrowen {

// The traits that the game keeps itself, as save and backend know them. Days are counted from the day on
// which the game was installed.
namespace PlayerTraitKeys {
inline constexpr const char* SessionNumber = "sn";
inline constexpr const char* CoreSessionCount = "cst";  // visits to a board
inline constexpr const char* DayOfLastSession = "dols";
inline constexpr const char* DaysSinceInstall = "dsi";
inline constexpr const char* ActivePlayDaysSinceInstall = "apd";

inline constexpr const char* Level = "lvl";
inline constexpr const char* GameDay = "gd";
inline constexpr const char* TaskNumber = "tn";
inline constexpr const char* OpenTasks = "opt";
inline constexpr const char* TotalTasksCompleted = "ttc";
inline constexpr const char* TotalCustomersServed = "tcs";
inline constexpr const char* TotalCutscenesWatched = "tcc";
inline constexpr const char* TotalTimeInCutscenes = "tic";  // in seconds
inline constexpr const char* ChangeDecorationCount = "cdc";
inline constexpr const char* ProgressionSpeed = "f_pgs";  // coins earned on each day of play

inline constexpr const char* Gems = "gm";
inline constexpr const char* Coins = "cn";
inline constexpr const char* TotalCoinsEarned = "tce";
inline constexpr const char* TotalEnergyUsed = "teu";
inline constexpr const char* TotalArcadeEnergyUsed = "taeu";
inline constexpr const char* TotalToyshopEnergyUsed = "tteu";
inline constexpr const char* EnergyPurchased = "lpc";
inline constexpr const char* StarExchangesBought = "sxb";
inline constexpr const char* VanityItemPurchaseCount = "vic";

// How often gems were spent on these.
inline constexpr const char* GemsSpentOnBubbles = "gsb";
inline constexpr const char* GemsSpentOnGeneratorSkips = "gsg";
inline constexpr const char* GemsSpentOnStoreItems = "gsi";
inline constexpr const char* GemsSpentOnStorage = "gss";
inline constexpr const char* GemsSpentOnEnergy = "gse";
inline constexpr const char* TotalSkips = "skp";

inline constexpr const char* DayOfLastSpendingCoins = "dosc";
inline constexpr const char* DayOfLastSpendingGems = "dosg";
inline constexpr const char* DayOfLastSpendingRealMoney = "dosm";
inline constexpr const char* DayOfFirstSpendingRealMoney = "dofs";
inline constexpr const char* DaysSinceSpendingCoins = "dssc";
inline constexpr const char* DaysSinceSpendingGems = "dssg";
inline constexpr const char* DaysSinceSpendingRealMoney = "dssm";
inline constexpr const char* DaysBetweenFirstAndLastPurchase = "ddp";

// Purchases for money, in US cents.
inline constexpr const char* RealMoneySpendCount = "spc";
inline constexpr const char* RealMoneySpendAmountUSD = "usd";
inline constexpr const char* HighestIAPAmount = "hpa";
inline constexpr const char* VisitsToBankSinceLastPurchaseCount = "vbs";
inline constexpr const char* AdsWatched = "ads";
// The same of the last seven days.
inline constexpr const char* IapTransactionsInLastXDays = "plx";
inline constexpr const char* IapSpendInLastXDays = "slx";
inline constexpr const char* HighestIapPurchaseInLastXDays = "hpx";
inline constexpr const char* ModeIapPurchaseInLastXDays = "mpx";
inline constexpr const char* AdsWatchedLastXDays = "awx";
}  // namespace PlayerTraitKeys

}  // namespace mirrowen
