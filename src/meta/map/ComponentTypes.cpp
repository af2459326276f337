/*
 * Gathers the component types of the map and of the characters on it into one list, so that a
 * caller can go through them without including each of their headers.
 */
#include "meta/map/ComponentTypes.h"

#include "meta/characters/CustomerBehavior.h"
#include "meta/characters/GenericCustomerReskin.h"
#include "meta/characters/MapAdjustUIController.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/RecolorItem.h"
#include "meta/characters/SkeletonAnimation.h"
#include "meta/characters/Stroller.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/ClickableMapObject.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapDebugDisplay.h"
#include "meta/map/MapObjectController.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapRedecoration.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MetaItemPreviewDisplayPopup.h"
#include "meta/map/MetaMainCameraController.h"
#include "meta/map/ViewVisibilityBehaviour.h"
#include "meta/map/WinLevelSequenceCameraController.h"

namespace mirrowen {

// The span owns nothing and only points into the array below. A component declared with a Type of
// its own appears here by its address, so a new one needs both its header above and an entry.
// CMSMapObjectID has no entry: CMSObjectMapper adds it from code, because it cannot be made
// without a definition.
std::span<const ComponentType* const> mapTypes() {
  // It has to be static, since the span is used after the function has returned. The entries are
  // addresses of static members, which are fixed before the program starts, so the list can be
  // built even if the types themselves are not initialised yet. Reading through the pointers is
  // another matter and has to wait until they are.
  static constexpr const ComponentType* types[] = {&CatClick::Type,
                                                   &CharacterAnimator::Type,
                                                   &CMSObjectMapper::Type,
                                                   &CustomerBehavior::Type,
                                                   &GenericCustomerReskin::Type,
                                                   &MapAdjustUIController::Type,
                                                   &MapArt::Type,
                                                   &MapCamera::Type,
                                                   &WinLevelSequenceCameraController::Type,
                                                   &MapCharacterController::Type,
                                                   &MapDebugDisplay::Type,
                                                   &MapObjectController::Type,
                                                   &MapObjectGroupToggle::Type,
                                                   &MapObjectImage::Type,
                                                   &MapPicture::Type,
                                                   &MapRedecorationHoldIndicator::Type,
                                                   &MapUpgradeDisplay::Type,
                                                   &MapUpgradeOptionDisplay::Type,
                                                   &MetaItemPreviewDisplayPopup::Type,
                                                   &MetaMainCameraController::Type,
                                                   &RecolorItem::Type,
                                                   &SkeletonAnimation::Type,
                                                   &Stroller::Type,
                                                   &ViewVisibilityBehaviour::Type};
  // The length comes from the array itself, so no count has to be kept in step with the entries.
  return types;
}

}  // namespace mirrowen
