#pragma once

namespace mirrowen {

class VeskTableItem;

// A row that starts from another one and says only what is different.
class IVeskTableItemInheritance {
 public:
  virtual VeskTableItem* GetBaseItem() const = 0;

 protected:
  ~IVeskTableItemInheritance() = default;
};

}  // namespace mirrowen
