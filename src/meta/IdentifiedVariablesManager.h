#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Lets what features change about the content's values hold while the meta game runs, and conditions look
// again whenever that changes.
class IdentifiedVariablesManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;
};

}  // namespace mirrowen
