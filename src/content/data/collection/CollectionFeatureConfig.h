#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractPackRuleDefinition;
class EntrypointDefinition;
class FeaturePackageDefinition;
class PackDefinition;
class TutorialDefinition;


class CollectionFeatureConfigDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_collectionPopup;
  VeskItemReference<EntrypointDefinition> m_entrypoint;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  Ref<VeskAssetReferenceWrapper> m_packRewardPopup;
  Ref<VeskAssetReferenceWrapper> m_cardRewardUIElement;
  std::vector<Ref<AbstractPackRuleDefinition>> m_packDropRules;
  Ref<VeskAssetReferenceWrapper> m_collectionCardGalleryPopup;
  Ref<VeskAssetReferenceWrapper> m_collectionCardInfoPopup;
  VeskItemReference<TutorialDefinition> m_tutorial;
  Ref<VeskAssetReferenceWrapper> m_collectionMetaRewardPreviewPopup;
  Ref<VeskAssetReferenceWrapper> m_collectionStorePopup;
  Ref<VeskAssetReferenceWrapper> m_packRewardHistoryPopup;
  VeskItemReference<TutorialDefinition> m_sameCardMultipleTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointReceivedTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointDirectToStoreTutorial;
  VeskItemReference<TutorialDefinition> m_duplicatePointToPackTutorial;
  VeskItemReference<PackDefinition> m_prestigeTutorialPack;
  VeskItemReference<TutorialDefinition> m_duplicatePointToPrestigeTutorial;
  Ref<VeskAssetReferenceWrapper> m_collectionPackInfoPopup;
  VeskItemReference<PackDefinition> m_customerSupportPack;
  Ref<VeskAssetReferenceWrapper> m_prestigeGenericInboxRewardIcon;
  MIRROWEN_RECORD(CollectionFeatureConfigDefinition, VeskTableItem)
};

}  // namespace mirrowen
