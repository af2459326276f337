#pragma once

#include <memory>

#include "engine/entities/Entity.h"
#include "foundation/LockRefCounter.h"

namespace mirrowen {

struct LockedComponent {};

// An entity that others can hold back: while anybody locks it, it carries the flag Locked, and what waits for
// that, like its death or the end of a move, waits. Each owner counts once, and lets go by itself when it is
// an entity that is destroyed.
template <class... C>
class LockableEntityWith : public EntityWith<C...> {
 public:
  void Lock(Object& owner) {
    if (!m_lock) {
      m_lock = std::make_unique<LockRefCounter>();
      m_lock->onLostOwner.add(*this, [this](Entity&) { showLock(); });
    }
    m_lock->Retain(owner);
    showLock();
  }
  void Unlock(Object& owner) {
    if (!m_lock) return;
    m_lock->Release(owner);
    showLock();
  }
  void UnlockAll() {
    if (!m_lock) return;
    m_lock->ReleaseAll();
    showLock();
  }
  bool IsLockedBy(const Object& owner) const { return m_lock && m_lock->IsRetainedBy(owner); }
  int32_t lockCount() const { return m_lock ? m_lock->retainCount() : 0; }
  std::vector<Object*> lockOwners() const { return m_lock ? m_lock->owners() : std::vector<Object*>(); }

 private:
  void showLock() { this->template setFlag<LockedComponent>(lockCount() > 0); }

  std::unique_ptr<LockRefCounter> m_lock;
};

}  // namespace mirrowen
