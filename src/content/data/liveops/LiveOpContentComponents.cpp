/*
 * Numbers the fields of the components that attach content to a live event, such as boards,
 * packages, cutscenes and tutorials. Most members name one concrete type. Extra assets and the
 * cutscene config are declared by a base type instead, so their fields also name the union that
 * lists the possible kinds.
 */
#include "content/data/liveops/LiveOpContentComponents.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/leaderboards/LeaderboardDefinitions.h"
#include "content/data/liveops/LiveOpCutsceneSets.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/settings/InjectedInterfaceDefinition.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbering starts afresh in each component, and the common data component base has no fields of
// its own. AssetPackageLiveOpComponent lists number 2 before number 1, so read the number and not
// the position.
MIRROWEN_FIELDS(SecondBoardLiveOpComponent, FIELD(1, m_board))

MIRROWEN_FIELDS(CoreBackgroundOverrideComponent, FIELD(1, m_coreBackground))

MIRROWEN_FIELDS(DynamicCharacterLiveOpComponent, FIELD(1, m_characterConfigs))

MIRROWEN_FIELDS(AssetPackageLiveOpComponent, FIELD(2, m_hasPersistentAssets), FIELD(1, m_requiredPackages))

MIRROWEN_FIELDS(LiveOpExtraAssetsDataComponent,
                FIELD(1, m_extraAssets).of(AbstractLiveOpExtraAssetsInheritance))

MIRROWEN_FIELDS(LiveOpInjectionInterfaceComponent, FIELD(1, m_interfaceInjection))

MIRROWEN_FIELDS(RewardModifiersLiveOpComponent, FIELD(1, m_rewardModifiers))

MIRROWEN_FIELDS(LeaderboardDataComponent, FIELD(1, m_leaderboardDefinition))

MIRROWEN_FIELDS(LiveOpCutscenesComponent, FIELD(1, m_config).of(LiveOpCutscenesInheritance))

MIRROWEN_FIELDS(LiveOpNotificationComponent, FIELD(1, m_notifications))

MIRROWEN_FIELDS(LiveOpTutorialsComponent, FIELD(1, m_tutorialData))

}  // namespace mirrowen
