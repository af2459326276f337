/*
 * Lays shortcuts out from left to right and stacks a narrow, low one above a narrow one before it.
 * places() decides who stands where, and both heights() and place() build on it. The width
 * reported to the outside is m_seenEnd, which trails the true end m_end: place() finds a new end
 * and giveRoom() lets the seen one glide there.
 */
#include "board/screen/ShortcutLayout.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/World.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Fingerprint.h"

namespace mirrowen {

COMPONENT_TYPE(ShortcutLayout, LayoutGroup, (m_narrow, m_low, m_step))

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

std::vector<ShortcutLayout::Place> ShortcutLayout::places() const {
  std::vector<Place> places;
  float end = 0;
  bool hasRoomAbove = false;
  for (RectTransform* shortcut : members()) {
    const float width = widthsOf(*shortcut).preferred;
    // hasRoomAbove is left as it was, so two narrow shortcuts with an absent one between them
    // still share a place.
    if (width <= 0) {  // away for now
      places.push_back({shortcut, end, 0, false});
      continue;
    }
    // Right edges meet and the row grows no longer: after one of 150, a second of 140 gets x = 150
    // - 140 = 10 and end stays 150. A third starts a new place, for hasRoomAbove is false after an
    // upper one.
    const bool isAbove = hasRoomAbove && width <= m_narrow && extentOf(*shortcut).second <= m_low;
    places.push_back({shortcut, isAbove ? end - width : end, width, isAbove});
    if (!isAbove) end += width;
    hasRoomAbove = !isAbove && width <= m_narrow;
  }
  return places;
}

void ShortcutLayout::onEnabled() { m_openedAt = world().time.now; }

Lengths ShortcutLayout::widths() { return {m_seenEnd, m_seenEnd, 0}; }

Lengths ShortcutLayout::heights(float) {
  float height = 0;
  for (const Place& each : places())
    height = std::max(height, heightsOf(*each.shortcut, each.width).preferred);
  return {height, height, 0};
}

void ShortcutLayout::place(Vector2 size) {
  const RectTransform* below = nullptr;
  float end = 0;
  for (const Place& each : places()) {
    // What hangs from the upper card, like its time, stays clear of what stands on the lower one.
    const float step =
        each.isAbove ? std::max(m_step, extentOf(*below).second - extentOf(*each.shortcut).first) : 0;
    put(*each.shortcut, {each.x, -step}, {each.width, size.y});
    if (each.width > 0 && !each.isAbove) below = each.shortcut;
    end = std::max(end, each.x + each.width);
  }
  if (end != m_end) giveRoom(end);
}

void ShortcutLayout::giveRoom(float width) {
  // Those who take one gift after the other may tap once more than there are.
  constexpr float pause = 0.6f;
  constexpr double opening = 0.5;

  m_end = width;
  // Two tweens would both write m_seenEnd. The new one starts from wherever the old one had got
  // to.
  if (m_way) m_way->kill();
  // In the first half second after enabling, the row takes its width at once instead of sliding
  // in.
  if (world().time.now < m_openedAt + opening) {
    m_seenEnd = m_end;
    return;
  }
  m_way = tweenMember(world(), *this, m_seenEnd, m_end, 0.5f);
  // Growing starts at once; only shrinking waits.
  m_way->ease(Ease::InOutSine).delay(m_end < m_seenEnd ? pause : 0);
}

void ShortcutLayout::addSettings(Fingerprint& input) const {
  input.add(m_narrow);
  input.add(m_low);
  input.add(m_step);
  // What the parts reach decides both the stacking and the step, so it belongs to the input as
  // much as the three settings.
  for (const RectTransform* shortcut : members()) {
    const auto [lowest, highest] = extentOf(*shortcut);
    input.add(lowest);
    input.add(highest);
  }
}

}  // namespace mirrowen
