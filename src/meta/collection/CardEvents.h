#pragma once

#include "meta/collection/CollectionManager.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

// What is told about the cards that a player gets: what each was to them, and which prizes it has brought
// nearer. Both after the cards have joined the others.
CardPackOpenedEvent MakeCardPackOpenedEvent(const PackCollectionHistoryDto& pack,
                                            const std::vector<PackCard>& cards);
CardPrestigePurchasedEvent MakeCardPrestigePurchasedEvent(const CardDefinition& card);

}  // namespace mirrowen
