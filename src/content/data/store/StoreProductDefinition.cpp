/*
 * Describes the store products as records and works out which features a product has once its base
 * definitions are counted in. GetFeatures walks the chain of m_baseDefinition, merges the
 * m_productFeatures lists from the farthest base down, and keeps the result in m_features.
 * UpdateFeatures replaces the product's own list and marks that result as stale, so the merge runs
 * again on the next GetFeatures.
 */
#include "content/data/store/StoreProductDefinition.h"

#include <algorithm>

#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItem.h"
#include "content/data/shared/SkinnedObjects.h"
#include "content/data/store/CompositeProducts.h"
#include "content/data/store/StoreCostDefinitions.h"
#include "content/data/store/StoreProductFeatures.h"
#include "content/framework/Fields.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemUtil.h"
#include "engine/Object.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

// The numbers are not in order: m_baseDefinition comes first but has 7. They count per class, so
// m_displayName here and m_cost in StoreProductDefinition can both have 1.
MIRROWEN_FIELDS(AbstractStoreProductDefinition,
                FIELD(7, m_baseDefinition),
                FIELD(1, m_displayName),
                FIELD(5, m_displayNameLocalisedInPlace),
                FIELD(6, m_contextSkinId),
                FIELD(2, m_skin),
                FIELD(3, m_productFeatures).of(AbstractStoreProductFeatureDefinitionInheritance))

MIRROWEN_FIELDS(StoreProductDefinition,
                FIELD(1, m_cost).of(AbstarctStoreCostDefinitionInheritance),
                FIELD(3, m_rewards).of(RewardItemInheritance))

MIRROWEN_FIELDS(AbstractCompositeStoreProductDefinition)

MIRROWEN_UNION(AbstractStoreProductDefinitionInheritance,
               {&AbstractStoreProductDefinition::Record, 0},
               {&StoreProductDefinition::Record, 1},
               {&AbstractCompositeStoreProductDefinition::Record, 2},
               {&CompositeListProductDefinition::Record, 3},
               {&CompositeBoardItemsListProductDefinition::Record, 4},
               {&TimedCustomerCompositeBoardItemsListProductDefinition::Record, 5},
               {&OfferTrackProductDefinition::Record, 6})

const std::vector<Ref<AbstractStoreProductFeatureDefinition>>& AbstractStoreProductDefinition::GetFeatures()
    const {
  if (m_featuresAreKnown) return m_features;
  m_featuresAreKnown = true;

  std::vector<const AbstractStoreProductDefinition*> line;  // from the farthest base to this product
  // Inserting at the front turns the walk around: for C based on B based on A, the line becomes A,
  // B, C.
  for (const AbstractStoreProductDefinition* product = this; product;
       product = product->m_baseDefinition.value()) {
    // Without this check a loop of bases would never end. If A and B are based on each other, the
    // line for A stays B, A, and the merge goes on with those two.
    if (contains(line, product)) {
      Log::Error("Product " + product->m_Id + " is based on itself");
      break;
    }
    line.insert(line.begin(), product);
  }
  m_features.clear();
  for (const AbstractStoreProductDefinition* product : line) {
    for (const Ref<AbstractStoreProductFeatureDefinition>& feature : product->m_productFeatures) {
      if (!feature) continue;
      // Compares the exact class, not its parents, so two different features with the same base
      // class both stay.
      const auto same = std::ranges::find_if(
          m_features, [&](const auto& known) { return &known->recordType() == &feature->recordType(); });
      if (same == m_features.end()) {
        m_features.push_back(feature);
      } else {
        *same = feature;
      }
    }
  }
  // Inherited features still belong to the base product here. Copying them first lets the parent
  // and registry be set without touching the base, while the product's own features stay the same
  // objects as in m_productFeatures.
  for (Ref<AbstractStoreProductFeatureDefinition>& feature : m_features) {
    if (contains(m_productFeatures, feature)) continue;
    feature = VeskItemUtil::Duplicate(*feature);
    if (m_registry) m_registry->PropagateRegistry(*feature);
    feature->CmsSetParent(const_cast<AbstractStoreProductDefinition*>(this));
  }
  return m_features;
}

// Only this product's flag is cleared. The old m_features stays in place until the next
// GetFeatures.
void AbstractStoreProductDefinition::UpdateFeatures(
    std::vector<Ref<AbstractStoreProductFeatureDefinition>> features) {
  m_productFeatures = std::move(features);
  m_featuresAreKnown = false;
}

std::vector<FeaturePackageDefinition*> AbstractStoreProductDefinition::GetRequiredFeaturePackages() const {
  const SkinObjectDefinition* skin = m_skin.value();
  // The type check makes the cast below valid. Only the product's own m_skin counts, not that of a
  // base definition.
  if (!skin || !skin->recordType().isA(PackageDependentSkinObjectDefinition::Record)) return {};
  return ExtractValues(
      static_cast<const PackageDependentSkinObjectDefinition*>(skin)->m_requiredFeaturePackages);
}

}  // namespace mirrowen
