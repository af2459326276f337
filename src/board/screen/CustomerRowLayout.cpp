/*
 * Lays customers out from left to right and lets those whose place has changed glide there. A
 * layout pass works out where each one belongs but puts them where they are seen now; the update
 * of each frame then closes the gap. Both share the list of guests, which remembers the two
 * positions between passes.
 */
#include "board/screen/CustomerRowLayout.h"

#include <algorithm>
#include <cmath>

#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "engine/World.h"
#include "engine/draw/Fingerprint.h"

namespace mirrowen {

COMPONENT_TYPE(CustomerRowLayout, LayoutGroup, (m_spacing, m_leftAfterSecond))

// What somebody pays hangs from the card, and is no wider.
static float widthOf(RectTransform& customer) {
  const auto* const item = customer.object().find<MergerUIGoalsCustomerItem>();
  RectTransform* const pay = item && item->m_rewardsContainer ? rectOf(*item->m_rewardsContainer) : nullptr;
  return std::max(widthsOf(customer).preferred, pay ? widthsOf(*pay).preferred : 0);
}

const CustomerRowLayout::Guest* CustomerRowLayout::find(const RectTransform& customer) const {
  const auto found =
      std::ranges::find_if(m_guests, [&](const Guest& guest) { return guest.customer.get() == &customer; });
  return found == m_guests.end() ? nullptr : &*found;
}

float CustomerRowLayout::wayLeft(const RectTransform& customer) const {
  const Guest* const guest = find(customer);
  // Positive if the customer still has to move right. One that isn't in the row has no way left.
  return guest ? guest->place - guest->seenAt : 0;
}

Lengths CustomerRowLayout::widths() {
  float end = m_padding.x + m_padding.z;
  const std::vector<RectTransform*> customers = members();
  for (RectTransform* customer : customers) end += widthOf(*customer);
  // The check for an empty row also keeps the unsigned size() - 1 from wrapping round.
  if (!customers.empty()) end += m_spacing * float(customers.size() - 1);
  return {end, end, 0};
}

Lengths CustomerRowLayout::heights(float) {
  float height = 0;
  for (RectTransform* customer : members())
    height = std::max(height, heightsOf(*customer, widthOf(*customer)).preferred);
  height += m_padding.y + m_padding.w;
  return {height, height, 0};
}

void CustomerRowLayout::place(Vector2 size) {
  std::vector<Guest> guests;
  float x = m_padding.x;
  for (RectTransform* customer : members()) {
    const float width = widthOf(*customer);
    // Looks in the list of the last pass, which is why the new one is built apart and moved in at
    // the end.
    const Guest* const known = find(*customer);
    // Who has just come is there at once.
    guests.push_back({Weak(customer), x, known ? known->seenAt : x});
    put(*customer, {guests.back().seenAt, m_padding.y}, {width, size.y - m_padding.y - m_padding.w});
    x += width + m_spacing;
  }
  m_guests = std::move(guests);
}

void CustomerRowLayout::update() {
  // Raising to the power of the frame time makes the speed independent of the frame rate. With
  // 0.00001 and 0.2 seconds a tenth is left, so 200 becomes 20.
  const float left = std::pow(m_leftAfterSecond, float(world().time.delta));
  for (Guest& guest : m_guests) {
    if (guest.seenAt == guest.place || !guest.customer) continue;
    const float way = (guest.place - guest.seenAt) * left;
    guest.seenAt = std::abs(way) < 0.5f ? guest.place : guest.place - way;
    // seenAt is the left edge, while the anchored position refers to the pivot.
    guest.customer->m_anchoredPosition.x =
        guest.seenAt + guest.customer->size().x * guest.customer->m_pivot.x;
  }
}

// The walking speed isn't added, as it doesn't change where anybody belongs.
void CustomerRowLayout::addSettings(Fingerprint& input) const {
  input.add(m_spacing);
  for (RectTransform* customer : members()) input.add(widthOf(*customer));
}

}  // namespace mirrowen
