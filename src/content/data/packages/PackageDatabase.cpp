/*
 * Lists the fields of the package records and finds the feature packages to which a content row
 * refers. FindAllNestedFeaturePackageDefinitions hands the row and an empty vector to
 * findPackages, which calls itself for each child and adds to that same vector, so the packages
 * come in the order of the walk, an outer reference before those nested in it.
 */
#include "content/data/packages/PackageDatabase.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/story/StoryProgression.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Lines don't follow the numbers: the table of AssetPackageDefinition ends with 4 while its
// highest number is 9, so look through the whole table before choosing a number for a new field.
MIRROWEN_FIELDS(PackageDatabase,
                FIELD(3, m_downloadSettings),
                FIELD(4, m_generationSettings),
                FIELD(1, m_progressionPackages),
                FIELD(2, m_featurePackages))

MIRROWEN_FIELDS(PackageDownloadSettings, FIELD(0, m_progressionPackageBuffer))

MIRROWEN_FIELDS(PackageGenerationSettings, FIELD(0, m_storyCustomerPackageGenerationSettings))

MIRROWEN_FIELDS(StoryCustomerPackageGenerationSettings,
                FIELD(2, m_storyCustomerStartPlayerLevelMaxNonRemoteLimit),
                FIELD(0, m_playerLevelBufferForPredownloadCondition),
                FIELD(1, m_playerLevelBufferForForceDownloadCondition))

MIRROWEN_FIELDS(AssetPackageDefinition,
                FIELD(2, m_days),
                FIELD(3, m_cutscenes),
                FIELD(9, m_spriteAtlases),
                FIELD(5, m_packageIndex),
                FIELD(6, m_remote),
                FIELD(4, m_priority))

MIRROWEN_FIELDS(FeaturePackageDefinition,
                FIELD(2, m_remote),
                FIELD(7, m_basePackages),
                FIELD(3, m_preDownloadConditions).of(DataConditionInheritance),
                FIELD(5, m_forceDownloadConditions).of(DataConditionInheritance),
                FIELD(1, m_items),
                FIELD(8, m_gameEntitiesAddedByGeneration),
                FIELD(9, m_allCMSItemsInTableAtPath),
                FIELD(10, m_isBootstrapAssets))

static void findPackages(IVeskCmsItem& item, std::vector<FeaturePackageDefinition*>& packages) {
  // Tests the children, not the item itself. No list of visited items is kept, so the children
  // must form a finite tree.
  item.CmsChildrenCallback([&](IVeskCmsItem& child) {
    const auto* reference = dynamic_cast<const VeskItemReference<FeaturePackageDefinition>*>(&child);
    // Drops references that lead nowhere, so the result holds no nulls; a package referred to
    // twice is in it twice.
    if (reference && reference->value()) packages.push_back(reference->value());
    findPackages(child, packages);
  });
}

std::vector<FeaturePackageDefinition*> FindAllNestedFeaturePackageDefinitions(VeskTableItem& row) {
  std::vector<FeaturePackageDefinition*> packages;
  findPackages(row, packages);
  return packages;
}

}  // namespace mirrowen
