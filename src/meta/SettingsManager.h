#pragma once

#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Whether the button of the settings wears a badge: there is an answer from support, or the player doesn't
// know yet that progress can be kept with an account.
class SettingsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override { onBreadcrumbCheckUpdate.clear(); }

  // The badge has come or gone.
  Event<> onBreadcrumbCheckUpdate;

  bool ShouldShowNotificationBadge() const {
    return ShouldIndicateIdentityLinkage() || ShouldIndicateCustomerSupportStateChange();
  }
  bool ShouldIndicateIdentityLinkage() const;
  // Somebody has answered.
  bool ShouldIndicateCustomerSupportStateChange() const;
  void EvaluateConditions();

 private:
  bool m_previousShouldShowBadge = false;
};

}  // namespace mirrowen
