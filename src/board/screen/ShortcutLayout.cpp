#include "board/screen/ShortcutLayout.h"

#include <algorithm>

#include "engine/canvas/RectTransform.h"
#include "engine/draw/Fingerprint.h"

namespace mirrowen {

COMPONENT_TYPE(ShortcutLayout, LayoutGroup, (m_narrow, m_step, m_least))

std::vector<ShortcutLayout::Place> ShortcutLayout::places() const {
  std::vector<Place> places;
  float end = 0;
  bool hasRoomAbove = false;
  for (RectTransform* shortcut : members()) {
    const float width = widthsOf(*shortcut).preferred;
    if (width <= 0) {  // away for now
      places.push_back({shortcut, end, 0, false});
      continue;
    }
    const bool isAbove = hasRoomAbove && width <= m_narrow;
    places.push_back({shortcut, isAbove ? end - width : end, width, isAbove});
    if (!isAbove) end += width;
    hasRoomAbove = !isAbove && width <= m_narrow;
  }
  return places;
}

Lengths ShortcutLayout::widths() {
  float end = m_least;
  for (const Place& each : places()) end = std::max(end, each.x + each.width);
  return {end, end, 0};
}

Lengths ShortcutLayout::heights(float) {
  float height = 0;
  for (const Place& each : places())
    height = std::max(height, heightsOf(*each.shortcut, each.width).preferred);
  return {height, height, 0};
}

void ShortcutLayout::place(Vector2 size) {
  for (const Place& each : places()) {
    put(*each.shortcut, {each.x, each.isAbove ? -m_step : 0}, {each.width, size.y});
  }
}

void ShortcutLayout::addSettings(Fingerprint& input) const {
  input.add(m_narrow);
  input.add(m_step);
}

}  // namespace mirrowen
