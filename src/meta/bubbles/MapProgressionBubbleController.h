#pragma once

#include "meta/bubbles/BubbleController.h"

namespace mirrowen {

// Where the story goes on: what the next task costs, and how much of it the player has. It glows when that is
// enough. Somebody who only wants to talk takes nothing for it.
class MapProgressionBubbleController final : public BubbleController {
 public:
  static const ComponentType Type;

  // Glows and hops.
  Weak<SceneObject> m_active;
  Weak<Label> m_starCostLabel;
  // One of them is there.
  Weak<SceneObject> m_price, m_talk;

 protected:
  void DoPlace() override;
  void DoShow() override;
  void OnButtonClicked() override;

 private:
  void SetupForState();
};

}  // namespace mirrowen
