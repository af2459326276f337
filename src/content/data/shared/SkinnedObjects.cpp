/*
 * Numbers the package list of the dependent skin and defines the union that tells plain skins, 0,
 * from package-dependent ones, 1.
 */
#include "content/data/shared/SkinnedObjects.h"

#include "content/data/packages/PackageDatabase.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(PackageDependentSkinObjectDefinition, FIELD(1, m_requiredFeaturePackages))

MIRROWEN_UNION(SkinObjectDefinitionInheritance,
               {&SkinObjectDefinition::Record, 0},
               {&PackageDependentSkinObjectDefinition::Record, 1})

}  // namespace mirrowen
