/*
 * Takes the content's preferred height at the given width while it fits under `m_maxHeight`, and
 * otherwise cuts at that limit or where a vertical stack ends its rows.
 */
#include "engine/canvas/ScrollFit.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"

namespace engine {

COMPONENT_TYPE(ScrollFit, Component, (m_maxHeight, m_avoidsSlivers))

Lengths ScrollFit::heights(float width) {
  const auto* view = object().find<ScrollView>();
  if (!view || !view->m_content) return {};
  const float content = heightsOf(*view->m_content, width).preferred;
  if (content <= m_maxHeight) return {.preferred = content};
  // Null for no layout or one of another kind; then the plain limit holds.
  auto* column = m_avoidsSlivers ? dynamic_cast<StackLayout*>(view->m_content->parts().layout) : nullptr;
  return {.preferred = column && column->m_vertical ? column->endOfRows(width, m_maxHeight) : m_maxHeight};
}

}  // namespace engine
