/*
 * Lays out the store's history for the save and links a purchase to the content it came from.
 * UpdateCMSReferences looks up the product of a registry entry and takes the placement and the
 * offer id from its features. Those links are not among the saved fields, so they have to be found
 * again after a load. The object records share one union, which lets a single list mix
 * activations, views, purchases and daily sums.
 */
#include "save/records/player/MonetisationRegistryRecords.h"

#include "content/CMSService.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreProductFeatures.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// A record does not hold the id of its own product, so the caller passes the entry that the record
// belongs to. Another entry would link it to the wrong product.
void MonetisationObjectPurchasedRecordDto::UpdateCMSReferences(const MonetisationRegistryObjectDto& entry) {
  if (m_referencesAreKnown) return;
  // Set before the lookup, so a failed lookup also counts as done: later calls return at once and
  // both links stay empty. The content must therefore be in the registry before the first call.
  m_referencesAreKnown = true;
  const VeskIdentifiedItem* item = CMSService::SharedRegistry().GetItem(entry.m_cmsDefinitionId.m_Guid);
  // The id may lead to no item, or to one that is not a product, such as a presentation rule. The
  // type check is what makes the static_cast below valid.
  if (!item || !item->recordType().isA(AbstractStoreProductDefinition::Record)) return;
  // Runs through all features without stopping early. A product with neither kind leaves both
  // links empty; with two of one kind, the later one wins.
  for (const auto& feature : static_cast<const AbstractStoreProductDefinition*>(item)->GetFeatures()) {
    if (feature->recordType().isA(SectionCellProductFeatureDefinition::Record)) {
      m_placement = static_cast<SectionCellProductFeatureDefinition&>(*feature).m_placement.value();
    } else if (feature->recordType().isA(OfferIdProductFeatureDefinition::Record)) {
      m_offerId = static_cast<OfferIdProductFeatureDefinition&>(*feature).m_offerId.value();
    }
  }
}

// The purchase record lists its timestamp and value but none of its content links. The structure
// and session ids come from slots 0 and 1 of its base.
MIRROWEN_FIELDS(MonetisationRegistryDto,
                FIELD(0, m_presentationRules),
                FIELD(1, m_products),
                FIELD(2, m_offers))

MIRROWEN_FIELDS(MonetisationRegistryObjectDto,
                FIELD(0, m_cmsDefinitionId),
                FIELD(1, m_records).of(MonetisationObjectRecordDtoInheritance),
                FIELD(3, m_valueInCents))

MIRROWEN_FIELDS(MonetisationObjectRecordDto, FIELD(0, m_structureId), FIELD(1, m_sessionId))

MIRROWEN_FIELDS(MonetisationObjectActivationRecordDto,
                FIELD(1, m_dateActivated),
                FIELD(2, m_dateDeactivated),
                FIELD(3, m_dateSeen))

MIRROWEN_FIELDS(MonetisationObjectSeenRecordDto, FIELD(1, m_timestamp), FIELD(2, m_type))

MIRROWEN_FIELDS(MonetisationObjectPurchasedRecordDto, FIELD(1, m_timestamp), FIELD(2, m_valueInCents))

MIRROWEN_FIELDS(MonetisationObjectDailyRecordDto,
                FIELD(1, m_date),
                FIELD(2, m_seenTimes),
                FIELD(3, m_purchaseTimes),
                FIELD(4, m_valueInCents))

MIRROWEN_FIELDS(MonetisationRegistryPresentationRuleDto,
                FIELD(0, m_presentationRuleDefinitionId),
                FIELD(1, m_activationRecords),
                FIELD(2, m_pastActivations))

MIRROWEN_FIELDS(MonetisationRegistryActivationRecordDto,
                FIELD(0, m_structureId),
                FIELD(1, m_dateActivated),
                FIELD(2, m_dateDeactivated),
                FIELD(3, m_dateSeen))

MIRROWEN_FIELDS(MonetisationRegistryPurchaseRecordDto,
                FIELD(0, m_structureId),
                FIELD(1, m_purchaseDates),
                FIELD(2, m_pastPurchases))

MIRROWEN_UNION(MonetisationObjectRecordDtoInheritance,
               {&MonetisationObjectRecordDto::Record, 0},
               {&MonetisationObjectActivationRecordDto::Record, 1},
               {&MonetisationObjectSeenRecordDto::Record, 2},
               {&MonetisationObjectPurchasedRecordDto::Record, 3},
               {&MonetisationObjectDailyRecordDto::Record, 4})

}  // namespace mirrowen
