#pragma once

#include "content/framework/CmsId.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class HintDefinition;

// What a tutorial can let the player have for nothing.
enum class TutorialPurchase : int32_t { TimerSkip, Energy, CallACustomer };

// In the meta game's context.
class ITutorialManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual bool IsTutorialCompleted(const CmsId& tutorial) const = 0;
  // The player has done by himself what the tutorial would have shown.
  virtual void SetTutorialCompleted(const CmsId& /*tutorial*/) {}
  virtual bool hasActiveTutorial() const { return false; }
  virtual bool IsFreePurchase(TutorialPurchase) const { return false; }
  // Points at something until the hint is hidden. False while a tutorial runs.
  virtual bool ShowHint(HintDefinition&) { return false; }
  virtual void HideHint() {}

 protected:
  ~ITutorialManager() = default;
};

}  // namespace mirrowen
