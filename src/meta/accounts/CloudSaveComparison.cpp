#include "meta/accounts/CloudSaveComparison.h"

#include <algorithm>
#include <limits>

#include "content/framework/VeskJson.h"
#include "engine/Math.h"
#include "foundation/Log.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

static int32_t levelIndex(const PlayerModel& player) {
  return player.progression.GetPlayerLevelData().experienceCurrent;
}

bool PlayerModelsAreEqual(PlayerModel& local, PlayerModel& cloud) {
  if (cloud.cloudSaveMetadata.forceRemoteLoad() || levelIndex(local) != levelIndex(cloud)) return false;
  for (const CurrencyId currency : {CurrencyId::Gems, CurrencyId::Coins, CurrencyId::Experience}) {
    if (!approximately(local.currency.GetValue(currency), cloud.currency.GetValue(currency))) return false;
  }
  return true;
}

static std::vector<std::string> itemsOf(GameplayModel& gameplay) {
  std::vector<std::string> items;
  const auto add = [&](const std::vector<Ref<GameEntityDto>>& entities) {
    for (const Ref<GameEntityDto>& item : entities) {
      const auto* identifier = item ? item->m_identifier.get() : nullptr;
      if (const auto* onPath = dynamic_cast<const GameEntityMergePathIdentifierDto*>(identifier)) {
        items.push_back(onPath->ToString());
      } else if (const auto* single = dynamic_cast<const GameEntityDefinitionIdentifierDto*>(identifier)) {
        items.push_back(single->m_gameEntityId);
      }
    }
  };
  const Ref<VeskItem> saved = gameplay.SaveToDto();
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
  std::ranges::sort(items);
  return items;
}

bool BoardsAreEqual(GameplayModel& local, GameplayModel& cloud) { return itemsOf(local) == itemsOf(cloud); }

static std::string achievementsOf(PlayerModel& player) {
  const Ref<VeskItem> saved = player.SaveToDto();
  const auto& game = static_cast<const PlayerModelDto&>(*saved);
  std::string all;
  const auto add = [&all](const auto&... parts) { ((all += parts ? VeskJson::Write(*parts) : ""), ...); };
  add(game.m_progression, game.m_mapUpgrades, game.m_itemShop, game.m_tutorial, game.m_collection);
  add(game.m_liveOps, game.m_dailyQuest, game.m_tipJar, game.m_pendingMetaRewards);
  return all;
}

bool AchievementsAreEqual(PlayerModel& local, PlayerModel& cloud) {
  return achievementsOf(local) == achievementsOf(cloud);
}

int32_t ComparePlayerModels(PlayerModel& local, PlayerModel& cloud) {
  if (cloud.cloudSaveMetadata.forceRemoteLoad()) return std::numeric_limits<int32_t>::max();
  return levelIndex(cloud) - levelIndex(local);
}

CloudSaveChoice ChooseCloudSave(PlayerModel& local, PlayerModel& cloud, bool shouldAutoAccept) {
  constexpr int32_t c_levelDifferenceToAutoAccept = 2;
  if (PlayerModelsAreEqual(local, cloud)) return CloudSaveChoice::Equal;
  const int32_t ahead = ComparePlayerModels(local, cloud);
  if (shouldAutoAccept && ahead >= c_levelDifferenceToAutoAccept) return CloudSaveChoice::CloudBetter;
  if (shouldAutoAccept && ahead <= -c_levelDifferenceToAutoAccept) return CloudSaveChoice::LocalBetter;
  return CloudSaveChoice::AskPlayer;
}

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
