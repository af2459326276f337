#pragma once

#include <vector>

namespace mirrowen {

class AbstractStoreProductDefinition;

// Content that other products are shown under.
class IProductListBuilder {
 public:
  // Null for a product that the content does not hold.
  virtual std::vector<AbstractStoreProductDefinition*> GetChildProducts() const = 0;

 protected:
  ~IProductListBuilder() = default;
};

}  // namespace mirrowen
