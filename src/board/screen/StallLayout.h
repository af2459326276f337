#pragma once

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Shares out what a screen is higher than the lowest: first the cells grow, then the customers get more sky,
// and the panel below more room. All stays in its place on a screen of 1080 x 1920.
class StallLayout final : public Component {
 public:
  static const ComponentType Type;

  // The sky and the sea, the wood of the counter, those who wait, the cells, and what lies below them.
  Weak<RectTransform> m_shelf, m_counter, m_customers, m_grid, m_panel;

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void arrange();
};

}  // namespace mirrowen
