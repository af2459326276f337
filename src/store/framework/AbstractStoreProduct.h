#pragma once

#include "content/data/store/StoreProductDefinition.h"
#include "store/IStoreProduct.h"
#include "store/framework/StoreHierarchyProductList.h"

namespace mirrowen {

class AbstractStorePlacement;
class AbstractStoreProductFeature;
class CompositeProductStateDTO;
class SectionCellProductFeatureDefinition;
class StoreProductStateDTO;
class StorePresentationRule;
enum class SeenType : int32_t;

// A product in its place in the store, made from a row of content: a plain offer, or one that shows a choice
// of others. It is on sale while it is active. The evaluator switches it on and off; its own features end it
// when it is sold out or its time is up.
//
// Each activation has a record of its own: what was sold and seen before counts no more.
class AbstractStoreProduct : public IStoreActiveItem, public IStoreProduct {
 public:
  ~AbstractStoreProduct() override;

  Event<AbstractStoreProduct&> onProductPurchased;

  const AbstractStoreProductDefinition& Definition() const { return *m_definition; }
  const std::string& id() const override { return m_id; }
  const Guid& guid() const override { return m_guid; }
  const std::string& Checksum() const { return m_checksum; }
  // In the language of the player; may be empty.
  std::string DisplayName() const;

  // Makes it look like the event that offers it.
  void SetSkinContext(ISkinnedVeskObject* context) { m_definition->SetSkinContext(context); }

  IStoreActiveItem* Parent() const override { return m_parent.get(); }
  AbstractStoreProduct* ParentProduct() const;
  StorePresentationRule* PresentationRule() const;
  StoreHierarchyProductList& ProductList() { return m_productList; }
  StoreProducts GetProducts() const override { return m_productList.GetProducts(); }

  bool IsActive() const override;
  // It was on sale, and is over.
  bool WasActive() const;
  bool IsSeen() const;
  DateTime DateActivated() const override;
  DateTime DateDeactivated() const override;
  DateTime DatePurchased() const;
  // None for one without an end.
  TimeSpan GetTimeRemaining() const;
  // Products that can't be sold now are not chosen, and those that are sold out may be hidden.
  bool IsProductAvailable() const override;
  bool IsVisible() const;
  // It can't be shown as it should be, and isn't from then on.
  void SetBreakingException(const std::string& what);
  const std::optional<std::string>& breakingException() const { return m_breakingException; }
  std::optional<StoreStock> stock() const override;
  int32_t SortPriority() const override;
  bool IsShownIn(const AbstractStorePlacementDefinition& place) const override;

  void Activate(DateTime now);
  void Deactivate(DateTime now);
  // The player has it before them.
  void RegisterSeen(SeenType type);
  // It was bought, and paid for.
  void OnPurchase();
  // New goods have come.
  void Refresh();
  // Every second while it is active.
  void Update();
  void RegisterChange();
  void OnProductChange(AbstractStoreProduct&) override { RegisterChange(); }

  // What the product can do, or null.
  template <class T>
  T* GetFeature() const {
    for (const auto& feature : m_features) {
      if (T* wanted = dynamic_cast<T*>(feature.get())) return wanted;
    }
    return nullptr;
  }
  // What content says of the product beyond that, or null.
  template <class T>
  const T* GetFeatureDefinition() const {
    for (const auto& feature : m_definition->GetFeatures()) {
      if (const T* wanted = dynamic_cast<const T*>(feature.get())) return wanted;
    }
    return nullptr;
  }
  void AddFeature(Ref<AbstractStoreProductFeature> feature);
  const std::vector<Ref<AbstractStoreProductFeature>>& GetFeatures() const { return m_features; }

  // Also through placements that show the products of others.
  bool HasPlacementFeature(const AbstractStorePlacement& placement) const;
  // What content says of it there, in the same sense; null for nothing of that kind.
  template <class T>
  const T* GetPlacementFeature(const AbstractStorePlacement& placement) const {
    for (const AbstractStoreProductFeatureDefinition* feature : featuresIn(placement)) {
      if (const T* wanted = dynamic_cast<const T*>(feature)) return wanted;
    }
    return nullptr;
  }
  // How it is shown there; null when it has no cell there.
  const SectionCellProductFeatureDefinition* GetSectionCell(const AbstractStorePlacement& placement) const;

  // Made for the moment; the next choice may drop it.
  bool IsDynamicProduct = false;

  Ref<StoreProductStateDTO> ToDto();
  virtual void FromDto(const Ref<StoreProductStateDTO>& state);
  // Ends the product and all below it for whoever still observes them.
  void Destroy();

 protected:
  AbstractStoreProduct(AbstractStoreProductDefinition& definition, IStoreActiveItem* parent);

  // What lies below from the start.
  void addChildren(const std::vector<AbstractStoreProductDefinition*>& definitions);
  virtual Ref<StoreProductStateDTO> CreateNewState() const;

  Ref<StoreProductStateDTO> m_state;

 private:
  std::vector<const AbstractStoreProductFeatureDefinition*> featuresIn(
      const AbstractStorePlacement& placement) const;

  const Ref<AbstractStoreProductDefinition> m_definition;
  const Weak<IStoreActiveItem> m_parent;
  const Guid m_guid;
  const std::string m_id;
  std::optional<std::string> m_breakingException;
  std::string m_checksum;
  StoreHierarchyProductList m_productList{*this};
  std::vector<Ref<AbstractStoreProductFeature>> m_features;
};

// The nearest product from here upwards of which content says a T, or null.
template <class T>
AbstractStoreProduct* GetParentWithFeature(AbstractStoreProduct* product) {
  while (product && !product->GetFeatureDefinition<T>()) product = product->ParentProduct();
  return product;
}

}  // namespace mirrowen
