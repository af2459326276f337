/*
 * Turns rows of content into the running objects that play them, with one table for each family:
 * products, features, placements and activation controls. Each table is a function's own static,
 * so it is built at the first call and kept for later ones. For all but placements the caller also
 * hands over the object that the result will work for. A definition without an entry gives null,
 * except for activation controls, which have a fallback. Making a product and asking whether it
 * can be made read the same table, so the two answers agree.
 */
#include "store/framework/StoreConstructors.h"

#include "content/framework/KindsOf.h"
#include "foundation/Log.h"
#include "store/framework/ActivationControl.h"
#include "store/framework/BoardItemsListProduct.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StorePlacement.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {

// A new kind of product needs its entry here, or PlaysProduct denies it and MakeProduct logs an
// error. The parent travels as a pointer, which is why MakeProduct passes an address.
static const auto& productKinds() {
  static const auto kinds =
      KindsOf<AbstractStoreProduct, AbstractStoreProductDefinition, IStoreActiveItem*>()
          .Add<StoreProductDefinition, StoreProduct>()
          .Add<CompositeListProductDefinition, CompositeListStoreProduct>()
          .Add<OfferTrackProductDefinition, OfferTrackStoreProduct>()
          .Add<TimedCustomerCompositeBoardItemsListProductDefinition, TimedCustomerBoardItemsListProduct>()
          .Add<CompositeBoardItemsListProductDefinition, BoardItemsListProduct>()
          .Add<MockStoreCompositeDynamicProductDefinition, MockStoreCompositeDynamicProduct>();
  return kinds;
}

Ref<AbstractStoreProduct> StoreConstructors::MakeProduct(AbstractStoreProductDefinition& definition,
                                                         IStoreActiveItem& parent) {
  // This only logs. Create runs all the same and its null goes back to the caller, so
  // ProcessProducts tests the result before it appends.
  if (!PlaysProduct(definition))
    Log::Error("Could not find Product Constructor for type: " + std::string(definition.recordType().name));
  return productKinds().Create(definition, &parent);
}

bool StoreConstructors::PlaysProduct(const VeskItem& definition) { return productKinds().Plays(definition); }

Ref<AbstractStoreProductFeature> StoreConstructors::MakeProductFeature(
    const AbstractStoreProductFeatureDefinition& definition, AbstractStoreProduct& product) {
  static const auto kinds =
      KindsOf<AbstractStoreProductFeature,
              const AbstractStoreProductFeatureDefinition,
              AbstractStoreProduct&>()
          .Add<StockStoreProductFeatureDefinition, ProductFeatureStock>()
          .Add<DurationStoreProductFeatureDefinition, ProductFeatureDuration>()
          .Add<OfferIdProductFeatureDefinition, ProductFeatureOfferId>()
          .Add<ConditionalAvailabilityProductFeatureDefinition, ProductFeatureConditionalAvailability>()
          .Add<PopupStoreProductFeatureDefinition, ProductFeaturePopup>()
          .Add<PopupTriggerStoreProductFeatureDefinition, ProductFeaturePopupTrigger>();
  return kinds.Create(definition, product);
}

Ref<AbstractStorePlacement> StoreConstructors::MakePlacement(AbstractStorePlacementDefinition& definition) {
  // Three kinds of definition share PresenceStorePlacement, so the class of a placement doesn't
  // tell a bank section from a popup; only its definition does.
  static const auto kinds = KindsOf<AbstractStorePlacement, AbstractStorePlacementDefinition>()
                                .Add<TriggerPlacementDefinition, TriggerStorePlacement>()
                                .Add<PresencePlacementDefinition, PresenceStorePlacement>()
                                .Add<BankSectionPlacementDefinition, PresenceStorePlacement>()
                                .Add<PopupPlacementDefinition, PresenceStorePlacement>();
  return kinds.Create(definition);
}

Ref<AbstractStoreActivationControl> StoreConstructors::MakeActivationControl(
    const AbstractStoreActivationControlDefinition* definition, AbstractStoreActiveItem& owner) {
  static const auto kinds =
      KindsOf<AbstractStoreActivationControl,
              const AbstractStoreActivationControlDefinition,
              AbstractStoreActiveItem&>()
          .Add<ConditionalActivationControlDefinition, ConditionalActivationControl>()
          .Add<TriggerActivationControlDefinition, TriggerActivationControl>()
          .Add<UniqueOfferActivationControlDefinition, UniqueOfferActivationControl>()
          .Add<ScriptedActivationControlDefinition>([](const auto&, AbstractStoreActiveItem& scripted) {
            // Made by hand, because this control takes its owner alone and has no use for the
            // definition.
            return make<ScriptedActivationControl>(scripted);
          });
  // A missing definition and one of a kind without an entry both fall through to the static
  // control. Without the question to Plays, an unknown kind would give the owner null instead.
  if (definition && kinds.Plays(*definition)) return kinds.Create(*definition, owner);
  return make<StaticActivationControl>(owner);
}

}  // namespace mirrowen
