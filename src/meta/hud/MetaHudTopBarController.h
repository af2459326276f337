#pragma once

#include "foundation/InjectionContext.h"
#include "meta/hud/HudElement.h"
#include "meta/hud/PopupHudHider.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

// The counters along the upper edge, over the town, the board and most popups. Whatever is given and has no
// better place flies here.
class MetaHudTopBarController final : public HudElement, public IFlyTarget {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  SceneObject& GetTarget() override { return object(); }

 protected:
  void DoPlace() override;

 private:
  Ref<TopBarPopupHudHider> m_uiHider;
};

}  // namespace mirrowen
