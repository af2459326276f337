#pragma once

#include "content/framework/IWrapperVersionResolver.h"
#include "content/framework/VeskItem.h"
#include "save/records/ICloudModelDtoWithMetadata.h"

namespace mirrowen {

class ABTestModelDto;
class AdsModelDto;
class CloudSaveMetadataDto;
class CollectionModelDto;
class CurrencyModelDto;
class DailyQuestModelDto;
class DropModelDto;
class FeedTheDogModelDto;
class ItemShopModelDto;
class LiveOpsModelDto;
class MapUpgradeModelDto;
class MonetisationModelDto;
class PendingMetaRewardsDto;
class PlayerBehaviourModelDto;
class PlayerFeaturesModelDto;
class ProgressionModelDto;
class PurchasesModelDto;
class ScheduleModelDto;
class SegmentationModelDto;
class SurveyModelDto;
class TimedCustomerSchedulesDto;
class TimersModelDto;
class TipJarModelDto;
class TokenShopModelDto;
class TutorialModelDto;

// The root of the "Player" save, which holds most of a player's progress: each part of the player model
// writes one field. Drops, features and purchases are only read, from saves of older versions.
class PlayerModelDto : public VeskItem, public ICloudModelDtoWithMetadata, public IWrapperVersionResolver {
 public:
  Ref<ProgressionModelDto> m_progression;
  Ref<CurrencyModelDto> m_currency;
  Ref<TimersModelDto> m_timers;
  Ref<MapUpgradeModelDto> m_mapUpgrades;
  int32_t m_attemptsAtCurrentLevel = 0;
  Ref<ABTestModelDto> m_abTest;
  Ref<DropModelDto> m_drops;
  bool m_hasGrantedNotificationsPermissionLocally = false;
  Ref<PlayerBehaviourModelDto> m_behaviour;
  Ref<PlayerFeaturesModelDto> m_playerFeatures;
  Ref<PurchasesModelDto> m_purchases;
  Ref<LiveOpsModelDto> m_liveOps;
  Ref<ItemShopModelDto> m_itemShop;
  Ref<DailyQuestModelDto> m_dailyQuest;
  Ref<FeedTheDogModelDto> m_feedTheDog;
  Ref<AdsModelDto> m_ads;
  Ref<TutorialModelDto> m_tutorial;
  Ref<CloudSaveMetadataDto> m_cloudSaveMetadataDto;
  Ref<SegmentationModelDto> m_segmentation;
  Ref<TipJarModelDto> m_tipJar;
  Ref<PendingMetaRewardsDto> m_pendingMetaRewards;
  Ref<SurveyModelDto> m_surveys;
  Ref<TimedCustomerSchedulesDto> m_timedCustomerSchedulesDto;
  Ref<TokenShopModelDto> m_tokenShop;
  Ref<ScheduleModelDto> m_schedule;
  Ref<MonetisationModelDto> m_monetisation;
  Ref<CollectionModelDto> m_collection;

  Ref<CloudSaveMetadataDto>& cloudSaveMetadata() override { return m_cloudSaveMetadataDto; }
  // The version of the last session that noted one.
  std::string ResolveVersionFromData() const override;
  MIRROWEN_RECORD(PlayerModelDto, VeskItem)
};

}  // namespace mirrowen
