/*
 * Gathers a wish for each object, where a later one replaces the earlier, and carries them out in
 * Apply, which passes over objects that are gone or already in the wanted state.
 */
#include "board/hud/SceneObjectActiveDictionary.h"

#include <algorithm>

namespace mirrowen {

void SceneObjectActiveDictionary::SetState(SceneObject* object, bool value) {
  if (!object) return;
  const auto known =
      std::ranges::find_if(m_states, [&](const auto& state) { return state.first.get() == object; });
  if (known != m_states.end()) {
    known->second = value;
  } else {
    m_states.emplace_back(object, value);
  }
}

void SceneObjectActiveDictionary::Apply() const {
  for (const auto& [object, value] : m_states) {
    if (object && object->activeSelf() != value) object->setActive(value);
  }
}

}  // namespace mirrowen
