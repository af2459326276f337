/*
 * Numbers the fields of the records that say who visits the map, where they stand and which poses
 * they take, and lists the packages that generic customers need. The numbers belong to the
 * members, not to the order of the lines: CustomerConfig runs 0, 3, 4, 1, 2, 5.
 */
#include "content/data/map/CustomerConfiguration.h"

#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CustomerLocation, FIELD(0, m_marker), FIELD(1, m_facing))

MIRROWEN_FIELDS(CustomerConfig,
                FIELD(0, m_customers),
                FIELD(3, m_disabledCustomers),
                FIELD(4, m_isLimitCustomers),
                FIELD(1, m_maxCustomersPresent),
                FIELD(2, m_disabledLocations),
                FIELD(5, m_disabledAreas))

MIRROWEN_FIELDS(CriticConfig, FIELD(0, m_critics))

MIRROWEN_FIELDS(GenericCustomerDefinition,
                FIELD(0, m_customerOptions),
                FIELD(1, m_neverPutCustomersInAreas),
                FIELD(3, m_isAlwaysRunSortingUpdate),
                FIELD(2, m_requiredFeaturePackages))

MIRROWEN_FIELDS(DynamicMapCharacterConfig, FIELD(1, m_character), FIELD(2, m_markers), FIELD(3, m_poses))

std::vector<FeaturePackageDefinition*> GenericCustomerDefinition::GetRequiredFeaturePackages() const {
  // Turns the references into plain pointers; the caller gets a vector of its own, so changing it
  // leaves the record as it was.
  return ExtractValues(m_requiredFeaturePackages);
}

}  // namespace mirrowen
