#pragma once

#include "ui/framework/UIContext.h"

namespace mirrowen {

class IStoreProduct;

// Is about a product of the store, and available as long as the product is offered and in stock.
class UIPurchaseContext final : public UIContext {
 public:
  static const ComponentType Type;

  void SetTarget(Object* target) override;
  bool IsTargetRequired() const override { return true; }

 protected:
  void AttachTargetListeners() override;
  void RemoveTargetListeners() override { stopListening(); }

 private:
  IStoreProduct* product() const;
};

}  // namespace mirrowen
