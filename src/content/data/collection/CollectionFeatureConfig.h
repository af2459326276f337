/*
 * Gathers what the card collection needs as a feature into one table row: the packages it depends
 * on, its popups, its entry point, its tutorials and the rules for drawing packs. Other content is
 * referred to and not embedded, apart from the drop rules, which the config holds as a list of its
 * own. Through IFeaturePackageDependentItem, code can ask for the required packages without
 * knowing this type.
 */
#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Declarations are enough here because members only refer to these types. Code that looks inside a
// rule, pack or tutorial has to include its header.
class AbstractPackRuleDefinition;
class EntrypointDefinition;
class PackDefinition;
class TutorialDefinition;

// The card collection as a feature: its screens, tutorials and rules.
class CollectionFeatureConfigDefinition : public VeskTableItem, public IFeaturePackageDependentItem {
 public:
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  Ref<VeskAssetReferenceWrapper> m_collectionPopup;
  Ref<VeskAssetReferenceWrapper> m_collectionCardGalleryPopup;
  Ref<VeskAssetReferenceWrapper> m_collectionMetaRewardPreviewPopup;
  Ref<VeskAssetReferenceWrapper> m_collectionCardInfoPopup;
  Ref<VeskAssetReferenceWrapper> m_collectionStorePopup;
  VeskItemReference<EntrypointDefinition> m_entrypoint;
  Ref<VeskAssetReferenceWrapper> m_collectionPackInfoPopup;
  Ref<VeskAssetReferenceWrapper> m_packRewardPopup;
  Ref<VeskAssetReferenceWrapper> m_packRewardHistoryPopup;
  Ref<VeskAssetReferenceWrapper> m_cardRewardUIElement;  // nothing reads it
  // A list of mixed kinds: guarantees that bring in a card after a long wait, and limits within a
  // single pack.
  std::vector<Ref<AbstractPackRuleDefinition>> m_packDropRules;
  VeskItemReference<TutorialDefinition> m_tutorial;
  VeskItemReference<TutorialDefinition> m_sameCardMultipleTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointReceivedTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointDirectToStoreTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointToPackTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointToPrestigeTutorial;
  // Filled at run time with the cards that the occasion asks for.
  VeskItemReference<PackDefinition> m_prestigeTutorialPack;
  VeskItemReference<PackDefinition> m_customerSupportPack;
  // For a prestige that customer support gives.
  Ref<VeskAssetReferenceWrapper> m_prestigeGenericInboxRewardIcon;

  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;
  MIRROWEN_RECORD(CollectionFeatureConfigDefinition, VeskTableItem)
};

}  // namespace mirrowen
