#pragma once

#include "content/data/store/StoreProductFeatures.h"
#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractStoreProduct;

// A ribbon with a few words.
class ProductDisplayValueCalloutDisplay final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_label;

  void SetLabel(const std::string& text);
};

// Where there is room to praise a product. Content has a ribbon for each size of cell and each grade of
// praise.
class ProductDisplayValueCalloutFeature final : public Component {
 public:
  static const ComponentType Type;

  // What content says of it, if anything. What a discount spares stands in the words' first gap.
  void SetProduct(const AbstractStoreProduct& product, PlacementSize size);
  void SetProductValueCallout(ValueCalloutStoreProductFeatureCategory category, const std::string& text);

 private:
  PlacementSize m_size = PlacementSize::Small;
  Weak<ProductDisplayValueCalloutDisplay> m_ribbon;
};

}  // namespace mirrowen
