#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/Easing.h"
#include "engine/Math.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class VeskTableItem;

// The anchored position of a view's content that shows an object of it in the view's middle, or as near to it
// as the content's ends allow.
Vector2 scrollPositionOf(ScrollView& view, SceneObject& target);
// Moves a view to a place, counted as in its normalizedPosition(), or up or down to an object. Whoever drags
// it meanwhile looks where he likes.
Ref<Tween> tweenScroll(ScrollView& view, Vector2 to, float seconds);
Ref<Tween> tweenScroll(ScrollView& view, SceneObject& target, float seconds);
// How much of an object has to be in sight for its list to stand still. Nothing moves away below a finger
// that is about to tap what can be seen of it.
enum class InSight { Whole, Part };
// Whether an object's middle is seen in the list that it stands in, if any.
bool isInSight(SceneObject& target);
// Moves the list that an object stands in up or down to it; null when it stands still.
Ref<Tween> leadListTo(SceneObject& target, InSight enough = InSight::Whole);
// To the one of them that is nearest to what is in sight; of two, to the later.
void leadListToNearest(const std::vector<SceneObject*>& targets, InSight enough = InSight::Whole);

// Finds the object on the screen that shows a row of the content.
class IVeskObjectReferenceUtil {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Null when it is not there.
  virtual SceneObject* FindContextTarget(const VeskTableItem& row) = 0;

 protected:
  ~IVeskObjectReferenceUtil() = default;
};

// Scrolls to what shows a row: the offer that a tutorial speaks of. The row to which the next popup shall
// scroll is kept here for it.
class AutoScrollTarget {
 public:
  static VeskTableItem* TargetItem();
  static void SetTarget(VeskTableItem& row);
  static void CleanTarget();
  // When it is still that one.
  static void CleanTarget(const VeskTableItem& row);

  // Moves the content up or down. False when nothing shows the row.
  static bool Scroll(ScrollView& view, const VeskTableItem& row, IVeskObjectReferenceUtil& references);
  static constexpr float Time = 0.5f;
  static constexpr Ease Easing = Ease::InOutSine;
};

// Lets the view beside it scroll only where its content is larger.
class ScrollRectDisabler final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onStarted() override;
  void update() override;

 private:
  bool m_vertical = false, m_horizontal = false;
};

// Moves wide content, such as a row of cards, a quarter of its width to the right when it is first seen.
class ScrollRectScrollToLeft final : public Component {
 public:
  static const ComponentType Type;

  // The content may fill up later.
  bool m_waitForPlaceholders = true;

 protected:
  void update() override;

 private:
  bool m_scrolled = false;
};

}  // namespace mirrowen
