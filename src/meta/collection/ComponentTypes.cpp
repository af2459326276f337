/*
 * Collects the component types of the collection screens in one fixed table and hands it out as a
 * read-only span. The table holds the address of each class's static Type object, so it owns
 * nothing and creates nothing. A type that is not listed is not in the span either, so a new
 * component of these screens needs its header included above and its own entry in the list.
 */
#include "meta/collection/ComponentTypes.h"

#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/PackDropRates.h"
#include "meta/collection/PackHistory.h"
#include "meta/collection/PackOpening.h"
#include "meta/collection/RoomPrizeIndicator.h"

namespace mirrowen {

std::span<const ComponentType* const> collectionTypes() {
  // Static storage keeps the array alive after the call; a span over a plain local array would
  // dangle. The table needs only the addresses of the Type objects, so it doesn't matter whether
  // they have been initialised yet. The names are in alphabetical order.
  static constexpr const ComponentType* types[] = {&CollectionCardGallery2CardHolder::Type,
                                                   &CollectionCardGalleryPopup::Type,
                                                   &CollectionCardInfoPopup::Type,
                                                   &CollectionCardPlace::Type,
                                                   &CollectionCardUIElement::Type,
                                                   &CollectionCardUIElementPackHistory::Type,
                                                   &CollectionEntrypoint::Type,
                                                   &CollectionPackDropRateElement::Type,
                                                   &CollectionPackDropRatePopup::Type,
                                                   &CollectionPackDropRateSection::Type,
                                                   &CollectionPackHistoryPackElement::Type,
                                                   &CollectionPackRewardHistoryPopup::Type,
                                                   &CollectionPackRewardPopup::Type,
                                                   &CollectionPackRewardSummaryPopup::Type,
                                                   &CollectionPopup::Type,
                                                   &CollectionRarityStarUI::Type,
                                                   &CollectionRoomAlbumCoverUI::Type,
                                                   &CollectionStorePopup::Type,
                                                   &CollectionTextGalleryHolder::Type,
                                                   &RoomPrizeIndicator::Type};
  return types;
}

}  // namespace mirrowen
