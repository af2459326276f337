#pragma once

#include "foundation/InjectionContext.h"
namespace mirrowen {

// Knows when the player has seen all there is of the story. In the meta game's context.
class IEndOfContentManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual bool IsAtEndOfContent() const = 0;
  virtual bool IsAtEndOfContentDay() const = 0;

 protected:
  ~IEndOfContentManager() = default;
};

}  // namespace mirrowen
