#include "engine/Object.h"

namespace engine {

WeakLink* Object::link() const {
  if (m_destroyed) return nullptr;
  // The object itself counts as one observer, so the link lasts as long as either side.
  if (!m_link) m_link = new WeakLink{const_cast<Object*>(this), 1};
  return m_link;
}

void Object::detachObservers() {
  if (!m_link) return;
  m_link->object = nullptr;
  if (--m_link->observers == 0) delete m_link;
  m_link = nullptr;
}

void RefBase::free(Object* object) {
  object->m_owners = 1;  // whoever borrows it once more while it goes must not free it again
  object->markDestroyed();
  delete object;
}

void WeakBase::free(WeakLink* link) { delete link; }

}  // namespace engine
