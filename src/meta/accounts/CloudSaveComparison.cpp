#include "meta/accounts/CloudSaveComparison.h"

#include <limits>

#include "engine/Math.h"
#include "foundation/Log.h"
#include "save/player/PlayerModel.h"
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
