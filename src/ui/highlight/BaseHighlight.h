#pragma once

#include <vector>

#include "engine/Easing.h"
#include "engine/Math.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

class HighlightCanvasOverlay;

// Below or on an object that gets highlighted, marks the part of it that is meant.
class HighlightTarget final : public Component {
 public:
  static const ComponentType Type;
};

// Darkens the screen but for a hole around one target, which it follows, or around an area. Or lifts the
// targets themselves out of the dark. It fades in and out.
//
// Its template has the hole, a rectangle with an inverted mask whose anchors stand at the lower left, and the
// dark picture below that.
class BaseHighlight : public BaseLayerElement {
 public:
  static const ComponentType Type;

  Weak<RectTransform> m_mask, m_screenFade;
  // Around the target on each side; moves the hole; adds to its size.
  Vector2 m_padding, m_centerOffset, m_sizeOffset;
  Weak<CanvasGroup> m_transitionCanvasGroup;
  Ease m_transitionInEase = Ease::OutExpo, m_transitionOutEase = Ease::InExpo;
  float m_transitionInTime = 0.5f, m_transitionOutTime = 0.5f;

  // The hole follows the first of all objects tracked since the last stop.
  void TrackObject(const std::vector<SceneObject*>& targets);
  // Lifts them out of the dark instead. Does nothing when one of them has no rectangle.
  void TrackObjectOverlay(const std::vector<SceneObject*>& targets, bool interactable = true);
  // In pixels.
  void ShowScreenArea(Rect screenArea);
  // All dark.
  void ShowScreenFade();
  void StopTrackingObjects() { ClearTrackedObjects({}); }
  // Those in the list stay lifted.
  void ClearTrackedObjects(const std::vector<SceneObject*>& exclusionList);

  // ShowScreenFade was the last wish.
  bool isFullScreenFade() const { return m_isFullScreenFade; }
  bool isTrackingObject() const { return !m_trackedTargets.empty(); }
  bool IsObjectTracked(const SceneObject& object) const;

  // The hole without its padding and offsets, in the highlight's own units from its lower left. It can be
  // moved while no target is tracked.
  Vector2 center() const { return {m_hole.x + m_hole.width / 2, m_hole.y + m_hole.height / 2}; }
  Vector2 size() const { return {m_hole.width, m_hole.height}; }
  void setCenter(Vector2 center) { setHole(center, size()); }
  void setSize(Vector2 size) { setHole(center(), size); }

  void Show() override;
  void Hide() override;

 protected:
  void DoShow() override;
  void DoHide() override;
  void DoCompleteHide() override;
  void lateUpdate() override;
  // The hole has another place or size, or there is none.
  virtual void OnMaskChanged(RectTransform& /*mask*/) {}

 private:
  void setHole(Vector2 center, Vector2 size) {
    m_hole = {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }
  void fade(float to, float seconds, Ease ease, void (BaseHighlight::*complete)());
  void completeShow() { CompleteShow(); }
  void completeHide() { CompleteHide(); }

  Rect m_hole;
  bool m_isFullScreenFade = false;
  std::vector<Weak<SceneObject>> m_trackedTargets;
  // There is no hole: the targets are lifted out of the dark.
  bool m_trackedObjectOverlay = false;
  std::vector<Weak<HighlightCanvasOverlay>> m_trackedOverlayObjects;
  Ref<Tween> m_transitionTween;
  bool m_interruptedHide = false;
};

// Frames the hole with four panels, which can be pictures with soft edges, and can flash it.
class BaseHighlightLayout final : public BaseHighlight {
 public:
  static const ComponentType Type;

  Weak<RectTransform> m_left, m_right, m_top, m_bottom;
  Weak<CanvasGroup> m_flashImage;

  void Flash();

 protected:
  void OnMaskChanged(RectTransform& mask) override;

 private:
  Ref<Tween> m_flashTweener;
};

}  // namespace mirrowen
