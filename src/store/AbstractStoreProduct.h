#pragma once

#include <optional>

#include "engine/Event.h"
#include "store/IStoreManager.h"

namespace mirrowen {

// A product as the store offers it now.
class AbstractStoreProduct : public Object {
 public:
  Event<> OnStateChanged;

  virtual bool IsActive() const = 0;
  // None when it can be bought without a limit.
  virtual std::optional<StoreStock> stock() const = 0;
};

}  // namespace mirrowen
