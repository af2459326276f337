#pragma once

#include <utility>
#include <vector>

#include "engine/SceneObject.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Which objects are to be on and which off, decided step by step and done at once: an object that is off for
// one step only is never switched, and what plays on it goes on.
class SceneObjectActiveDictionary {
 public:
  // The last word on an object holds. None is no object.
  void SetState(SceneObject* object, bool value);
  void Apply() const;

 private:
  std::vector<std::pair<Weak<SceneObject>, bool>> m_states;
};

}  // namespace mirrowen
