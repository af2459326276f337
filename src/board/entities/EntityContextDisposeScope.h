#pragma once

namespace mirrowen {

// While one stands on the stack, a whole board goes: who ties the end of one entity to that of another leaves
// that alone, since all of them end.
class EntityContextDisposeScope {
 public:
  EntityContextDisposeScope() { ++s_open; }
  ~EntityContextDisposeScope() { --s_open; }
  EntityContextDisposeScope(const EntityContextDisposeScope&) = delete;

  static bool InScope() { return s_open > 0; }

 private:
  static inline int s_open = 0;
};

}  // namespace mirrowen
