/*
 * Walks up the tree of objects to find the outermost canvas, and to learn whether the groups above
 * let a button be pressed. A group refuses by its own flag, or while one of its holders is alive.
 */
#include "engine/canvas/Canvas.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"

namespace engine {

COMPONENT_TYPE(Canvas, Component, (m_referenceSize, m_overrideSorting, m_sortingOrder, m_touchable))
COMPONENT_TYPE(CanvasGroup,
               Component,
               (m_alpha, m_interactable, m_blocksTouches, m_ignoreParentGroups, m_asOne))
COMPONENT_TYPE(Mask, Component, (m_radius, m_inverted, m_fadeIn))

Canvas& Canvas::root() {
  Canvas* root = this;
  while (SceneObject* above = root->object().parent()) {
    Canvas* next = above->findAbove<Canvas>();
    if (!next) break;
    root = next;
  }
  return *root;
}

void CanvasGroup::holdOff(const Object& holder) {
  // Keeps each holder in the list once, so that a single letGo() is enough however often it called
  // holdOff().
  letGo(holder);
  m_holders.emplace_back(&holder);
}

void CanvasGroup::letGo(const Object& holder) {
  // Holders that have died go as well.
  std::erase_if(m_holders, [&](const auto& known) { return !known || known == &holder; });
}

bool CanvasGroup::interactable() const {
  return m_interactable && std::ranges::none_of(m_holders, [](const auto& holder) { return bool(holder); });
}

bool isInteractable(const SceneObject& object) {
  for (const SceneObject* o = &object; o; o = o->parent()) {
    const CanvasGroup* group = o->find<CanvasGroup>();
    // A disabled group neither refuses nor shields from the groups above it.
    if (!group || !group->enabled()) continue;
    // Asked first: a group that ignores its parents can still refuse by itself.
    if (!group->interactable()) return false;
    if (group->m_ignoreParentGroups) return true;
  }
  return true;
}

}  // namespace engine
