#include "meta/map/ComponentTypes.h"

#include "meta/map/CMSObjectMapper.h"
#include "meta/map/ClickableMapObject.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapRedecoration.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MetaMainCameraController.h"

namespace mirrowen {

std::span<const ComponentType* const> mapTypes() {
  static constexpr const ComponentType* types[] = {&CatClick::Type,
                                                   &CMSObjectMapper::Type,
                                                   &MapObjectImage::Type,
                                                   &MapRedecorationHoldIndicator::Type,
                                                   &MapArt::Type,
                                                   &MapCamera::Type,
                                                   &MapPicture::Type,
                                                   &MapUpgradeDisplay::Type,
                                                   &MapUpgradeOptionDisplay::Type,
                                                   &MetaMainCameraController::Type};
  return types;
}

}  // namespace mirrowen
