#include "ui/effects/ScrollUtilities.h"

#include <algorithm>

#include "content/framework/VeskTableItem.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

COMPONENT_TYPE(ScrollRectDisabler, Component, ())
COMPONENT_TYPE(ScrollRectScrollToLeft, Component, (m_waitForPlaceholders))

Vector2 scrollPositionOf(ScrollView& view, SceneObject& target) {
  RectTransform &viewport = view.viewport(), &content = *view.m_content;
  const Rect seen = viewport.rect();
  const Vector2 middle = viewport.toLocal(UILayerUtil::CalculateScreenCenter(target));
  const Vector3 place = content.object().place.position;
  const Rect all = content.rect();
  const auto way = [](float way, float from, float to, float seenFrom, float seenTo) {
    return to - from <= seenTo - seenFrom ? 0 : std::clamp(way, seenTo - to, seenFrom - from);
  };
  const float x =
      way(seen.x + seen.width / 2 - middle.x, place.x + all.x, place.x + all.right(), seen.x, seen.right());
  const float y = way(
      seen.y + seen.height / 2 - middle.y, place.y + all.y, place.y + all.bottom(), seen.y, seen.bottom());
  return content.m_anchoredPosition + Vector2{x, y};
}

Ref<Tween> tweenScroll(ScrollView& view, Vector2 to, float seconds) {
  struct Scroll final : Tween {
    Scroll(ScrollView& view, Vector2 to, float seconds) : Tween(view, seconds), view(view), to(to) {}
    void begin() override { from = view.normalizedPosition(); }
    void show(float at) override {
      if (view.isDragged()) return kill();
      view.setNormalizedPosition(from + (to - from) * at);
    }
    ScrollView& view;
    Vector2 from, to;
  };
  return run(view.world(), make<Scroll>(view, to, seconds));
}

Ref<Tween> tweenScroll(ScrollView& view, SceneObject& target, float seconds) {
  const float way = scrollPositionOf(view, target).y - view.m_content->m_anchoredPosition.y;
  const float hidden = view.m_content->size().y - view.viewport().size().y;
  const Vector2 now = view.normalizedPosition();
  return tweenScroll(view, {now.x, hidden > 0 ? now.y - way / hidden : now.y}, seconds);
}

static Ref<Tween> scrollTo(ScrollView& view, SceneObject& target) {
  view.stop();
  const Ref<Tween> way = tweenScroll(view, target, AutoScrollTarget::Time);
  way->ease(AutoScrollTarget::Easing);
  return way;
}

static Vector2 middleIn(RectTransform& viewport, SceneObject& target) {
  return viewport.toLocal(UILayerUtil::CalculateScreenCenter(target));
}

bool isInSight(SceneObject& target) {
  auto* view = target.findAbove<ScrollView>();
  return !view || view->viewport().rect().contains(middleIn(view->viewport(), target));
}

Ref<Tween> leadListTo(SceneObject& target, InSight enough) {
  auto* view = target.findAbove<ScrollView>();
  if (!view || !view->m_vertical) return nullptr;
  // With what hangs from it, such as a button.
  const float room = needRect(target).size().y * (enough == InSight::Whole ? 0.75f : -0.25f);
  const float middle = middleIn(view->viewport(), target).y;
  const Rect seen = view->viewport().rect();
  const bool isInSight = middle - room >= seen.y && middle + room <= seen.bottom();
  return isInSight ? nullptr : scrollTo(*view, target);
}

void leadListToNearest(const std::vector<SceneObject*>& targets, InSight enough) {
  SceneObject* nearest = nullptr;
  float nearestWay = 0;
  for (SceneObject* target : targets) {
    const auto* view = target->findAbove<ScrollView>();
    if (!view) continue;
    const Rect seen = view->viewport().rect();
    const float way = std::abs(middleIn(view->viewport(), *target).y - seen.y - seen.height / 2);
    if (nearest && way > nearestWay) continue;
    nearest = target;
    nearestWay = way;
  }
  if (nearest) leadListTo(*nearest, enough);
}

static Weak<VeskTableItem> targetItem;

VeskTableItem* AutoScrollTarget::TargetItem() { return targetItem.get(); }

void AutoScrollTarget::SetTarget(VeskTableItem& row) { targetItem = &row; }

void AutoScrollTarget::CleanTarget() { targetItem.reset(); }

void AutoScrollTarget::CleanTarget(const VeskTableItem& row) {
  if (targetItem == &row) CleanTarget();
}

bool AutoScrollTarget::Scroll(ScrollView& view,
                              const VeskTableItem& row,
                              IVeskObjectReferenceUtil& references) {
  SceneObject* target = references.FindContextTarget(row);
  if (!target || !view.m_content) return false;
  scrollTo(view, *target);
  return true;
}

void ScrollRectDisabler::onStarted() {
  if (const auto* view = object().find<ScrollView>()) {
    m_vertical = view->m_vertical;
    m_horizontal = view->m_horizontal;
  }
}

void ScrollRectDisabler::update() {
  auto* view = object().find<ScrollView>();
  if (!view || !view->m_content) return;
  const Vector2 seen = view->viewport().size(), content = view->m_content->size();
  view->m_horizontal = m_horizontal && seen.x <= content.x;
  view->m_vertical = m_vertical && seen.y <= content.y;
}

void ScrollRectScrollToLeft::update() {
  auto* view = object().find<ScrollView>();
  if (m_scrolled || !view || !view->m_content) return;
  const float width = view->m_content->size().x;
  const bool isWide = width >= needRect(object()).size().x;
  if (isWide) view->m_content->m_anchoredPosition = {width / 4, 0};
  m_scrolled = isWide || !m_waitForPlaceholders;
}

}  // namespace mirrowen
