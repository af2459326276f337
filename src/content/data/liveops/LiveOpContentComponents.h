#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLiveOpExtraAssets;
class AbstractNotificationDefinition;
class BoardDefinition;
class CoreBackgroundDefinition;
class DynamicMapCharacterConfig;
class FeaturePackageDefinition;
class FeatureTutorial;
class InjectedInterfaceDefinition;
class LiveOpCutscenes;
class LocalLeaderboardDefinition;
class RewardModifierDefinition;


enum class PersistentAssetType : int32_t {};  // DRAFT

class SecondBoardLiveOpComponent : public VeskTableItem {
 public:
  VeskItemReference<BoardDefinition> m_board;
  MIRROWEN_RECORD(SecondBoardLiveOpComponent, VeskTableItem)
};

class CoreBackgroundOverrideComponent : public VeskTableItem {
 public:
  VeskItemReference<CoreBackgroundDefinition> m_coreBackground;
  MIRROWEN_RECORD(CoreBackgroundOverrideComponent, VeskTableItem)
};

class DynamicCharacterLiveOpComponent : public VeskTableItem {
 public:
  std::vector<VeskItemReference<DynamicMapCharacterConfig>> m_characterConfigs;
  MIRROWEN_RECORD(DynamicCharacterLiveOpComponent, VeskTableItem)
};

class AssetPackageLiveOpComponent : public VeskTableItem {
 public:
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredPackages;
  PersistentAssetType m_hasPersistentAssets = {};
  MIRROWEN_RECORD(AssetPackageLiveOpComponent, VeskTableItem)
};

class LiveOpExtraAssetsDataComponent : public VeskTableItem {
 public:
  std::vector<Ref<AbstractLiveOpExtraAssets>> m_extraAssets;
  MIRROWEN_RECORD(LiveOpExtraAssetsDataComponent, VeskTableItem)
};

class LiveOpInjectionInterfaceComponent : public VeskTableItem {
 public:
  std::vector<Ref<InjectedInterfaceDefinition>> m_interfaceInjection;
  MIRROWEN_RECORD(LiveOpInjectionInterfaceComponent, VeskTableItem)
};

class RewardModifiersLiveOpComponent : public VeskTableItem {
 public:
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  MIRROWEN_RECORD(RewardModifiersLiveOpComponent, VeskTableItem)
};

class LeaderboardDataComponent : public VeskTableItem {
 public:
  VeskItemReference<LocalLeaderboardDefinition> m_leaderboardDefinition;
  MIRROWEN_RECORD(LeaderboardDataComponent, VeskTableItem)
};

class LiveOpCutscenesComponent : public VeskTableItem {
 public:
  Ref<LiveOpCutscenes> m_config;
  MIRROWEN_RECORD(LiveOpCutscenesComponent, VeskTableItem)
};

class LiveOpNotificationComponent : public VeskTableItem {
 public:
  std::vector<VeskItemReference<AbstractNotificationDefinition>> m_notifications;
  MIRROWEN_RECORD(LiveOpNotificationComponent, VeskTableItem)
};

class LiveOpTutorialsComponent : public VeskTableItem {
 public:
  Ref<FeatureTutorial> m_tutorialData;
  MIRROWEN_RECORD(LiveOpTutorialsComponent, VeskTableItem)
};

}  // namespace mirrowen
