#include "content/data/shared/SkinnedObjects.h"

#include "content/framework/Fields.h"
#include "content/data/packages/PackageDatabase.h"

namespace mirrowen {

MIRROWEN_FIELDS(SkinObjectDefinition,
                FIELD(1, m_mapping).of(AbstractSkinKVInheritance))

MIRROWEN_FIELDS(PackageDependentSkinObjectDefinition,
                FIELD(1, m_requiredFeaturePackages))

MIRROWEN_FIELDS(AbstractSkinKV,
                FIELD(0, m_key),
                FIELD(1, m_isNull))

MIRROWEN_UNION(SkinObjectDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractSkinKVInheritance)  // DRAFT

}  // namespace mirrowen
