#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Something that lasts for a while, an event for example, and offers can last as long as.
class IStoreDurationContext {
 public:
  virtual DateTime GetStartDate() const = 0;
  virtual DateTime GetEndDate() const = 0;

 protected:
  ~IStoreDurationContext() = default;
};

}  // namespace mirrowen
