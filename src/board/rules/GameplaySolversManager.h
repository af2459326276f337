#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Makes what the rules of all boards share, and maps it.
class GameplaySolversManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  void Initialize() override;
};

}  // namespace mirrowen
