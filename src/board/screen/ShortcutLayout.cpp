#include "board/screen/ShortcutLayout.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/canvas/RectTransform.h"
#include "engine/draw/Fingerprint.h"

namespace mirrowen {

COMPONENT_TYPE(ShortcutLayout, LayoutGroup, (m_narrow, m_low, m_step, m_before, m_least))

// From the lowest to the highest part of what is in a shortcut's place, counted from its lower edge.
static std::pair<float, float> extentOf(const RectTransform& place) {
  std::pair<float, float> extent{std::numeric_limits<float>::max(), 0};
  for (const Ref<SceneObject>& shortcut : place.object().children()) {
    for (const Ref<SceneObject>& part : shortcut->children()) {
      const RectTransform* rect = part->activeSelf() ? rectOf(*part) : nullptr;
      if (!rect || rect->m_anchorMin.y != 0 || rect->m_anchorMax.y != 0) continue;
      extent = {std::min(extent.first, rect->offsetMin().y), std::max(extent.second, rect->offsetMax().y)};
    }
  }
  return extent;
}

float ShortcutLayout::start() const {
  return m_before ? std::max(m_least - widthsOf(*m_before).preferred, 0.f) : 0;
}

std::vector<ShortcutLayout::Place> ShortcutLayout::places() const {
  std::vector<Place> places;
  float end = start();
  bool hasRoomAbove = false;
  for (RectTransform* shortcut : members()) {
    const float width = widthsOf(*shortcut).preferred;
    if (width <= 0) {  // away for now
      places.push_back({shortcut, end, 0, false});
      continue;
    }
    const bool isAbove = hasRoomAbove && width <= m_narrow && extentOf(*shortcut).second <= m_low;
    places.push_back({shortcut, isAbove ? end - width : end, width, isAbove});
    if (!isAbove) end += width;
    hasRoomAbove = !isAbove && width <= m_narrow;
  }
  return places;
}

Lengths ShortcutLayout::widths() {
  float end = start();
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
  const RectTransform* below = nullptr;
  for (const Place& each : places()) {
    // What hangs from the upper card, like its time, stays clear of what stands on the lower one.
    const float step =
        each.isAbove ? std::max(m_step, extentOf(*below).second - extentOf(*each.shortcut).first) : 0;
    put(*each.shortcut, {each.x, -step}, {each.width, size.y});
    if (each.width > 0 && !each.isAbove) below = each.shortcut;
  }
}

void ShortcutLayout::addSettings(Fingerprint& input) const {
  input.add(m_narrow);
  input.add(m_low);
  input.add(m_step);
  input.add(start());
  for (const RectTransform* shortcut : members()) {
    const auto [lowest, highest] = extentOf(*shortcut);
    input.add(lowest);
    input.add(highest);
  }
}

}  // namespace mirrowen
