/*
 * Weighs two copies of the player's progress against each other and sorts the errors of loading
 * one from the cloud. ChooseCloudSave gives the verdict from PlayerModelsAreEqual and
 * ComparePlayerModels, which look at level data and main currencies. BoardsAreEqual and
 * HasWhatIsMissing cover what those two leave out, by flattening each copy into a sorted list or a
 * map of amounts. Nothing is remembered between calls.
 */
#include "meta/accounts/CloudSaveComparison.h"

#include <algorithm>
#include <limits>
#include <map>

#include "economy/CurrencyName.h"
#include "engine/Math.h"
#include "foundation/Log.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

static int32_t levelIndex(const PlayerModel& player) {
  return player.progression.GetPlayerLevelData().experienceCurrent;
}

bool PlayerModelsAreEqual(PlayerModel& local, PlayerModel& cloud) {
  // A forced cloud copy is never equal, even with the same numbers; otherwise ChooseCloudSave
  // would stop at Equal and not see that it has to be taken.
  if (cloud.cloudSaveMetadata.forceRemoteLoad() || levelIndex(local) != levelIndex(cloud)) return false;
  for (const CurrencyId currency : {CurrencyId::Gems, CurrencyId::Coins, CurrencyId::Experience}) {
    if (!approximately(local.currency.GetValue(currency), cloud.currency.GetValue(currency))) return false;
  }
  return true;
}

// Lists the identifiers of the items from all boards, their inventories and their queues.
// Duplicates stay in, so two of a kind differ from one, but places don't count: an item moved from
// a board to its inventory leaves the list the same.
static std::vector<std::string> itemsOf(GameplayModel& gameplay) {
  std::vector<std::string> items;
  const auto add = [&](const std::vector<Ref<GameEntityDto>>& entities) {
    for (const Ref<GameEntityDto>& item : entities) {
      if (item && item->m_identifier) items.push_back(item->m_identifier->ToString());
    }
  };
  const Ref<VeskItem> saved = gameplay.SaveToDto();
  // The cast is unchecked and relies on SaveToDto giving a GameplayModelDto. `saved` has to
  // outlive `game`, which only refers to it.
  const auto& game = static_cast<const GameplayModelDto&>(*saved);
  std::vector<Ref<GameplayBoardDto>> boards = game.m_additionalBoards;
  boards.push_back(game.m_defaultBoard);
  for (const Ref<GameplayBoardDto>& board : boards) {
    if (board && board->m_board) add(board->m_board->m_entities);
    if (board && board->m_inventory) add(board->m_inventory->m_storedEntities);
    if (!board || !board->m_itemQueue) continue;
    for (const Ref<GameplayItemQueueDto>& waiting : board->m_itemQueue->m_queuedItems) {
      if (const auto* queued = dynamic_cast<const GameplayGameEntityItemQueueDto*>(waiting.get()))
        add(queued->m_entities);
    }
  }
  // Sorted so that the order in which items were stored makes no difference: b, a equals a, b.
  std::ranges::sort(items);
  return items;
}

bool BoardsAreEqual(GameplayModel& local, GameplayModel& cloud) { return itemsOf(local) == itemsOf(cloud); }

// By names, and how many there are. Nothing that a day brings or takes by itself.
static std::map<std::string, float> belongingsOf(PlayerModel& player) {
  std::map<std::string, float> all{{"places", float(player.mapUpgrades.GetUpgradeRecords().size())},
                                   {"decorations", float(player.itemShop.GetPurchasedItems().size())},
                                   {"on their way",
                                    float(player.pendingMetaRewardsModel.Items().size() +
                                          player.pendingMetaRewardsModel.waitingRewards().size())}};
  for (const CurrencyId currency :
       {CurrencyId::CollectionPoints, CurrencyId::TipJarPoints, CurrencyId::Stars})
    all[CurrencyName::InCode(currency)] = player.currency.GetValue(currency);
  for (const CmsId& lesson : player.tutorial.saved().m_seenTutorialIdentifiers)
    all["lesson " + lesson.m_Id] = 1;
  // A card collected 3 times and prestiged counts 4, so either kind of progress makes a
  // difference. The prefixes keep cards, lessons and packs apart in the one map.
  for (const Ref<CollectionCardDto>& card : player.collectionModel.saved().m_collectionCards)
    all["card " + card->m_cardDefinition.m_Id] = float(card->m_numCollected + card->m_isPrestiged);
  // One that waits has given no cards yet. Opened ones count, too: on the other phone they may still wait.
  for (const Ref<AbstractCollectionHistoryDto>& pack : player.collectionModel.saved().m_collectionHistory) {
    if (pack) all["pack " + pack->m_guid] = 1;
  }
  for (const Ref<LiveOpEventDto>& event : player.liveOps.GetLiveOpEvents()) {
    for (const Ref<AbstractLiveOpFeatureDto>& feature : event->m_featureProcessors) {
      if (const auto* season = dynamic_cast<const SeasonPassLiveOpFeatureDto*>(feature.get()))
        all["passes"] += float(season->m_hasPurchasedPremiumPass + season->m_hasPurchasedUpgradedPass +
                               season->m_hasPurchasedExtraStorage);
    }
  }
  return all;
}

// Looks one way only: true as soon as one amount of `player` exceeds that of `other`. With 3 of a
// card against 2 it is true, and with the arguments swapped and all else equal it is false. A name
// that `other` lacks is added by operator[] with 0, hence the map that isn't const.
bool HasWhatIsMissing(PlayerModel& player, PlayerModel& other) {
  std::map<std::string, float> there = belongingsOf(other);
  return std::ranges::any_of(belongingsOf(player),
                             [&](const auto& own) { return own.second > there[own.first]; });
}

int32_t ComparePlayerModels(PlayerModel& local, PlayerModel& cloud) {
  if (cloud.cloudSaveMetadata.forceRemoteLoad()) return std::numeric_limits<int32_t>::max();
  return levelIndex(cloud) - levelIndex(local);
}

CloudSaveChoice ChooseCloudSave(PlayerModel& local, PlayerModel& cloud, bool shouldAutoAccept) {
  constexpr int32_t c_levelDifferenceToAutoAccept = 2;
  if (PlayerModelsAreEqual(local, cloud)) return CloudSaveChoice::Equal;
  const int32_t ahead = ComparePlayerModels(local, cloud);
  // With 10 here and 12 in the cloud, `ahead` is 2 and the cloud wins; with 10 and 11 the player
  // is asked, as with equal levels but different coins. A forced copy has the largest number and
  // passes this test, but with shouldAutoAccept off it is left to the player as well.
  if (shouldAutoAccept && ahead >= c_levelDifferenceToAutoAccept) return CloudSaveChoice::CloudBetter;
  if (shouldAutoAccept && ahead <= -c_levelDifferenceToAutoAccept) return CloudSaveChoice::LocalBetter;
  return CloudSaveChoice::AskPlayer;
}

// CloudSaveAtStart keeps asking for the copies as long as this is false, and gives up on the cloud
// copy when it is true. An error that isn't listed counts as fatal unless it is throttling, so the
// game doesn't wait on it without end.
bool IsFatalErrorLoadingCloudSave(const ServiceError& error) {
  switch (error.frameworkError) {
    case FrameworkError::NotConnected:
    case FrameworkError::Connection_ServiceUnavailable:
    case FrameworkError::DownloadFailure:
      return false;
    default:
      return !ProviderBackend::IsThrottlingErrorCode(error);
  }
}

}  // namespace mirrowen
