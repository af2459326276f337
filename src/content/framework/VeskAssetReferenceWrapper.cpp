#include "content/framework/VeskAssetReferenceWrapper.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskAssetReferenceWrapper,
                FIELD(0, m_AssetGUID))

}  // namespace mirrowen
