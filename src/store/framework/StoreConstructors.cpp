#include "store/framework/StoreConstructors.h"

#include "foundation/Log.h"
#include "store/framework/ActivationControl.h"
#include "store/framework/BoardItemsListProduct.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StorePlacement.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {

// The row, if it is exactly a T: what derives from one may mean something else.
template <class T, class Row>
static T* as(Row& row) {
  return &row.recordType() == &T::Record ? static_cast<T*>(&row) : nullptr;
}

Ref<AbstractStoreProduct> StoreConstructors::MakeProduct(AbstractStoreProductDefinition& definition,
                                                         IStoreActiveItem& parent) {
  if (auto* row = as<StoreProductDefinition>(definition)) return make<StoreProduct>(*row, &parent);
  if (auto* row = as<CompositeListProductDefinition>(definition)) {
    return make<CompositeListStoreProduct>(*row, &parent);
  }
  if (auto* row = as<OfferTrackProductDefinition>(definition)) {
    return make<OfferTrackStoreProduct>(*row, &parent);
  }
  if (auto* row = as<CompositeBoardItemsListProductDefinition>(definition)) {
    return make<BoardItemsListProduct>(*row, &parent);
  }
  Log::Error("Could not find Product Constructor for type: " + std::string(definition.recordType().name));
  return nullptr;
}

Ref<AbstractStoreProductFeature> StoreConstructors::MakeProductFeature(
    const AbstractStoreProductFeatureDefinition& definition, AbstractStoreProduct& product) {
  if (auto* row = as<const StockStoreProductFeatureDefinition>(definition)) {
    return make<ProductFeatureStock>(*row, product);
  }
  if (auto* row = as<const DurationStoreProductFeatureDefinition>(definition)) {
    return make<ProductFeatureDuration>(*row, product);
  }
  if (auto* row = as<const OfferIdProductFeatureDefinition>(definition)) {
    return make<ProductFeatureOfferId>(*row, product);
  }
  if (auto* row = as<const ConditionalAvailabilityProductFeatureDefinition>(definition)) {
    return make<ProductFeatureConditionalAvailability>(*row, product);
  }
  if (auto* row = as<const PopupStoreProductFeatureDefinition>(definition)) {
    return make<ProductFeaturePopup>(*row, product);
  }
  if (auto* row = as<const PopupTriggerStoreProductFeatureDefinition>(definition)) {
    return make<ProductFeaturePopupTrigger>(*row, product);
  }
  return nullptr;
}

Ref<AbstractStorePlacement> StoreConstructors::MakePlacement(AbstractStorePlacementDefinition& definition) {
  if (auto* row = as<TriggerPlacementDefinition>(definition)) return make<TriggerStorePlacement>(*row);
  auto* row = dynamic_cast<PresencePlacementDefinition*>(&definition);
  return row ? make<PresenceStorePlacement>(*row) : nullptr;
}

Ref<AbstractStoreActivationControl> StoreConstructors::MakeActivationControl(
    const AbstractStoreActivationControlDefinition* definition, AbstractStoreActiveItem& owner) {
  if (!definition) return make<StaticActivationControl>(owner);
  if (auto* row = as<const ConditionalActivationControlDefinition>(*definition)) {
    return make<ConditionalActivationControl>(*row, owner);
  }
  if (auto* row = as<const TriggerActivationControlDefinition>(*definition)) {
    return make<TriggerActivationControl>(*row, owner);
  }
  if (auto* row = as<const UniqueOfferActivationControlDefinition>(*definition)) {
    return make<UniqueOfferActivationControl>(*row, owner);
  }
  if (as<const ScriptedActivationControlDefinition>(*definition))
    return make<ScriptedActivationControl>(owner);
  return make<StaticActivationControl>(owner);
}

}  // namespace mirrowen
