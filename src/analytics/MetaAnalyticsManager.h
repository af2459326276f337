#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Turns what the meta game and its boards tell each other into events for analytics.
class MetaAnalyticsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  void Initialize() override;
  void UnsubscribeFromEvents() override { m_listener.reset(); }

 private:
  Ref<Object> m_listener = make<Object>();
};

}  // namespace mirrowen
