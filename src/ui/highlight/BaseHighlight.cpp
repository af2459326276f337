/*
 * Keeps a dark layer with one hole over a target, an area or nothing, and fades it in and out. The
 * tracking and area calls only set state: the targets, two flags and the hole in local units.
 * lateUpdate then measures the first target again, adds padding and offsets, and moves the mask
 * and the dark picture. OnMaskChanged passes the new mask on to the layout, which arranges its
 * panels from it. Showing and hiding run through the states of the base class, and the end of the
 * fade completes them.
 */
#include "ui/highlight/BaseHighlight.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "ui/highlight/HighlightCanvasOverlay.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

COMPONENT_TYPE(HighlightTarget, Component, ())
COMPONENT_TYPE(BaseHighlight,
               BaseLayerElement,
               (m_mask,
                m_screenFade,
                m_padding,
                m_centerOffset,
                m_sizeOffset,
                m_transitionCanvasGroup,
                m_transitionInEase,
                m_transitionOutEase,
                m_transitionInTime,
                m_transitionOutTime))
COMPONENT_TYPE(BaseHighlightLayout, BaseHighlight, (m_left, m_right, m_top, m_bottom, m_flashImage))

void BaseHighlight::TrackObject(const std::vector<SceneObject*>& targets) {
  // A tracking call ends any full fade, but adds to the earlier targets, so the hole stays with
  // the old first one unless tracking was stopped before. An object marked below a target is
  // stored in that target's place, and IsObjectTracked then knows only the marked one.
  m_trackedObjectOverlay = m_isFullScreenFade = false;
  for (SceneObject* target : targets) {
    auto* marked = target->findBelow<HighlightTarget>(Inactive::Include);
    m_trackedTargets.emplace_back(marked ? &marked->object() : target);
  }
}

void BaseHighlight::TrackObjectOverlay(const std::vector<SceneObject*>& targets, bool interactable) {
  // Checked for all before anything changes, so a refused call leaves the earlier tracking
  // untouched.
  if (!std::ranges::all_of(targets, [](const auto* target) { return rectOf(*target); })) return;
  const size_t known = m_trackedTargets.size();
  TrackObject(targets);
  m_trackedObjectOverlay = true;
  // TrackObject adds one entry for each target, in order, so entry i belongs to targets[i -
  // known]. With 2 known and 3 new ones, i runs from 2 to 4 and the index from 0 to 2.
  for (size_t i = known; i < m_trackedTargets.size(); ++i) {
    // A frame that is only there to be measured has nothing to lift.
    SceneObject* marked = m_trackedTargets[i].get();
    SceneObject& lifted = marked->findBelow<Graphic>() ? *marked : *targets[i - known];
    HighlightCanvasOverlay& overlay = HighlightCanvasOverlay::Create(lifted, interactable);
    overlay.Activate();
    m_trackedOverlayObjects.emplace_back(&overlay);
  }
}

void BaseHighlight::ShowScreenArea(Rect screenArea) {
  StopTrackingObjects();
  m_isFullScreenFade = false;
  // Converted once, here. With no target tracked, lateUpdate keeps this hole and only applies the
  // padding and offsets to it.
  m_hole = UILayerUtil::ScreenRectToLocalSpace(screenArea, needRect(object()));
}

void BaseHighlight::ShowScreenFade() {
  StopTrackingObjects();
  m_isFullScreenFade = true;
}

void BaseHighlight::ClearTrackedObjects(const std::vector<SceneObject*>& exclusionList) {
  m_trackedTargets.clear();
  m_trackedObjectOverlay = false;
  // The list is emptied before the walk, so that overlays to be kept can be put back into it. They
  // must stay in it, or a later clear could not lower them. The exclusion list is compared with
  // the lifted object, which can be the marked part and not the target that was passed in.
  for (const auto& overlay : std::exchange(m_trackedOverlayObjects, {})) {
    if (!overlay) continue;
    if (std::count(exclusionList.begin(), exclusionList.end(), &overlay->object())) {
      m_trackedOverlayObjects.push_back(overlay);
    } else {
      overlay->Deactivate();
    }
  }
}

bool BaseHighlight::IsObjectTracked(const SceneObject& object) const {
  return std::ranges::any_of(m_trackedTargets, [&](const auto& target) { return target == &object; });
}

// After all that may have moved the target.
void BaseHighlight::lateUpdate() {
  if (state() == UiShowHideState::Hidden || !m_mask) return;
  RectTransform& own = needRect(object());
  if (m_trackedObjectOverlay || m_isFullScreenFade) {
    m_hole = {};
  } else if (isTrackingObject() && m_trackedTargets.front()) {
    // When the first target has been destroyed, this is skipped and the hole stays where it was
    // last measured.
    m_hole = UILayerUtil::CalculateObjectRect(*m_trackedTargets.front(), own);
  }
  Vector2 center, size;
  // Without a target all is dark.
  if (m_hole.width > 0 && m_hole.height > 0) {
    center = this->center() + m_centerOffset;
    // Padding counts twice, once for each side: a hole 200 wide with a padding of 10 gives a mask
    // 220 wide, before m_sizeOffset.
    size = this->size() + m_padding * 2 + m_sizeOffset;
  }
  const bool isAllDark = m_trackedObjectOverlay || m_isFullScreenFade;
  // With all dark the mask stays at zero and would never look changed, yet the layout's panels
  // depend on the screen's size. So they are told each time.
  if (isAllDark || m_mask->m_anchoredPosition != center || m_mask->m_sizeDelta != size) {
    m_mask->m_anchoredPosition = center;
    m_mask->m_sizeDelta = size;
    OnMaskChanged(*m_mask);
  }
  // The dark covers the screen wherever the hole is.
  if (m_screenFade) {
    // The dark picture moves with the mask as its parent, so the mask's lower left corner is taken
    // off again. With a center of (300, 200) and a size of (100, 80) that corner is at (250, 160),
    // and the picture goes to (-250, -160).
    m_screenFade->m_anchoredPosition = size * 0.5f - center;
    m_screenFade->m_sizeDelta = own.size();
  }
}

void BaseHighlight::fade(float to, float seconds, Ease ease, void (BaseHighlight::*complete)()) {
  // Without a duration or a canvas group the completion runs inside this call, so the state may
  // already be final when DoShow or DoHide returns.
  if (seconds <= 0 || !m_transitionCanvasGroup) return (this->*complete)();
  m_transitionTween =
      tweenMember(world(), *m_transitionCanvasGroup, m_transitionCanvasGroup->m_alpha, to, seconds);
  m_transitionTween->ease(ease).completed.add(*this, [this, complete] { (this->*complete)(); });
}

void BaseHighlight::Show() {
  if (state() == UiShowHideState::Hiding) {
    if (m_transitionTween) m_transitionTween->kill();
    // New targets are set before Show, while the old hide may still run. Completing that hide
    // would clear them, so the flag makes DoCompleteHide keep them this once.
    m_interruptedHide = true;
    CompleteHide();
  }
  BaseLayerElement::Show();
}

void BaseHighlight::Hide() {
  if (state() == UiShowHideState::Showing) {
    // A show that is cut short is completed first, so that the hide starts from a finished state.
    if (m_transitionTween) m_transitionTween->kill();
    CompleteShow();
  }
  BaseLayerElement::Hide();
}

void BaseHighlight::DoShow() {
  if (m_transitionCanvasGroup) m_transitionCanvasGroup->m_alpha = m_transitionInTime > 0 ? 0.f : 1.f;
  fade(1, m_transitionInTime, m_transitionInEase, &BaseHighlight::completeShow);
}

void BaseHighlight::DoHide() {
  m_interruptedHide = false;
  fade(0, m_transitionOutTime, m_transitionOutEase, &BaseHighlight::completeHide);
}

void BaseHighlight::DoCompleteHide() {
  if (!std::exchange(m_interruptedHide, false)) StopTrackingObjects();
}

void BaseHighlightLayout::OnMaskChanged(RectTransform& mask) {
  const Vector2 screen = needRect(object()).size();
  // On a screen of 1000 by 600, a mask of 200 by 100 around (400, 300) has its corners at (300,
  // 250) and (500, 350). Top and bottom become 250 high, and the side panels fill only the band
  // between them: left is 300 wide, right 500.
  const Vector2 lower = mask.m_anchoredPosition - mask.m_sizeDelta * 0.5f, upper = lower + mask.m_sizeDelta;
  if (m_top) m_top->m_sizeDelta = {0, screen.y - upper.y};
  if (m_bottom) m_bottom->m_sizeDelta = {0, lower.y};
  if (m_left) m_left->setOffsets({0, lower.y}, {lower.x, upper.y - screen.y});
  if (m_right) m_right->setOffsets({upper.x - screen.x, lower.y}, {0, upper.y - screen.y});
  if (!m_flashImage) return;
  RectTransform& flash = needRect(m_flashImage->object());
  flash.m_anchoredPosition = mask.m_anchoredPosition;
  flash.m_sizeDelta = mask.m_sizeDelta;
}

void BaseHighlightLayout::Flash() {
  if (!m_flashImage) return;
  // Two tweens must not drive the same alpha, so a flash that still runs is ended before the next
  // starts from full.
  if (m_flashTweener) m_flashTweener->kill();
  m_flashImage->object().setActive(true);
  m_flashImage->m_alpha = 1;
  m_flashTweener = tweenMember(world(), *m_flashImage, m_flashImage->m_alpha, 0.f, 1);
  m_flashTweener->completed.add(*this, [this] {
    if (m_flashImage) m_flashImage->object().setActive(false);
  });
}

}  // namespace mirrowen
