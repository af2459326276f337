/*
 * Ties the members of the two records to the field numbers under which content stores them.
 */
#include "content/data/map/LoadingScreenDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/packages/PackageDatabase.h"

namespace mirrowen {

// Numbers count per record: 1 here has nothing to do with the 1 of the loading screen's template.
MIRROWEN_FIELDS(GenericCustomerDefinition,
                FIELD(0, m_customerOptions),
                FIELD(1, m_neverPutCustomersInAreas),
                FIELD(2, m_requiredFeaturePackages),
                FIELD(3, m_isAlwaysRunSortingUpdate))

MIRROWEN_FIELDS(LoadingScreenDefinition,
                FIELD(1, m_template))

}  // namespace mirrowen
