/*
 * Lends out copies of a template and takes them back for later use. Get prefers an idle copy and
 * otherwise creates one, noting its layout; ReturnToPool tells the listeners and the derived class
 * before Push switches the copy off, restores that layout and queues it. Pool, container and idle
 * copies are held by weak references, so each may vanish before the others.
 */
#include "foundation/PooledInstance.h"

#include "engine/World.h"
#include "foundation/Log.h"

namespace mirrowen {

COMPONENT_TYPE(PooledInstance, Component, ())

void PooledInstance::ReturnToPool() {
  if (destroyed()) return;
  onReturnToPool.raise(*this);
  OnReturnToPool();
  if (m_pool) m_pool->Push(*this);
}

void PooledInstance::onDestroyed() {
  m_pool.reset();
  if (!world().isQuitting()) OnDestroyNotQuit();
}

SceneObjectPool::SceneObjectPool(Ref<const Template> source, SceneObject& parent)
    : m_source(std::move(source)), m_container(&parent.createChild("pool")) {
  m_container->setActive(false);
}

SceneObjectPool::~SceneObjectPool() {
  if (m_container) m_container->destroy();
}

PooledInstance& SceneObjectPool::Get() {
  while (!m_idle.empty()) {
    const Weak<PooledInstance> instance = std::move(m_idle.back());
    m_idle.pop_back();
    // A copy destroyed while it was idle leaves an empty reference, which is dropped here.
    if (!instance) continue;
    instance->m_isIdle = false;
    return *instance;
  }
  SceneObject& object = m_source->instantiate(*m_container, false);
  PooledInstance* instance = object.find<PooledInstance>();
  if (!instance) instance = &object.add<PooledInstance>();
  instance->m_pool = this;
  const RectTransform& rect = needRect(object);
  // Read before the creation listeners run, so their changes to the copy don't become the layout
  // that Push restores.
  m_layout = {object.place.rotation,
              object.place.scale,
              rect.m_anchorMin,
              rect.m_anchorMax,
              rect.m_pivot,
              rect.m_anchoredPosition,
              rect.m_sizeDelta};
  onInstanceCreation.raise(*instance);
  return *instance;
}

void SceneObjectPool::Push(PooledInstance& instance) {
  if (!m_container) return;
  // A second entry in m_idle would let Get hand one copy to two users.
  if (instance.m_isIdle) {
    return Log::Warning(
        "Trying to add the same object twice to the pool. Returning early but should investigate.");
  }
  instance.m_isIdle = true;
  onInstanceReset.raise(instance);
  SceneObject& object = instance.object();
  object.setActive(false);
  object.setParent(*m_container);
  object.place.rotation = m_layout.rotation;
  object.place.scale = m_layout.scale;
  RectTransform& rect = needRect(object);
  rect.place();  // takes notice of a move before it is undone
  rect.m_anchorMin = m_layout.anchorMin;
  rect.m_anchorMax = m_layout.anchorMax;
  rect.m_pivot = m_layout.pivot;
  rect.m_anchoredPosition = m_layout.anchoredPosition;
  rect.m_sizeDelta = m_layout.sizeDelta;
  rect.place();  // or its next user could not put it where it stands now
  m_idle.push_back(&instance);
}

}  // namespace mirrowen
