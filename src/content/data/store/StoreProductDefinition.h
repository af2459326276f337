#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/ICmsRegistry.h"
#include "content/framework/IVeskTableItemInheritance.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class AbstarctStoreCostDefinition;
class AbstractStoreProductDefinition;
class AbstractStoreProductFeatureDefinition;
class InPlaceLocalisableText;
class RewardItem;
class SkinItemId;
class SkinObjectDefinition;

// Something that the store offers. It has the features of the definitions that it is based on too, except
// those of which it brings its own.
class AbstractStoreProductDefinition : public VeskTableItem,
                                       public IContextSkinnedVeskObject,
                                       public IFeaturePackageDependentItem,
                                       public IVeskTableItemInheritance {
 public:
  // One of each class, inherited ones as copies of this product's own. Computed once.
  const std::vector<Ref<AbstractStoreProductFeatureDefinition>>& GetFeatures() const;
  void UpdateFeatures(std::vector<Ref<AbstractStoreProductFeatureDefinition>> features);

  VeskTableItem* GetBaseItem() const override { return m_baseDefinition.value(); }
  SkinObjectDefinition* GetSkin() const override { return m_skin.value(); }
  SkinItemId* GetSkinReferenceId() const override { return m_contextSkinId.value(); }
  ISkinnedVeskObject* GetSkinContext() const override { return m_skinContext.get(); }
  // The last one that showed the product decides.
  void SetSkinContext(ISkinnedVeskObject* context) { m_skinContext = context; }
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  void CmsInsertRegistry(ICmsRegistry& registry) override { m_registry = &registry; }

  VeskItemReference<AbstractStoreProductDefinition> m_baseDefinition;
  LocString m_displayName;
  Ref<InPlaceLocalisableText> m_displayNameLocalisedInPlace;
  VeskItemReference<SkinItemId> m_contextSkinId;
  VeskItemReference<SkinObjectDefinition> m_skin;
  std::vector<Ref<AbstractStoreProductFeatureDefinition>> m_productFeatures;
  MIRROWEN_RECORD(AbstractStoreProductDefinition, VeskTableItem)

 protected:
  AbstractStoreProductDefinition() = default;

 private:
  mutable std::vector<Ref<AbstractStoreProductFeatureDefinition>> m_features;
  mutable bool m_featuresAreKnown = false;
  Weak<ISkinnedVeskObject> m_skinContext;
  Weak<ICmsRegistry> m_registry;
};

// A plain offer: a price, and what it buys.
class StoreProductDefinition : public AbstractStoreProductDefinition {
 public:
  Ref<AbstarctStoreCostDefinition> m_cost;
  std::vector<Ref<RewardItem>> m_rewards;
  MIRROWEN_RECORD(StoreProductDefinition, AbstractStoreProductDefinition)
};

// One that offers other products.
class AbstractCompositeStoreProductDefinition : public AbstractStoreProductDefinition {
  MIRROWEN_RECORD(AbstractCompositeStoreProductDefinition, AbstractStoreProductDefinition)

 protected:
  AbstractCompositeStoreProductDefinition() = default;
};

extern const IVeskUnion AbstractStoreProductDefinitionInheritance;

}  // namespace mirrowen
