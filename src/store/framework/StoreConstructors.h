#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class AbstractStoreActivationControl;
class AbstractStoreActivationControlDefinition;
class AbstractStoreActiveItem;
class AbstractStorePlacement;
class AbstractStorePlacementDefinition;
class AbstractStoreProduct;
class AbstractStoreProductDefinition;
class AbstractStoreProductFeature;
class AbstractStoreProductFeatureDefinition;
class IStoreActiveItem;
class VeskItem;

// Which class of the running store plays which class of content. What content says and nobody plays gives
// null: most features of products are only looked up by those who show them.
struct StoreConstructors {
  // An error for a kind that the store doesn't know.
  static Ref<AbstractStoreProduct> MakeProduct(AbstractStoreProductDefinition& definition,
                                               IStoreActiveItem& parent);
  static bool PlaysProduct(const VeskItem& definition);
  static Ref<AbstractStoreProductFeature> MakeProductFeature(
      const AbstractStoreProductFeatureDefinition& definition, AbstractStoreProduct& product);
  static Ref<AbstractStorePlacement> MakePlacement(AbstractStorePlacementDefinition& definition);
  // Without a definition the item is always active.
  static Ref<AbstractStoreActivationControl> MakeActivationControl(
      const AbstractStoreActivationControlDefinition* definition, AbstractStoreActiveItem& owner);
};

}  // namespace mirrowen
