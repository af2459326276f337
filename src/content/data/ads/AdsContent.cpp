/*
 * Lists no fields of its own for the AdPlacementDefinition record.
 */
#include "content/data/ads/AdsContent.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AdPlacementDefinition)

}  // namespace mirrowen
