#pragma once

#include "foundation/InjectionContext.h"
namespace mirrowen {

class ShopItemDefinition;

// The upgrades of the town that the player has bought. In the meta game's context.
class IItemShopManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual bool IsItemPurchased(const ShopItemDefinition& item) const = 0;

 protected:
  ~IItemShopManager() = default;
};

}  // namespace mirrowen
