#include "ui/effects/PathDescriptionBehaviour.h"

#include "engine/ComponentType.h"
#include "engine/Tween.h"

namespace mirrowen {

COMPONENT_TYPE(PathDescriptionBehaviour,
               Component,
               (m_exampleItem, m_exampleStartPoint, m_exampleEndPoint, m_path),
               (ShowPathExample))

void PathDescriptionBehaviour::ShowPathExample() {
  if (!m_exampleItem || !m_exampleStartPoint || !m_exampleEndPoint) return;
  if (m_tween && m_tween->running()) return;
  std::vector<Vector3> points;
  for (const Weak<SceneObject>& point : m_path) {
    if (point) points.push_back(point->worldPosition());
  }
  points.push_back(m_exampleEndPoint->worldPosition());
  m_exampleItem->setActive(true);
  m_exampleItem->setWorldPosition(m_exampleStartPoint->worldPosition());
  m_tween = tweenWorldPath(*m_exampleItem, std::move(points), 1);
  m_tween->ended.add(*this, [this] { setActive(m_exampleItem, false); });
}

void PathDescriptionBehaviour::onDisabled() {
  if (m_tween) m_tween->kill();
}

}  // namespace mirrowen
