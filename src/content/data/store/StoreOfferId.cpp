/*
 * Gives the offer id an empty field table, as it adds no members.
 */
#include "content/data/store/StoreOfferId.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(StoreOfferId)

}  // namespace mirrowen
