#pragma once

#include "content/data/liveops/LiveOpEventComponents.h"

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

// The board that the event brings along.
class SecondBoardLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  VeskItemReference<BoardDefinition> m_board;
  MIRROWEN_RECORD(SecondBoardLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

// Replaces the background of the main board while the event's running phase lasts.
class CoreBackgroundOverrideComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  VeskItemReference<CoreBackgroundDefinition> m_coreBackground;
  MIRROWEN_RECORD(CoreBackgroundOverrideComponent, AbstractLiveOpDataComponentDefinition)
};

// The characters that the event puts on the map.
class DynamicCharacterLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<VeskItemReference<DynamicMapCharacterConfig>> m_characterConfigs;
  MIRROWEN_RECORD(DynamicCharacterLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

// What of an event stays in the game after it, and so needs its packages for good.
enum class PersistentAssetType : int32_t {
  None = 0,
  Map = 1,
  BoardItem = 2,
  All = 3,
};

class AssetPackageLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  PersistentAssetType m_hasPersistentAssets = PersistentAssetType::None;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredPackages;
  MIRROWEN_RECORD(AssetPackageLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

class LiveOpExtraAssetsDataComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<Ref<AbstractLiveOpExtraAssets>> m_extraAssets;
  MIRROWEN_RECORD(LiveOpExtraAssetsDataComponent, AbstractLiveOpDataComponentDefinition)
};

// Interface elements that other screens show while the event is active.
class LiveOpInjectionInterfaceComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<Ref<InjectedInterfaceDefinition>> m_interfaceInjection;
  MIRROWEN_RECORD(LiveOpInjectionInterfaceComponent, AbstractLiveOpDataComponentDefinition)
};

// Takes the place of the event definition's own list of modifiers, also when it is empty.
class RewardModifiersLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  MIRROWEN_RECORD(RewardModifiersLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

// Takes the place of the leaderboard that the event's leaderboard feature names.
class LeaderboardDataComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  VeskItemReference<LocalLeaderboardDefinition> m_leaderboardDefinition;
  MIRROWEN_RECORD(LeaderboardDataComponent, AbstractLiveOpDataComponentDefinition)
};

class LiveOpCutscenesComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<LiveOpCutscenes> m_config;
  MIRROWEN_RECORD(LiveOpCutscenesComponent, AbstractLiveOpDataComponentDefinition)
};

class LiveOpNotificationComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<VeskItemReference<AbstractNotificationDefinition>> m_notifications;
  MIRROWEN_RECORD(LiveOpNotificationComponent, AbstractLiveOpDataComponentDefinition)
};

class LiveOpTutorialsComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<FeatureTutorial> m_tutorialData;
  MIRROWEN_RECORD(LiveOpTutorialsComponent, AbstractLiveOpDataComponentDefinition)
};

}  // namespace mirrowen
