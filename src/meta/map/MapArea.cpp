/*
 * Keeps the objects of an area in step with its lock. A change of the lock marks them as out of
 * date, and they are switched once the scene allows it. Until then the mark stays, so UpdateState
 * has to be called again after the scene has come.
 */
#include "meta/map/MapArea.h"

#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapScene.h"

namespace mirrowen {

void MapArea::setScenes(MapScene* unlocked, MapScene* marker) {
  m_unlockedScene = unlocked;
  m_markerScene = marker;
}

// An area that has no unlocked scene waits for nothing.
bool MapArea::isAvailable() const { return !m_unlockedScene || m_unlockedScene->isAvailable(); }

void MapArea::SetIsLocked(bool locked, bool animated) {
  if (locked != m_isLocked) {
    m_isLocked = locked;
    animate = animated;
    m_objectsDirty = true;
  }
  UpdateState();
}

void MapArea::UpdateState() {
  // The mark is set from the start, so the first call switches the objects even if the lock never
  // changed.
  if (isAvailable() && m_objectsDirty) UpdateObjectActivity();
}

void MapArea::UpdateObjectActivity() {
  if (!m_definition) return;
  CMSObjectMapper::SetObjectListActive(m_definition->m_lockedOnlyList, m_isLocked, animate);
  CMSObjectMapper::SetObjectListActive(m_definition->m_unlockedOnlyList, !m_isLocked, animate);
  CMSObjectMapper::SetObjectListUnlocked(m_definition->m_hasUnlockedState, !m_isLocked, animate);
  m_objectsDirty = false;
}

void MapArea::ResetAnimations() {
  if (!m_definition) return;
  for (const auto* list : {&m_definition->m_lockedOnlyList,
                           &m_definition->m_unlockedOnlyList,
                           &m_definition->m_hasUnlockedState}) {
    CMSObjectMapper::ResetObjectList(*list);
  }
  m_objectsDirty = false;
}

}  // namespace mirrowen
