/*
 * Works out how much room rectangles ask for, and gives the members of a group their sizes and
 * places. Wishes come from below: widthsOf and heightsOf ask an object's sources, and a stack
 * among these asks its own members in turn. A stack settles widths before heights, because a
 * wrapped text is as high as its width makes it. arrange compares a fingerprint of the inputs and
 * calls place when it differs or when forced; place then hands each member to put. Places count
 * downward from the upper left corner until put turns them into anchored positions.
 */
#include "engine/canvas/Layout.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Fingerprint.h"

namespace engine {

COMPONENT_TYPE(LayoutElement,
               Component,
               (m_minWidth,
                m_minHeight,
                m_preferredWidth,
                m_preferredHeight,
                m_flexibleWidth,
                m_flexibleHeight,
                m_ignoreLayout))
COMPONENT_TYPE(SizeFitter, Component, (m_fitWidth, m_fitHeight))
COMPONENT_TYPE(LayoutGroup, Component, (m_padding, m_alignment))
COMPONENT_TYPE(StackLayout, LayoutGroup, (m_vertical, m_spacing, m_stretch))
COMPONENT_TYPE(GridLayout, LayoutGroup, (m_cellSize, m_spacing, m_columns))

namespace {

// Zero counts as a wish of its own; only a negative number leaves the value as it was.
void replace(float own, float& value) {
  if (own >= 0) value = own;
}

Lengths largest(Lengths a, const Lengths& b) {
  return {std::max(a.min, b.min), std::max(a.preferred, b.preferred), std::max(a.flexible, b.flexible)};
}

// Shares out room among those who ask for it.
std::vector<float> shared(float room, const std::vector<Lengths>& wishes) {
  Lengths sum;
  for (const Lengths& wish : wishes) {
    sum = {sum.min + wish.min, sum.preferred + wish.preferred, sum.flexible + wish.flexible};
  }
  // Only room beyond the preferred sum is shared by flexibility. With wishes of 50 to 100 and 50
  // to 200, the second with flexible 1, a room of 400 leaves 100, all for the second: 100 and 300.
  const float left = std::max(room - sum.preferred, 0.f);
  const float range = sum.preferred - sum.min;
  // Below the preferred sum each wish gets the same part of its way from min to preferred: in a
  // room of 250 the same two get 150 / 200 = 0.75 of it, 87.5 and 162.5. With less room than the
  // sum of minimums the part is 0 and the lengths overflow the room. Without a range it is 1,
  // which avoids a division by zero.
  const float part = range > 0 ? std::clamp((room - sum.min) / range, 0.f, 1.f) : 1;
  std::vector<float> lengths;
  for (const Lengths& wish : wishes) {
    const float extra = sum.flexible > 0 ? left * wish.flexible / sum.flexible : 0;
    lengths.push_back(wish.min + (wish.preferred - wish.min) * part + extra);
  }
  return lengths;
}

}  // namespace

Lengths widthsOf(RectTransform& rect) {
  const RectTransform::Parts& parts = rect.parts();
  Lengths lengths;
  for (LayoutSource* source : parts.sources) lengths = largest(lengths, source->widths());
  // The own size is asked for, not the present one: a size that a group gave would otherwise come
  // back to it as the child's wish.
  if (parts.sources.empty()) lengths.preferred = rect.ownSize().x;
  if (const LayoutElement* own = parts.element) {
    replace(own->m_minWidth, lengths.min);
    replace(own->m_preferredWidth, lengths.preferred);
    replace(own->m_flexibleWidth, lengths.flexible);
  }
  // A minimum may exceed the preferred length, for instance when an element sets only the minimum.
  // Sharing and clamping count on min being the smaller.
  lengths.preferred = std::max(lengths.preferred, lengths.min);
  return lengths;
}

// The width must be the one that the rectangle is going to have, since sources such as a wrapped
// label derive their height from it.
Lengths heightsOf(RectTransform& rect, float width) {
  const RectTransform::Parts& parts = rect.parts();
  Lengths lengths;
  for (LayoutSource* source : parts.sources) lengths = largest(lengths, source->heights(width));
  if (parts.sources.empty()) lengths.preferred = rect.ownSize().y;
  if (const LayoutElement* own = parts.element) {
    replace(own->m_minHeight, lengths.min);
    replace(own->m_preferredHeight, lengths.preferred);
    replace(own->m_flexibleHeight, lengths.flexible);
  }
  lengths.preferred = std::max(lengths.preferred, lengths.min);
  return lengths;
}

RectTransform& LayoutGroup::rect() const { return needRect(object()); }

std::vector<RectTransform*> LayoutGroup::members() const {
  std::vector<RectTransform*> members;
  for (const Ref<SceneObject>& child : object().children()) {
    RectTransform* rect = child->activeSelf() ? rectOf(*child) : nullptr;
    if (!rect) continue;
    const LayoutElement* element = rect->parts().element;
    if (!element || !element->m_ignoreLayout) members.push_back(rect);
  }
  return members;
}

void LayoutGroup::put(RectTransform& child, Vector2 at, Vector2 size) {
  // The size goes first, because giveSize still reads the old one through the anchors, which the
  // next line replaces.
  child.giveSize(size);
  child.m_anchorMin = child.m_anchorMax = {0, 1};
  // Both anchors now stand at the parent's upper left corner and y points upward, so the way down
  // is negative. A child of 100 by 40 with a central pivot, put at (10, 20), gets the position
  // (60, -40).
  child.m_anchoredPosition = {at.x + size.x * child.m_pivot.x, -at.y - size.y * (1 - child.m_pivot.y)};
}

Vector2 LayoutGroup::aligned(Vector2 size, Vector2 content) const {
  // Turns a column or row of the anchor, 0 to 2, into the share of free room before the content:
  // 0, a half or 1. In a width of 200 with 10 of padding on both sides, a centred content of 100
  // begins at 10 + 80 / 2 = 50. Content that is too large makes the free room negative and sticks
  // out, when centred by the same length at both ends.
  const auto part = [](int place) { return float(place) / 2; };
  const float free_x = size.x - m_padding.x - m_padding.z - content.x;
  const float free_y = size.y - m_padding.y - m_padding.w - content.y;
  return {m_padding.x + free_x * part(int(m_alignment) % 3),
          m_padding.y + free_y * part(int(m_alignment) / 3)};
}

// Hashes what an arrangement depends on. The members' addresses go in as well, so a new, missing
// or reordered child counts as a change even when the wishes stay equal.
uint64_t LayoutGroup::input() const {
  const Vector2 size = rect().size();
  Fingerprint input;
  for (const float number : {size.x, size.y, m_padding.x, m_padding.y, m_padding.z, m_padding.w})
    input.add(number);
  input.add(uint64_t(m_alignment));
  addSettings(input);
  for (RectTransform* member : members()) {
    input.add(member);
    // One that was in a pool meanwhile has its template's place again.
    for (const float number : {member->m_anchorMin.x, member->m_anchorMin.y}) input.add(number);
    for (const Lengths& wish : {widthsOf(*member), heightsOf(*member, member->size().x)}) {
      for (const float number : {wish.min, wish.preferred, wish.flexible}) input.add(number);
    }
  }
  return input.value;
}

void LayoutGroup::arrange(bool force) {
  if (!force && input() == m_lastInput) return;
  place(rect().size());
  // Texts that have got another width want another height.
  m_lastInput = input();
}

void StackLayout::addSettings(Fingerprint& input) const {
  input.add(m_spacing);
  // Packs both switches into one number from 0 to 3, with a bit for each.
  input.add(uint64_t(m_vertical + 2 * m_stretch));
}

// The members one behind the other, with gaps in between.
static Lengths inLine(const std::vector<Lengths>& wishes, float spacing) {
  Lengths sum;
  for (const Lengths& wish : wishes) {
    sum = {sum.min + wish.min, sum.preferred + wish.preferred, sum.flexible + wish.flexible};
  }
  // Three members with a spacing of 10 have two gaps, so 20. Gaps cannot shrink, hence they are
  // part of the minimum too. An empty list must not reach the subtraction, which would wrap
  // around.
  const float gaps = wishes.empty() ? 0 : spacing * float(wishes.size() - 1);
  return {sum.min + gaps, sum.preferred + gaps, sum.flexible};
}

Lengths StackLayout::widths() {
  std::vector<Lengths> wishes;
  Lengths most;
  for (RectTransform* member : members()) {
    wishes.push_back(widthsOf(*member));
    most = largest(most, wishes.back());
  }
  // Along a row the wishes add up; across a column the largest one counts. heights does the same
  // with the axes swapped.
  if (!m_vertical) most = inLine(wishes, m_spacing);
  const float padding = m_padding.x + m_padding.z;
  return {most.min + padding, most.preferred + padding, most.flexible};
}

Lengths StackLayout::heights(float width) {
  const std::vector<RectTransform*> children = members();
  // The same widths that place will use, so that the height asked for here fits the later
  // arrangement.
  const std::vector<float> wide = memberWidths(children, width);
  std::vector<Lengths> wishes;
  Lengths most;
  for (size_t i = 0; i < children.size(); ++i) {
    wishes.push_back(heightsOf(*children[i], wide[i]));
    most = largest(most, wishes.back());
  }
  if (m_vertical) most = inLine(wishes, m_spacing);
  const float padding = m_padding.y + m_padding.w;
  return {most.min + padding, most.preferred + padding, most.flexible};
}

// Walks down the rows at their preferred heights to the one that the limit cuts. With rows of 100,
// a spacing of 10 and no padding, a height of 215 ends in the gap after the second row and gives
// 210. At 230 only 10 of the third row would show, less than a fifth, so it is 210 again; at 260
// enough shows and 260 is returned.
float StackLayout::endOfRows(float width, float height) {
  constexpr float sliver = 0.2f;
  const std::vector<RectTransform*> children = members();
  const std::vector<float> wide = memberWidths(children, width);
  float end = 0, top = m_padding.y;
  for (size_t i = 0; i < children.size(); ++i) {
    // What glows reaches into the gap above it.
    if (top >= height) return end;
    const float high = heightsOf(*children[i], wide[i]).preferred;
    if (top + high > height) {
      // A column that has no look of its own is only there for the rows in it.
      auto* inner = dynamic_cast<StackLayout*>(children[i]->parts().layout);
      if (inner && inner->m_vertical && children[i]->parts().graphics.empty())
        return top + inner->endOfRows(wide[i], height - top);
      return height - top < high * sliver ? end : height;
    }
    end = top + high;
    top = end + m_spacing;
  }
  return height;
}

std::vector<float> StackLayout::memberWidths(const std::vector<RectTransform*>& children, float width) const {
  const float room = width - m_padding.x - m_padding.z;
  std::vector<Lengths> wishes;
  for (RectTransform* child : children) wishes.push_back(widthsOf(*child));
  // A row shares what is left after the gaps. Treating no members as one keeps the unsigned count
  // from wrapping below zero.
  if (!m_vertical) return shared(room - m_spacing * float(std::max<size_t>(wishes.size(), 1) - 1), wishes);
  std::vector<float> widths;
  for (const Lengths& wish : wishes) {
    // In a column the members do not compete, so each is fitted to the full room alone. The upper
    // bound is raised to the minimum because std::clamp needs its bounds in order; a minimum wider
    // than the room wins.
    widths.push_back(m_stretch || wish.flexible > 0
                         ? room
                         : std::clamp(wish.preferred, wish.min, std::max(room, wish.min)));
  }
  return widths;
}

void StackLayout::place(Vector2 size) {
  const std::vector<RectTransform*> children = members();
  const std::vector<float> wide = memberWidths(children, size.x);
  const float room = size.y - m_padding.y - m_padding.w;
  std::vector<Lengths> wishes;
  for (size_t i = 0; i < children.size(); ++i) wishes.push_back(heightsOf(*children[i], wide[i]));
  std::vector<float> high;
  if (m_vertical) {
    // Heights are shared only along a column. In a row, below, each member is fitted to the room
    // by itself, as memberWidths does across a column.
    high = shared(room - m_spacing * float(std::max<size_t>(wishes.size(), 1) - 1), wishes);
  } else {
    for (const Lengths& wish : wishes) {
      high.push_back(m_stretch || wish.flexible > 0
                         ? room
                         : std::clamp(wish.preferred, wish.min, std::max(room, wish.min)));
    }
  }

  const std::vector<float>& along = m_vertical ? high : wide;
  float total = m_spacing * float(std::max<size_t>(children.size(), 1) - 1);
  for (const float length : along) total += length;
  // Only the part along the stack is used from this; the other direction depends on each member's
  // size and is aligned in the loop. When flexible members have taken up the free room, the start
  // is just the padding.
  const Vector2 start = aligned(size, m_vertical ? Vector2{0, total} : Vector2{total, 0});
  float at = m_vertical ? start.y : start.x;
  for (size_t i = 0; i < children.size(); ++i) {
    const Vector2 own{wide[i], high[i]};
    const Vector2 place = aligned(size, own);
    put(*children[i], m_vertical ? Vector2{place.x, at} : Vector2{at, place.y}, own);
    at += along[i] + m_spacing;
  }
}

void GridLayout::addSettings(Fingerprint& input) const {
  for (const float number : {m_cellSize.x, m_cellSize.y, m_spacing.x, m_spacing.y}) input.add(number);
  input.add(uint64_t(m_columns));
}

int GridLayout::columns(float width, int count) const {
  // A row has one gap less than cells, so one spacing is added before dividing: a width of 320
  // with cells of 100 and gaps of 10 gives 330.01 / 110, so 3. The small extra keeps rounding from
  // losing a column that fits exactly.
  const float room = width - m_padding.x - m_padding.z + m_spacing.x + 0.01f;
  const int fitting = m_columns > 0 ? m_columns : int(room / std::max(m_cellSize.x + m_spacing.x, 1.f));
  // At least 1, because callers divide by the result, and no more than there are members, so that
  // a short single row is aligned by its real width.
  return std::clamp(fitting, 1, std::max(count, 1));
}

// The gap after the last cell is taken off again: three cells of 100 with gaps of 10 make 330 - 10
// = 320. A count of 0 gives 0, which the callers use for the axis that they do not need.
Vector2 GridLayout::sizeOf(int columns, int rows) const {
  return {float(columns) * (m_cellSize.x + m_spacing.x) - (columns > 0 ? m_spacing.x : 0),
          float(rows) * (m_cellSize.y + m_spacing.y) - (rows > 0 ? m_spacing.y : 0)};
}

Lengths GridLayout::widths() {
  const int count = int(members().size());
  const float padding = m_padding.x + m_padding.z;
  // A fixed number of columns leaves no choice, so minimum and preferred are equal. Otherwise one
  // cell is the least and a single row of all members is preferred.
  const int least = m_columns > 0 ? std::min(m_columns, count) : std::min(1, count);
  const int most = m_columns > 0 ? least : count;
  return {sizeOf(least, 0).x + padding, sizeOf(most, 0).x + padding, 0};
}

Lengths GridLayout::heights(float width) {
  const int count = int(members().size()), across = columns(width, count);
  // The division rounds up: 7 members in 3 columns give 9 / 3 = 3 rows.
  const float height = sizeOf(0, (count + across - 1) / across).y + m_padding.y + m_padding.w;
  return {height, height, 0};
}

void GridLayout::place(Vector2 size) {
  const std::vector<RectTransform*> children = members();
  const int count = int(children.size()), across = columns(size.x, count);
  const Vector2 start = aligned(size, sizeOf(across, (count + across - 1) / across));
  // What stands in the middle has the rest of its last row there, too.
  const int rest = count % across;
  // Counted in cells: with 7 members in 3 columns one is left over and moves by (3 - 1) / 2 = 1,
  // into the middle column. Two left over move by half a cell.
  const float indent = rest > 0 && m_alignment == Anchor::MiddleCenter ? float(across - rest) / 2 : 0;
  for (int i = 0; i < count; ++i) {
    const Vector2 cell{float(i % across) + (i >= count - rest ? indent : 0), float(i / across)};
    put(*children[size_t(i)],
        {start.x + cell.x * (m_cellSize.x + m_spacing.x), start.y + cell.y * (m_cellSize.y + m_spacing.y)},
        m_cellSize);
  }
}

}  // namespace engine
