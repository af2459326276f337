#pragma once

#include "save/CloudSaveMetadataModel.h"
#include "save/IPlayerModel.h"
#include "save/KeptSubModel.h"
#include "save/player/ABTestModel.h"
#include "save/player/AdsModel.h"
#include "save/player/CurrencyModel.h"
#include "save/player/ItemShopModel.h"
#include "save/player/LiveOpsModel.h"
#include "save/player/MapUpgradeModel.h"
#include "save/player/MonetisationModel.h"
#include "save/player/PendingMetaRewardModel.h"
#include "save/player/PlayerBehaviourModel.h"
#include "save/player/ProgressionModel.h"
#include "save/player/SegmentationModel.h"
#include "save/player/SurveyModel.h"
#include "save/player/TimedCustomerSchedulesModel.h"
#include "save/player/TimersModel.h"
#include "save/player/TipJarModel.h"
#include "save/player/TokenShopModel.h"
#include "save/player/TutorialModel.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// All that the player owns and has done outside the boards, in the save file "Player". Each part has a model
// of its own, which the room that it belongs to reads and changes.
class PlayerModel final : public AbstractPersistentModel<PlayerModelDto>,
                          public ICloudPersistentModel,
                          public IPlayerModel {
 public:
  PlayerModel();
  std::string_view name() const override { return "Player"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }
  int64_t RequiredSaveByteSize() const override { return 10000; }
  bool UseBackupFiles() const override { return true; }
  CloudSaveMetadata& cloudMetadata() override { return cloudSaveMetadata; }

  // In the order in which they are saved and loaded. The cards and the daily quests have no model of their
  // own: their managers work on the records themselves.
  ABTestModel abTest;
  ProgressionModel progression;
  CurrencyModel currency;
  TimersModel timers;
  MapUpgradeModel mapUpgrades;
  PlayerBehaviourModel behaviour;
  LiveOpsModel liveOps;
  MonetisationModel monetisation;
  ItemShopModel itemShop;
  AdsModel adsModel;
  TipJarModel tipJar;
  PendingMetaRewardModel pendingMetaRewardsModel;
  TutorialModel tutorial;
  SegmentationModel segmentation;
  CloudSaveMetadataModel<PlayerModelDto> cloudSaveMetadata;
  SurveyModel surveys;
  ScheduleModel schedule;
  TokenShopModel tokenShop;
  TimedCustomerSchedulesModel timedCustomerSchedulesModel;
  KeptSubModel<&PlayerModelDto::m_collection> collectionModel;
  KeptSubModel<&PlayerModelDto::m_dailyQuest> dailyQuest;

  int32_t attemptsAtCurrentLevel() const { return m_attemptsAtCurrentLevel; }
  void setAttemptsAtCurrentLevel(int32_t attempts);

  // What others ask without knowing the parts.
  int32_t CurrentPlayerLevel() const override { return progression.CurrentPlayerLevel(); }
  std::string CurrentStoryAddress() const override { return progression.GetStoryData().storyCurrent; }
  bool IsNewPlayer() const override { return behaviour.IsNewPlayer(); }
  std::string InstallVersion() const override;
  DateTime InstallTime() const override;
  bool HasSeenEndOfContent() const override { return behaviour.properties().m_playerSeenEndOfContent; }
  std::string ApplyStringReplacements(std::string text) const override;
  const TestStateDto* GetTestState(const std::string& testId) const override;
  const TestStateDto* GetPastTestState(const std::string& testId) const override;
  int32_t DailyQuestStreakStartDay() const override;
  int32_t DailyQuestsCompletedToday() const override;

 protected:
  void SaveSelf(PlayerModelDto& dto) override;
  void LoadSelf(const PlayerModelDto& dto) override;

 private:
  int32_t m_attemptsAtCurrentLevel = 0;
};

}  // namespace mirrowen
