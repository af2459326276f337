/*
 * Binds the settings of the collection feature to field numbers and answers which feature packages
 * it depends on. Popups, tutorials and packs are plain references that this code passes on without
 * looking at them. The pack drop rules are held by their abstract base type, so their field names
 * the union that tells the concrete kinds apart.
 */
#include "content/data/collection/CollectionFeatureConfig.h"

#include "content/data/collection/PackRules.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The list follows the order of the members in the class, not the order of the numbers. The
// highest number in use is 24, and 7, 10 and 13 don't occur.
MIRROWEN_FIELDS(CollectionFeatureConfigDefinition,
                FIELD(3, m_requiredFeaturePackages),
                FIELD(1, m_collectionPopup),
                FIELD(8, m_collectionCardGalleryPopup),
                FIELD(12, m_collectionMetaRewardPreviewPopup),
                FIELD(9, m_collectionCardInfoPopup),
                FIELD(14, m_collectionStorePopup),
                FIELD(2, m_entrypoint),
                FIELD(22, m_collectionPackInfoPopup),
                FIELD(4, m_packRewardPopup),
                FIELD(15, m_packRewardHistoryPopup),
                FIELD(5, m_cardRewardUIElement),
                FIELD(6, m_packDropRules).of(AbstractPackRuleDefinitionInheritance),
                FIELD(11, m_tutorial),
                FIELD(16, m_sameCardMultipleTutorial),
                FIELD(17, m_duplicatePointReceivedTutorial),
                FIELD(18, m_duplicatePointDirectToStoreTutorial),
                FIELD(19, m_duplicatePointToPackTutorial),
                FIELD(21, m_duplicatePointToPrestigeTutorial),
                FIELD(20, m_prestigeTutorialPack),
                FIELD(23, m_customerSupportPack),
                FIELD(24, m_prestigeGenericInboxRewardIcon))

std::vector<FeaturePackageDefinition*> CollectionFeatureConfigDefinition::GetRequiredFeaturePackages() const {
  // Turns the item references into the plain pointers that the IFeaturePackageDependentItem
  // interface asks for. The vector is built anew on each call.
  return ExtractValues(m_requiredFeaturePackages);
}

}  // namespace mirrowen
