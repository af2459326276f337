#include "meta/collection/ComponentTypes.h"

#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/PackOpening.h"
#include "meta/collection/RoomPrizeIndicator.h"

namespace mirrowen {

std::span<const ComponentType* const> collectionTypes() {
  static constexpr const ComponentType* types[] = {
      &CollectionCardUIElement::Type, &CollectionPackRewardPopup::Type, &RoomPrizeIndicator::Type};
  return types;
}

}  // namespace mirrowen
