#pragma once

#include "foundation/ModuleTask.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

class PopupInstance;

// Covers popups while what they are about can't be used. Whoever closes it leaves the popup below, too.
class AbstractContextOverlay : public PopupBase {
 public:
  static const ComponentType Type;

  virtual bool IsNeededFor(const PopupBase& popup) const = 0;
  // Follows the popup that it covers.
  virtual void ShowForUIContextElement(BaseLayerElement& element) = 0;
};

// Has all overlays that content names ready, and looks at each popup that comes up.
class ContextOverlaysTask final : public IModuleTask, public ISecondaryConstructTask, public IExitTask {
 public:
  void SecondaryConstruct() override;
  void Exit() override;

 private:
  void look(PopupBase& popup) const;

  std::vector<Ref<PopupInstance>> m_overlays;
};

}  // namespace mirrowen
