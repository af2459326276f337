#pragma once

#include <cstdint>

namespace mirrowen {

class GameplayModel;
class PlayerModel;
struct ServiceError;

// The rules by which one of two copies of the player's progress is kept, on this device or in the cloud.

// Levels, coins, gems and experience count.
bool PlayerModelsAreEqual(PlayerModel& local, PlayerModel& cloud);
// Whether a player has cards, passes or anything else that lasts, and another one lacks.
bool HasWhatIsMissing(PlayerModel& player, PlayerModel& other);
// The same things lie on the boards, wait beside them and are stored there.
bool BoardsAreEqual(GameplayModel& local, GameplayModel& cloud);
// How many levels the cloud is ahead; the largest number for a copy that every device has to take.
int32_t ComparePlayerModels(PlayerModel& local, PlayerModel& cloud);

enum class CloudSaveChoice { Equal, CloudBetter, LocalBetter, AskPlayer };
// Whoever is two levels ahead is better, unless `shouldAutoAccept` is off.
CloudSaveChoice ChooseCloudSave(PlayerModel& local, PlayerModel& cloud, bool shouldAutoAccept = true);

// Whether the cloud can't be had at all, and not just now.
bool IsFatalErrorLoadingCloudSave(const ServiceError& error);

}  // namespace mirrowen
