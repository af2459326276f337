/*
 * Makes the bubbles over the map and lays them out anew in each late update while the element is
 * visible. lateUpdate() first puts each visible bubble at its owner's place on the screen and
 * stacks those that share one; then four passes shift the anchored positions, each starting from
 * what the one before has left, and PointAtOwner() follows on the final positions. m_ownerPlace
 * keeps the unshifted place, which the passes use to tell who belongs where. Drags and wheel turns
 * are handed on to the map camera.
 */
#include "meta/bubbles/WorldBubblesController.h"

#include <algorithm>
#include <cmath>

#include "content/data/settings/BubbleSettings.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/map/IMapView.h"
#include "meta/map/MapCamera.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

BubbleController* WorldBubblesController::AddBubble(IBubbleOwner& owner, const BubbleDefinition& definition) {
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(assetGuid(definition.m_prefab));
  const auto* look = dynamic_cast<Template*>(asset.get());
  if (!look) return nullptr;
  SceneObject& made = look->instantiate(object());
  auto* bubble = made.find<BubbleController>();
  if (!bubble) {
    made.destroy();
    return nullptr;
  }
  bubble->SetBubbleOwner(owner, definition);
  bubble->Place(this);
  // Closing a bubble also takes it from the list and destroys its object, so callers shouldn't
  // keep a plain pointer to it beyond that.
  bubble->onClosed.add(*this, [this](BaseLayerElement& closed) {
    std::erase_if(m_allBubbles, [&](const auto& known) { return known.get() == &closed; });
    closed.object().destroy();
  });
  m_allBubbles.emplace_back(bubble);
  // The nearest is drawn last.
  std::erase(m_allBubbles, nullptr);
  // Null entries have to be gone by now, as the sort reads each bubble's position. It puts the
  // greatest z first, and the loop then moves each bubble behind its siblings: places with z of 5,
  // 9 and 2 are drawn as 9, 5, 2. Equal ones keep their order.
  std::ranges::stable_sort(
      m_allBubbles, std::greater(), [](const auto& shown) { return shown->targetWorldPosition().z; });
  for (const auto& shown : m_allBubbles) shown->object().setSiblingIndex(object().children().size());
  return bubble;
}

void WorldBubblesController::RemoveBubbles(const IBubbleOwner& owner) {
  // Goes over a copy, because closing a bubble erases it from m_allBubbles.
  for (const auto& bubble : std::vector(m_allBubbles)) {
    if (bubble && bubble->owner() == &owner) bubble->Close();
  }
}

BubbleController* WorldBubblesController::GetBubble(const IBubbleOwner& owner,
                                                    const BubbleDefinition& definition) const {
  const auto found = std::ranges::find_if(m_allBubbles, [&](const auto& bubble) {
    return bubble && bubble->owner() == &owner && bubble->definition() == &definition;
  });
  return found == m_allBubbles.end() ? nullptr : found->get();
}

void WorldBubblesController::dragBegin(const Pointer& pointer) {
  Injection::Need<MapCamera>().pointerDown(pointer);
}
void WorldBubblesController::drag(const Pointer& pointer) { Injection::Need<MapCamera>().drag(pointer); }
void WorldBubblesController::dragEnd(const Pointer& pointer) {
  Injection::Need<MapCamera>().pointerUp(pointer);
}
void WorldBubblesController::wheelTurned(Vector2 position, Vector2 turns) {
  Injection::Need<MapCamera>().wheelTurned(position, turns);
}

// The anchored position is the middle of the lower edge. A bubble of 100 by 80 at scale 0.5 and
// position (10, 20) covers x from -15 to 35 and y from 20 to 60.
static Rect areaOf(const BubbleController& bubble) {
  const RectTransform& rect = needRect(bubble.object());
  const Vector2 size = rect.m_sizeDelta * bubble.object().place.scale.x;
  return {rect.m_anchoredPosition.x - size.x / 2, rect.m_anchoredPosition.y, size.x, size.y};
}

void WorldBubblesController::lateUpdate() {
  const auto& view = Injection::Need<IMapView>();
  if (!isVisible()) return;
  // The curve is flat at both ends, so the size settles gently at the nearest and the farthest
  // view. At a zoom of 0.75, away is 0.25 and eased about 0.156; with an m_farScale of 0.2 the
  // bubble's scale is then 0.875.
  const float away = 1 - view.CalculateZoom(), eased = away * away * (3 - 2 * away);
  for (const auto& bubble : std::vector(m_allBubbles)) {
    if (!bubble) continue;
    // An owner that isn't valid only switches the object off. The bubble keeps its entry in the
    // list, so it needs no new AddBubble() to come back.
    if (!bubble->IsOwnerInValidState()) {
      bubble->object().setActive(false);
    } else if (bubble->isVisible()) {
      RectTransform& rect = needRect(bubble->object());
      rect.m_anchorMin = rect.m_anchorMax = {0.5f, 0.5f};
      rect.m_anchoredPosition = bubble->m_ownerPlace =
          needRect(object()).toLocal(view.ToScreen(bubble->targetWorldPosition()));
      const float scale = 1 + (bubble->m_farScale - 1) * eased;
      bubble->object().place.scale = {scale, scale, 1};
      bubble->object().setActive(true);
      // Who has more than one thing to say has them above each other.
      for (const auto& below : m_allBubbles) {
        // Only bubbles earlier in the list lie below this one, so the stacking stops at itself.
        // With two active ones of heights 40 and 30 at the same place, the third is lifted by 70.
        if (below == bubble) break;
        if (below && below->object().activeSelf() && below->m_ownerPlace == bubble->m_ownerPlace)
          rect.m_anchoredPosition.y += areaOf(*below).height;
      }
    }
  }
  keepBelowCounters();
  keepBesideHeads();
  keepBesideButtons();
  keepApart();
  for (const auto& bubble : m_allBubbles) {
    if (bubble) bubble->PointAtOwner();
  }
}

static Vector2 middleOf(const Rect& area) { return {area.x + area.width / 2, area.y + area.height / 2}; }

// So far they go by and by, as the town moves.
static constexpr float soft = 40;

// By how much they must part, of two that stand so far from each other.
static float overlapOf(const Rect& one, const Rect& other, float distance) {
  // The distance is measured along the push and may be negative, which makes the push longer.
  // Widths of 100 and 60 at a distance of 50 must part by 30. If they overlap by only 20 in
  // height, half of that is returned, and from 40 on all of it, so a bubble doesn't jump as it
  // comes level with another.
  const float wide = (one.width + other.width) / 2 - distance,
              high = (one.height + other.height) / 2 - std::abs(middleOf(one).y - middleOf(other).y);
  return wide > 0 && high > 0 ? wide * std::min(high / soft, 1.f) : 0;
}

// Below the counters at the upper edge, until what they belong to has left the screen.
void WorldBubblesController::keepBelowCounters() {
  const auto* counters = Injection::Get<MetaHudTopBarController>();
  if (!counters || !counters->isVisible()) return;
  const Rect area = UILayerUtil::CalculateObjectRect(counters->object(), needRect(object()));
  for (const auto& bubble : m_allBubbles) {
    if (!bubble) continue;
    const Rect own = areaOf(*bubble);
    // Here y grows upwards: hidden reaches from the counters' lower edge to the bubble's upper
    // edge, and way from the bubble's lower edge to the counters' upper edge. With hidden 30 and
    // way 20 the bubble goes down by 15. As way shrinks to zero the push fades out, and the bubble
    // glides out behind the counters.
    const float hidden = own.bottom() - area.y, way = area.bottom() - own.y;
    if (hidden > 0 && way > 0)
      needRect(bubble->object()).m_anchoredPosition.y -= hidden * std::min(way / soft, 1.f);
  }
}

// Nobody who speaks is hidden by what somebody else says.
void WorldBubblesController::keepBesideHeads() {
  constexpr float size = 60;
  for (const auto& bubble : m_allBubbles) {
    for (const auto& other : m_allBubbles) {
      if (!bubble || !other || !other->object().activeSelf() || bubble->m_ownerPlace == other->m_ownerPlace)
        continue;
      const Vector2 top = other->m_ownerPlace;
      // The head is taken as a square that hangs from the owner's place, with that place in the
      // middle of its upper edge.
      const Rect head{top.x - size / 2, top.y - size, size, size};
      // The side comes from the two owners' places, not from where the bubble is now. A bubble
      // that was shifted across the head is therefore brought back to the side of its own owner.
      const float side = bubble->m_ownerPlace.x < top.x ? -1.f : 1.f;
      float& x = needRect(bubble->object()).m_anchoredPosition.x;
      x += side * overlapOf(areaOf(*bubble), head, side * (x - top.x));
    }
  }
}

// Beside the buttons at the edges of the screen, until what they belong to has gone behind them.
void WorldBubblesController::keepBesideButtons() {
  const auto* hud = Injection::Get<MetaHudController>();
  const auto* buttons = hud ? hud->entryPointController() : nullptr;
  if (!buttons || !buttons->isVisible()) return;
  for (const auto& button : buttons->all()) {
    if (!button) continue;
    const Rect area = UILayerUtil::CalculateObjectRect(button->object(), needRect(object()));
    for (const auto& bubble : m_allBubbles) {
      if (!bubble) continue;
      const Rect own = areaOf(*bubble);
      // The distance has no sign here, so the push is greatest when both middles meet and shrinks
      // again beyond that. This lets a bubble pass behind the button instead of being held in
      // front of it for good.
      const float middle = middleOf(area).x, step = overlapOf(own, area, std::abs(middleOf(own).x - middle));
      // Zero is the middle of the container, so buttons in the left half push to the right and the
      // others to the left.
      needRect(bubble->object()).m_anchoredPosition.x += middle < 0 ? step : -step;
    }
  }
}

// Everybody who speaks can be seen: those who stand close together part to both sides, but rather to the
// middle of the screen than to its edges.
void WorldBubblesController::keepApart() {
  std::vector<BubbleController*> shown;
  for (const auto& bubble : m_allBubbles) {
    if (bubble && bubble->object().activeSelf()) shown.push_back(bubble.get());
  }
  // Sorted by the unshifted places, so that the earlier passes can't change who stands left of
  // whom.
  std::ranges::stable_sort(shown, {}, [](const auto* bubble) { return bubble->m_ownerPlace.x; });
  std::vector<Rect> toRight;
  for (const auto* bubble : shown) toRight.push_back(areaOf(*bubble));
  // The same row in reverse order, so that parting to the left begins with the rightmost bubble.
  std::vector<Rect> toLeft(toRight.rbegin(), toRight.rend());
  constexpr float more = 1.2f;  // as each goes its own part of both ways
  const auto part = [](std::vector<Rect>& areas, float side) {
    // The first area stays, and each later one is pushed clear of those before it, which already
    // have their final place in this row.
    for (auto area = areas.begin(); area != areas.end(); ++area) {
      for (auto before = areas.begin(); before != area; ++before)
        area->x += side * more * overlapOf(*area, *before, side * (middleOf(*area).x - middleOf(*before).x));
    }
  };
  part(toRight, 1);
  part(toLeft, -1);
  constexpr float nearEdge = 250;
  for (size_t i = 0; i < shown.size(); ++i) {
    float& x = needRect(shown[i]->object()).m_anchoredPosition.x;
    // The share of the row that parts to the right: 1 at x = -250 and beyond, 0.5 in the middle, 0
    // from 250 on. Bubbles near an edge are thus moved inwards.
    const float rightwards = std::clamp(0.5f - x / (2 * nearEdge), 0.f, 1.f);
    // toLeft is reversed, hence the index from its end. Two level bubbles, 100 wide and 40 high,
    // at x = -40 and 40 overlap by 20, and each row pushes one of them by 24. With shares of 0.58
    // and 0.42 each moves outwards by about 10.1, which leaves them just clear of each other.
    x = std::lerp(middleOf(toLeft[shown.size() - 1 - i]).x, middleOf(toRight[i]).x, rightwards);
  }
}

}  // namespace mirrowen
