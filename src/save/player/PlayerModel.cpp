/*
 * Puts the player's save together from sub models and answers what others ask about the player
 * without knowing those parts. The constructor hands the sub models to the base class; the one
 * number that this model keeps itself, the attempts at the current level, goes through SaveSelf
 * and LoadSelf. The const methods pass a question on to the part that holds the answer.
 */
#include "save/player/PlayerModel.h"

#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {

PlayerModel::PlayerModel() {
  // Same order as the members in the header, which is the order of saving and loading. A new part
  // needs a member there and a call here.
  AddSubModel(abTest);
  AddSubModel(progression);
  AddSubModel(currency);
  AddSubModel(timers);
  AddSubModel(mapUpgrades);
  AddSubModel(behaviour);
  AddSubModel(liveOps);
  AddSubModel(monetisation);
  AddSubModel(itemShop);
  AddSubModel(adsModel);
  AddSubModel(tipJar);
  AddSubModel(pendingMetaRewardsModel);
  AddSubModel(tutorial);
  AddSubModel(segmentation);
  AddSubModel(cloudSaveMetadata);
  AddSubModel(surveys);
  AddSubModel(schedule);
  AddSubModel(tokenShop);
  AddSubModel(timedCustomerSchedulesModel);
  AddSubModel(collectionModel);
  AddSubModel(dailyQuest);
}

void PlayerModel::setAttemptsAtCurrentLevel(int32_t attempts) {
  m_attemptsAtCurrentLevel = attempts;
  changed();
}

void PlayerModel::SaveSelf(PlayerModelDto& dto) { dto.m_attemptsAtCurrentLevel = m_attemptsAtCurrentLevel; }

void PlayerModel::LoadSelf(const PlayerModelDto& dto) {
  m_attemptsAtCurrentLevel = dto.m_attemptsAtCurrentLevel;
  RegisterChange();
}

// An empty string means that no install session is recorded; InstallTime gives a default DateTime
// in the same case.
std::string PlayerModel::InstallVersion() const {
  return behaviour.installSession() ? behaviour.installSession()->m_version : std::string();
}

DateTime PlayerModel::InstallTime() const {
  return behaviour.installSession() ? behaviour.installSession()->m_startTime : DateTime();
}

std::string PlayerModel::ApplyStringReplacements(std::string text) const {
  return progression.ApplyStringReplacements(std::move(text));
}

const TestStateDto* PlayerModel::GetTestState(const std::string& testId) const {
  return abTest.GetTestState(testId);
}

const TestStateDto* PlayerModel::GetPastTestState(const std::string& testId) const {
  return abTest.GetPastTestState(testId);
}

int32_t PlayerModel::DailyQuestStreakStartDay() const { return dailyQuest.saved().m_streakStartDay; }

int32_t PlayerModel::DailyQuestsCompletedToday() const { return dailyQuest.saved().m_questsCompletedToday; }

}  // namespace mirrowen
