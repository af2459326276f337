#include "ui/highlight/BaseHighlight.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "ui/highlight/HighlightCanvasOverlay.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

COMPONENT_TYPE(HighlightTarget, Component, ())
COMPONENT_TYPE(BaseHighlight,
               BaseLayerElement,
               (m_Mask,
                m_ScreenFade,
                m_Padding,
                m_CenterOffset,
                m_SizeOffset,
                m_TransitionCanvasGroup,
                m_TransitionInEase,
                m_TransitionOutEase,
                m_TransitionInTime,
                m_TransitionOutTime))
COMPONENT_TYPE(BaseHighlightLayout, BaseHighlight, (m_Left, m_Right, m_Top, m_Bottom, m_flashImage))

void BaseHighlight::TrackObject(const std::vector<SceneObject*>& targets) {
  m_TrackedObjectOverlay = false;
  for (SceneObject* target : targets) {
    auto* marked = target->findBelow<HighlightTarget>(Inactive::Include);
    m_TrackedTargets.emplace_back(marked ? &marked->object() : target);
  }
}

void BaseHighlight::TrackObjectOverlay(const std::vector<SceneObject*>& targets, bool interactable) {
  if (!std::all_of(targets.begin(), targets.end(), [](const auto* target) { return rectOf(*target); }))
    return;
  const size_t known = m_TrackedTargets.size();
  TrackObject(targets);
  m_TrackedObjectOverlay = true;
  for (size_t i = known; i < m_TrackedTargets.size(); ++i) {
    HighlightCanvasOverlay& overlay = HighlightCanvasOverlay::Create(*m_TrackedTargets[i], interactable);
    overlay.Activate();
    m_TrackedOverlayObjects.emplace_back(&overlay);
  }
}

void BaseHighlight::ShowScreenArea(Rect screenArea) {
  StopTrackingObjects();
  m_hole = UILayerUtil::ScreenRectToLocalSpace(screenArea, needRect(object()));
}

void BaseHighlight::ShowScreenFade() {
  StopTrackingObjects();
  m_hole = {};
}

void BaseHighlight::ClearTrackedObjects(const std::vector<SceneObject*>& exclusionList) {
  m_TrackedTargets.clear();
  m_TrackedObjectOverlay = false;
  for (const auto& overlay : std::exchange(m_TrackedOverlayObjects, {})) {
    if (!overlay) continue;
    if (std::count(exclusionList.begin(), exclusionList.end(), &overlay->object())) {
      m_TrackedOverlayObjects.push_back(overlay);
    } else {
      overlay->Deactivate();
    }
  }
}

bool BaseHighlight::IsObjectTracked(const SceneObject& object) const {
  return std::any_of(m_TrackedTargets.begin(), m_TrackedTargets.end(), [&](const auto& target) {
    return target == &object;
  });
}

// After all that may have moved the target.
void BaseHighlight::lateUpdate() {
  if (state() == UiShowHideState::Hidden || !m_Mask) return;
  RectTransform& own = needRect(object());
  if (m_TrackedObjectOverlay) {
    m_hole = {};
  } else if (isTrackingObject() && m_TrackedTargets.front()) {
    m_hole = UILayerUtil::CalculateObjectRect(*m_TrackedTargets.front(), own);
  }
  Vector2 center, size;
  // Without a target all is dark.
  if (m_hole.width > 0 && m_hole.height > 0) {
    center = Vector2{m_hole.x + m_hole.width / 2, m_hole.y + m_hole.height / 2} + m_CenterOffset;
    size = Vector2{m_hole.width, m_hole.height} + m_Padding * 2 + m_SizeOffset;
  }
  if (m_Mask->m_anchoredPosition != center || m_Mask->m_sizeDelta != size) {
    m_Mask->m_anchoredPosition = center;
    m_Mask->m_sizeDelta = size;
    OnMaskChanged(*m_Mask);
  }
  // The dark covers the screen wherever the hole is.
  if (m_ScreenFade) {
    m_ScreenFade->m_anchoredPosition = size * 0.5f - center;
    m_ScreenFade->m_sizeDelta = own.size();
  }
}

void BaseHighlight::fade(float to, float seconds, Ease ease, void (BaseHighlight::*complete)()) {
  if (seconds <= 0 || !m_TransitionCanvasGroup) return (this->*complete)();
  m_TransitionTween =
      tweenMember(world(), *m_TransitionCanvasGroup, m_TransitionCanvasGroup->m_alpha, to, seconds);
  m_TransitionTween->ease(ease).completed.add(*this, [this, complete] { (this->*complete)(); });
}

void BaseHighlight::Show() {
  if (state() == UiShowHideState::Hiding) {
    if (m_TransitionTween) m_TransitionTween->kill();
    m_InterruptedHide = true;
    CompleteHide();
  }
  BaseLayerElement::Show();
}

void BaseHighlight::Hide() {
  if (state() == UiShowHideState::Showing) {
    if (m_TransitionTween) m_TransitionTween->kill();
    CompleteShow();
  }
  BaseLayerElement::Hide();
}

void BaseHighlight::DoShow() {
  if (m_TransitionCanvasGroup) m_TransitionCanvasGroup->m_alpha = m_TransitionInTime > 0 ? 0.f : 1.f;
  fade(1, m_TransitionInTime, m_TransitionInEase, &BaseHighlight::completeShow);
}

void BaseHighlight::DoHide() {
  m_InterruptedHide = false;
  fade(0, m_TransitionOutTime, m_TransitionOutEase, &BaseHighlight::completeHide);
}

void BaseHighlight::DoCompleteHide() {
  if (!std::exchange(m_InterruptedHide, false)) StopTrackingObjects();
}

void BaseHighlightLayout::OnMaskChanged(RectTransform& mask) {
  const Vector2 screen = needRect(object()).size();
  const Vector2 lower = mask.m_anchoredPosition - mask.m_sizeDelta * 0.5f, upper = lower + mask.m_sizeDelta;
  if (m_Top) m_Top->m_sizeDelta = {0, screen.y - upper.y};
  if (m_Bottom) m_Bottom->m_sizeDelta = {0, lower.y};
  if (m_Left) m_Left->setOffsets({0, lower.y}, {lower.x, upper.y - screen.y});
  if (m_Right) m_Right->setOffsets({upper.x - screen.x, lower.y}, {0, upper.y - screen.y});
}

void BaseHighlightLayout::Flash() {
  if (!m_flashImage) return;
  if (m_flashTweener) m_flashTweener->kill();
  m_flashImage->object().setActive(true);
  m_flashImage->m_alpha = 1;
  m_flashTweener = tweenMember(world(), *m_flashImage, m_flashImage->m_alpha, 0.f, 1);
  m_flashTweener->completed.add(*this, [this] {
    if (m_flashImage) m_flashImage->object().setActive(false);
  });
}

}  // namespace mirrowen
