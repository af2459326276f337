/*
 * Ties the tutorial commands together: one union gives each concrete command the number that
 * stands for its kind, and the configure command reports the textures it needs. The union takes in
 * commands from several headers, which is why those are included here. Its numbers have gaps, 10
 * is followed by 16 and 42 by 50, so a number can't be worked out from an entry's position.
 */
#include "content/data/tutorials/TutorialCommands.h"

#include "content/data/tutorials/TutorialBoardCommands.h"
#include "content/data/tutorials/TutorialConfigs.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The base command has no fields, yet it has entry 0 in the union below. Commands add their own
// lists, and m_configs of the configure command names a second union, since its entries differ in
// kind too.
MIRROWEN_FIELDS(TutorialCommand)

MIRROWEN_FIELDS(TutorialCommandConfigure,
                FIELD(1, m_objectKey),
                FIELD(2, m_configs).of(TutorialConfigInheritance),
                FIELD(4, m_persistBeyondStep))

MIRROWEN_UNION(TutorialCommandInheritance,
               {&TutorialCommand::Record, 0},
               {&TutorialCommandConfigure::Record, 1},
               {&TutorialCommandLookAtObject::Record, 2},
               {&TutorialCommandLockInput::Record, 3},
               {&TutorialCommandShowArrow::Record, 4},
               {&TutorialCommandMask::Record, 5},
               {&TutorialCommandHide::Record, 6},
               {&TutorialCommandSetHudShown::Record, 7},
               {&TutorialCommandShow::Record, 8},
               {&TutorialCommandAnimatorSetBool::Record, 9},
               {&TutorialCommandSendCompletionEvent::Record, 10},
               {&TutorialCommandAnimateAcrossGridTiles::Record, 16},
               {&TutorialCommandRestrictDrag::Record, 17},
               {&TutorialCommandRestrictMerge::Record, 18},
               {&TutorialCommandRestrictActivation::Record, 19},
               {&TutorialCommandSetScrollPosition::Record, 20},
               {&TutorialCommandSetTipJar::Record, 21},
               {&TutorialCommandTutorial::Record, 22},
               {&TutorialCommandNotificationsPermission::Record, 23},
               {&TutorialCommandNotificationsPermissionPrompt::Record, 24},
               {&TutorialCommandEnsureCurrencyBalance::Record, 25},
               {&TutorialCommandDisableScroll::Record, 26},
               {&TutorialCommandForceFeedTheDogReady::Record, 27},
               {&TutorialCommandRestrictSelection::Record, 28},
               {&TutorialCommandRestrictStoragePut::Record, 29},
               {&TutorialCommandRestrictChargeTimer::Record, 30},
               {&TutorialCommandRestrictGeneration::Record, 31},
               {&TutorialCommandFocusCustomer::Record, 32},
               {&TutorialCommandAddToRewardQueue::Record, 33},
               {&TutorialCommandSelectBoardItem::Record, 34},
               {&TutorialCommandShowGenericPopup::Record, 35},
               {&TutorialCommandRestrictLiveOpPopups::Record, 36},
               {&TutorialCommandAnimatorSetTrigger::Record, 37},
               {&TutorialCommandSetTutorialCompleted::Record, 38},
               {&TutorialCommandMoveMetaCamera::Record, 39},
               {&TutorialCommandDisableMetaCamera::Record, 40},
               {&TutorialCommandRestrictAndSetChargeTimer::Record, 41},
               {&TutorialCommandPlayCutscene::Record, 42},
               {&TutorialCommandPrestigeCardTutorialPack::Record, 50},
               {&TutorialCommandApplyReward::Record, 51},
               {&TutorialCommandMarkAllCollectionAlbumsAsSeen::Record, 52})

std::vector<VeskAssetReferenceWrapper*> TutorialCommandConfigure::assets() const {
  // Replaces the empty list that the base returns. Textures come in the order of m_configs, and
  // one that two configs share is listed twice.
  std::vector<VeskAssetReferenceWrapper*> textures;
  for (const Ref<TutorialConfig>& config : m_configs) {
    // Only sprite configs add a texture. The cast gives null for other kinds and also for a null
    // entry, so both are skipped by the test below.
    const auto* sprite = dynamic_cast<const TutorialConfigSprite*>(config.get());
    // A sprite config may lack a texture; without this test a null pointer would reach the caller.
    // Two sprites, one of them without a texture, give a list of one.
    if (sprite && sprite->m_texture) textures.push_back(sprite->m_texture.get());
  }
  return textures;
}

}  // namespace mirrowen
