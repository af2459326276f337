/*
 * Works out what the screen's edges cover, and lets single rectangles reach beyond the area kept
 * clear of them. The solver has to be initialized with the controller first, as it measures
 * against the root canvas; until then Solve does nothing. SafeAreaExpandBehaviour looks for a
 * solver above it each time it is enabled.
 */
#include "ui/framework/SafeArea.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "ui/framework/MoravelUIController.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelSafeAreaSolver, Component, ())
COMPONENT_TYPE(SafeAreaExpandBehaviour, Component, ())

Insets CalculateSafeArea(const Insets& reported, Vector2Int screen, const UIScreenSettings& settings) {
  const bool replaces = settings.forceSafeArea || settings.safeArea != Insets();
  Insets covered = replaces ? settings.safeArea : reported;
  if (covered == Insets()) return covered;
  const auto scaled = [](int32_t extra, int32_t size, int32_t reference) {
    // An extra of 30 for a reference width of 1000 becomes 45 on a screen 1500 wide. Without a
    // reference size it is taken as it is.
    return reference == 0 ? extra : roundToInt(double(extra) * size / reference);
  };
  const Insets& extra = settings.saveAreaOffset;
  const Vector2Int reference = settings.referenceResolution;
  covered.left += scaled(extra.left, screen.x, reference.x);
  covered.right += scaled(extra.right, screen.x, reference.x);
  covered.top += scaled(extra.top, screen.y, reference.y);
  covered.bottom += scaled(extra.bottom, screen.y, reference.y);
  return covered;
}

void MoravelSafeAreaSolver::Initialize(MoravelUIController& controller) {
  m_screen = &needRect(controller.rootCanvas().object());
}

void MoravelSafeAreaSolver::Solve(RectTransform& target) const {
  RectTransform* parent = target.parent();
  if (!m_screen || !parent) return;
  const auto toParent = [parent](Vector3 corner) { return parent->toLocal({corner.x, corner.y}); };
  const auto screen = m_screen->worldCorners(), own = parent->worldCorners();
  const Vector2 min = target.offsetMin(), max = target.offsetMax();
  target.m_anchorMin = {0, 0};
  target.m_anchorMax = {1, 1};
  // If the parent starts 40 inside the screen, an offset of 0 becomes -40 and one of 10 becomes
  // -30. The shift is added to the present offsets, so solving twice moves the rectangle twice.
  target.setOffsets(min + toParent(screen[0]) - toParent(own[0]),
                    max + toParent(screen[2]) - toParent(own[2]));
}

void SafeAreaExpandBehaviour::onCreated() {
  m_ownMin = needRect(object()).offsetMin();
  m_ownMax = needRect(object()).offsetMax();
}

void SafeAreaExpandBehaviour::onEnabled() {
  const auto* solver = object().findAbove<MoravelSafeAreaSolver>();
  if (!solver) return;
  RectTransform& rect = needRect(object());
  // Back to the offsets from creation, or each enabling would add the shift again.
  rect.setOffsets(m_ownMin, m_ownMax);
  solver->Solve(rect);
}

}  // namespace mirrowen
