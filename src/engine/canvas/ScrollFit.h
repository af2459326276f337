#pragma once

#include "engine/canvas/Layout.h"

namespace engine {

// Beside a scroll view that stands in a column: it is as high as its content, up to so much. What is longer
// scrolls.
class ScrollFit final : public Component, public LayoutSource {
 public:
  static const ComponentType Type;

  float m_maxHeight = 600;
  // Little of a next row is left out. Not where its upper end already says what it is.
  bool m_avoidsSlivers = true;

  Lengths widths() override { return {}; }
  Lengths heights(float width) override;
};

}  // namespace engine
