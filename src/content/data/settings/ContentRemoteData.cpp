/*
 * Ties each list of delivered rows to a field number, so that one record can carry rows for
 * several tables. The header only declares the row types, and their headers come in here.
 */
#include "content/data/settings/ContentRemoteData.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Four of the lists hold abstract rows and name the union that tells their concrete types apart;
// the other three name none. The numbers have gaps, with 2, 4, 6 and 8 left out, so a position in
// this list says nothing about a number.
MIRROWEN_FIELDS(
    ContentRemoteData,
    FIELD(0, m_liveOpDefinition),
    FIELD(1, m_monetisation_presentationRules).of(AbstractStorePresentationRuleDefinitionInheritance),
    FIELD(3, m_monetisation_pricePoints).of(AbstractStorePricePointDefinitionInheritance),
    FIELD(5, m_monetisation_storeProducts).of(AbstractStoreProductDefinitionInheritance),
    FIELD(7, m_settings_segments).of(AbstractPlayerSegmentDefinitionInheritance),
    FIELD(9, m_monetisation_offerIds),
    FIELD(10, m_settings_abTests))

MIRROWEN_FIELDS(EnvironmentRemoteData, FIELD(0, m_id))

}  // namespace mirrowen
