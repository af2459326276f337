#pragma once

#include "ui/framework/AnimatedLayerElement.h"
#include "ui/framework/MoravelBackButtonController.h"

namespace mirrowen {

// Takes the player from a board back to the town. Its badge says that the story can go on there.
class GridBackToMetaButtonController final : public AnimatedLayerElement, public IBackButtonClosable {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_badgeIndicator;

  void OnButtonPress() { CloseCore(); }
  void Close() override;

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  void CloseCore();
  void showBadge();
};

}  // namespace mirrowen
