/*
 * Keeps a list of weak references to whoever holds the lock. For entities it also listens for
 * their destruction, so that they release it and onLostOwner is raised.
 */
#include "foundation/LockRefCounter.h"

#include "engine/entities/Entity.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

void LockRefCounter::Retain(Object& owner) {
  // Keeps a holder from being listed, and an entity from being listened to, twice.
  if (IsRetainedBy(owner)) return;
  std::erase_if(m_owners, [](const Weak<Object>& holder) { return !holder; });
  m_owners.push_back(&owner);
  if (auto* entity = dynamic_cast<Entity*>(&owner)) {
    entity->onDestroyed.add(*this, [this](Entity& destroyed) {
      if (!IsRetainedBy(destroyed)) return;
      Release(destroyed);
      onLostOwner.raise(destroyed);
    });
  }
}

void LockRefCounter::Release(Object& owner) {
  if (std::erase(m_owners, &owner) == 0) return;
  if (auto* entity = dynamic_cast<Entity*>(&owner)) entity->onDestroyed.remove(*this);
}

void LockRefCounter::ReleaseAll() {
  // A copy, since Release() erases from m_owners.
  for (const Weak<Object>& owner : std::vector(m_owners)) {
    if (owner) Release(*owner);
  }
  m_owners.clear();
}

bool LockRefCounter::IsRetainedBy(const Object& owner) const { return contains(m_owners, &owner); }

std::vector<Object*> LockRefCounter::owners() const {
  std::vector<Object*> holders;
  for (const Weak<Object>& owner : m_owners) {
    // Holders that have ceased to be are passed over, so retainCount() leaves them out too.
    if (owner) holders.push_back(owner.get());
  }
  return holders;
}

}  // namespace mirrowen
