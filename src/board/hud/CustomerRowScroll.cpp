/*
 * Measures where cards lie in a scrolling row and moves the row to show them whole. Distances are
 * counted from the row's left edge and become a share from 0 to 1 only when handed to the view.
 * While the row is at its start, update() follows that start as cards come and go. A drag or a
 * scroll to a value ends this; Reset(), or a ScrollTo() that leads to the start, brings it back.
 */
#include "board/hud/CustomerRowScroll.h"

#include <algorithm>
#include <cmath>

#include "board/hud/CoreDeeplinkController.h"
#include "board/screen/CustomerRowLayout.h"
#include "engine/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ScrollView.h"
#include "ui/effects/ScrollUtilities.h"

namespace mirrowen {

COMPONENT_TYPE(CustomerRowScroll, Component, (m_customers))

ScrollView& CustomerRowScroll::view() const { return *object().find<ScrollView>(); }

// Where somebody is hidden before the first card, that isn't cut off.
void CustomerRowScroll::onCreated() {
  view().scrolled.add(*this, [this](Vector2) {
    // The fade grows with the offset: none at 0, 10 at 10, and no more than 32 further on.
    if (Mask* mask = object().find<Mask>()) mask->m_fadeIn = std::clamp(offset(), 0.f, 32.f);
  });
}

bool CustomerRowScroll::isMoving() const { return m_tween && m_tween->running(); }

float CustomerRowScroll::hiddenWidth() const {
  // A row of 1000 in a view of 600 hides 400. A row that fits hides 0, never less.
  return std::max(view().m_content->size().x - view().viewport().size().x, 0.f);
}

float CustomerRowScroll::offset() const { return view().normalizedPosition().x * hiddenWidth(); }

// The hammer stands beside the row.
std::vector<AbstractCoreDeeplinkItem*> CustomerRowScroll::shortcuts() const {
  std::vector<AbstractCoreDeeplinkItem*> items;
  const auto* all = object().findAbove<CoreDeeplinkController>();
  if (!all) return items;
  for (const DeeplinkPlaceholder* place : all->GetAllDeeplinks()) {
    AbstractCoreDeeplinkItem* const item = place->deeplinkItem();
    if (item && item->isShown() && item->object().findAbove<ScrollView>()) items.push_back(item);
  }
  return items;
}

std::pair<float, float> CustomerRowScroll::edgesOf(const AbstractMergerUIGoalsItem& card) const {
  RectTransform& row = *view().m_content;
  const auto corners = needRect(card.object()).worldCorners();
  const auto fromStart = [&](const Vector3& corner) {
    // Taking off the rect's own x puts the left edge at 0, wherever the pivot is.
    return row.toLocal({corner.x, corner.y}).x - row.rect().x;
  };
  // Who is still on the way is looked for where they are going.
  const float way = m_customers->wayLeft(needRect(card.object()));
  return {fromStart(corners[0]) + way, fromStart(corners[2]) + way};
}

bool CustomerRowScroll::isSeenFrom(float offset, const AbstractMergerUIGoalsItem& card) const {
  const auto edges = edgesOf(card);
  // Both edges have to be inside, so a card wider than the view is never seen.
  return edges.first >= offset && edges.second <= offset + view().viewport().size().x;
}

bool CustomerRowScroll::Sees(const AbstractMergerUIGoalsItem& card) const {
  return isSeenFrom(offset(), card);
}

float CustomerRowScroll::wholeCardNear(float wanted, float from, float to) const {
  constexpr float margin = 24;  // for the light around a card, of which shortcuts bring half
  std::vector<float> starts{0};
  for (const Ref<SceneObject>& customer : m_customers->object().children()) {
    if (const auto* card = customer->find<AbstractMergerUIGoalsItem>())
      starts.push_back(edgesOf(*card).first - margin);
  }
  for (const AbstractCoreDeeplinkItem* item : shortcuts())
    starts.push_back(edgesOf(*item).first - margin / 2);
  // With starts at 0, 150 and 230 and 200 wanted, 230 wins, unless the range ends before it. If no
  // start is left, the wanted offset is returned as it is.
  std::erase_if(starts, [&](float start) { return start < from || start > to; });
  const auto nearest = std::ranges::min_element(starts, {}, [&](float x) { return std::abs(x - wanted); });
  return nearest == starts.end() ? wanted : *nearest;
}

float CustomerRowScroll::findStart() const {
  constexpr float most = 0.4f;
  const float before = needRect(m_customers->object()).offsetMin().x;
  // Shortcuts may take 0.4 of the view. In a view of 1000, 700 of them are 300 too many; up to 400
  // the row starts at 0.
  const float tooMany = before - view().viewport().size().x * most;
  if (tooMany <= 0) return 0;
  // What can be taken stays in sight.
  float last = before;
  for (const AbstractCoreDeeplinkItem* item : shortcuts()) {
    // A reward that begins at 100 keeps the start from going beyond 100, however many shortcuts
    // that leaves in view.
    if (item->hasReward()) last = std::min(last, edgesOf(*item).first);
  }
  return std::min(wholeCardNear(tooMany, 0, last), hiddenWidth());
}

// Whatever has come or gone before them, the first customers stay in sight.
void CustomerRowScroll::update() {
  if (view().isDragged()) m_isAtStart = false;
  const float start = findStart();
  // The new start is stored even when the row has been moved away, but only a changed start moves
  // the row. So a scroll on its way to the start isn't disturbed.
  if (std::exchange(m_start, start) == start || !m_isAtStart) return;
  view().setNormalizedPosition({start / std::max(hiddenWidth(), 1.f), 1});
}

void CustomerRowScroll::Reset() {
  view().setNormalizedPosition({0, 1});
  // If the real start lies further on, the next update() notices the difference and moves there.
  m_start = 0;
  m_isAtStart = true;
}

void CustomerRowScroll::ScrollTo(const AbstractMergerUIGoalsItem* card, float delay, float duration) {
  // Edges and widths are read right below, so cards that have just come need their places first.
  needRect(*object().parent()).layOutNow();
  const float start = findStart(), hidden = hiddenWidth();
  if (hidden <= 0) return;  // all are in sight, or nobody has a place yet
  float to = start;
  if (card) {
    // Who is in sight already, or beside the row, moves nothing.
    if (Sees(*card) || card->object().findAbove<ScrollView>() != &view()) return;
    // A card that can be seen from the start brings the row back there instead of into the middle.
    if (!isSeenFrom(start, *card)) {
      const float visible = view().viewport().size().x;
      const auto edges = edgesOf(*card);
      // A card from 900 to 1100 in a view of 600 is centred at 700. The search around it runs from
      // 500 to 900, where the card is still whole.
      const float middle = std::clamp((edges.first + edges.second - visible) * 0.5f, 0.f, hidden);
      to = wholeCardNear(middle, edges.second - visible, std::min(edges.first, hidden));
    }
  }
  ScrollToValue(to / std::max(hidden, 1.f), delay, duration);
  // Comes after ScrollToValue(), which clears the flag.
  m_isAtStart = to == start;
}

void CustomerRowScroll::ScrollToValue(float value, float delay, float duration) {
  // Two tweens would pull the view to different places, so the older one ends first.
  if (m_tween) m_tween->kill();
  if (!view().enabled()) return;
  m_isAtStart = false;
  m_tween = tweenScroll(view(), {value, view().normalizedPosition().y}, duration);
  m_tween->ease(Ease::InOutSine).delay(delay);
}

}  // namespace mirrowen
