#include "engine/canvas/ScrollFit.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"

namespace engine {

COMPONENT_TYPE(ScrollFit, Component, (m_maxHeight))

Lengths ScrollFit::heights(float width) {
  const auto* view = object().find<ScrollView>();
  if (!view || !view->m_content) return {};
  const float content = heightsOf(*view->m_content, width).preferred;
  return {.preferred = std::min(content, m_maxHeight)};
}

}  // namespace engine
