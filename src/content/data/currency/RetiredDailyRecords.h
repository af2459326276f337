/*
 * Declares the data of three daily features: an ads schedule, the display of quests and feeding
 * the dog. The records hold values and references and have no logic of their own. Forward
 * declarations are enough for the types they refer to, as these appear only inside Ref and
 * VeskItemReference.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Time.h"

// Records about daily features that nothing holds or reads any more. Their format stays a promise.

namespace mirrowen {

class CharacterDefinition;
class CutsceneDefinition;
class DailyScheduleDefinition;
class MapObjectDefinition;
class RewardItem;

class AdsScheduleConfig : public VeskItem {
 public:
  VeskItemReference<DailyScheduleDefinition> m_adsEnergySchedule;
  int32_t m_energyRewardAmount = 0;
  MIRROWEN_RECORD(AdsScheduleConfig, VeskItem)
};

class DailyQuestDisplaySetting : public VeskTableItem {
 public:
  LocString m_questDescriptionString;
  // Singular and plural are two texts of their own; nothing in the record picks between them.
  LocString m_singular1;
  LocString m_plural1;
  Ref<VeskAssetReferenceWrapper> m_icon;
  MIRROWEN_RECORD(DailyQuestDisplaySetting, VeskTableItem)
};

// Has one named reference for each kind of quest, so a further kind would need a new member and a
// new field number, not just a new row.
class DailyQuestDisplaySettingsMap : public VeskItem {
 public:
  VeskItemReference<DailyQuestDisplaySetting> m_beatLevelsFirstTrySetting;
  VeskItemReference<DailyQuestDisplaySetting> m_beatLevelsSetting;
  VeskItemReference<DailyQuestDisplaySetting> m_useCurrencySetting;
  VeskItemReference<DailyQuestDisplaySetting> m_activateRollingPinsSetting;
  VeskItemReference<DailyQuestDisplaySetting> m_collectItemSetting;
  VeskItemReference<DailyQuestDisplaySetting> m_makeItemSetting;
  VeskItemReference<DailyQuestDisplaySetting> m_changeDecorationsSetting;
  VeskItemReference<DailyQuestDisplaySetting> m_placeDecorationsSetting;
  VeskItemReference<DailyQuestDisplaySetting> m_tipJarSetting;
  MIRROWEN_RECORD(DailyQuestDisplaySettingsMap, VeskItem)
};

class FeedTheDogConfig : public VeskItem {
 public:
  VeskItemReference<DailyScheduleDefinition> m_feedTheDogSchedule;
  Ref<VeskAssetReferenceWrapper> m_feedTheDogPopup;
  TimeSpan m_timeSpentSearching;
  Ref<VeskAssetReferenceWrapper> m_feedTheDogRewardPopup;
  VeskItemReference<MapObjectDefinition> m_feedTheDogMarker;
  // Can hold several rewards of different types, and starts out empty.
  std::vector<Ref<RewardItem>> m_feedTheDogDropBag;
  std::string m_dogWaitingForStartPoseName;
  std::string m_dogWaitingForCollectPoseName;
  VeskItemReference<CharacterDefinition> m_dogCharacter;
  float m_focusZoomFactor = 0;
  // Four cutscenes cover two moments, feeding and collecting, each with a tutorial variant beside
  // the plain one.
  VeskItemReference<CutsceneDefinition> m_feedDogCutscene;
  VeskItemReference<CutsceneDefinition> m_feedDogCutsceneTutorial;
  VeskItemReference<CutsceneDefinition> m_collectRewardCutscene;
  VeskItemReference<CutsceneDefinition> m_collectRewardCutsceneTutorial;
  MIRROWEN_RECORD(FeedTheDogConfig, VeskItem)
};

}  // namespace mirrowen
