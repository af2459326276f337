#pragma once

#include "foundation/InjectionContext.h"
#include "content/framework/CmsId.h"

namespace mirrowen {

// In the meta game's context.
class ITutorialManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual bool IsTutorialCompleted(const CmsId& tutorial) const = 0;

 protected:
  ~ITutorialManager() = default;
};

}  // namespace mirrowen
