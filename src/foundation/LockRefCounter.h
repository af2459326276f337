#pragma once

#include <string>
#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// A lock that is shut for as long as anybody holds it. Each holder counts once. Entities let go of it by
// themselves when they are destroyed, and so does whatever else ceases to be.
class LockRefCounter : public Object {
 public:
  // Raised with an entity that was destroyed while it held the lock, after it has let go.
  Event<Entity&> onLostOwner;

  void Retain(Object& owner);
  void Release(Object& owner);
  void ReleaseAll();
  bool IsRetainedBy(const Object& owner) const;
  int32_t retainCount() const { return int32_t(owners().size()); }
  std::vector<Object*> owners() const;

 private:
  std::vector<Weak<Object>> m_owners;
};

// Holds locks for code that is no entity. The name tells, in a debugger, who forgot to let go.
struct LockObject final : Object {
  explicit LockObject(std::string name) : name(std::move(name)) {}
  const std::string name;
};

}  // namespace mirrowen
