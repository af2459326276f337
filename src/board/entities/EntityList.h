#pragma once

#include <algorithm>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

// Entities that something remembers, each once, in the order in which they were added. One that is destroyed
// drops out.
template <class E>
class EntityList {
 public:
  EntityList() = default;
  EntityList(const std::vector<E*>& entities) { AddRange(entities); }

  std::vector<E*> entities() const {
    std::vector<E*> entities;
    for (const Weak<E>& entity : m_entities) {
      if (entity) entities.push_back(entity.get());
    }
    return entities;
  }
  size_t count() const {
    return size_t(std::count_if(m_entities.begin(), m_entities.end(), [](const auto& e) { return bool(e); }));
  }
  bool Contains(const E& entity) const {
    return std::find(m_entities.begin(), m_entities.end(), &entity) != m_entities.end();
  }

  // False for an entity that it holds already.
  bool Add(E& entity) {
    if (Contains(entity)) return false;
    m_entities.push_back(&entity);
    return true;
  }
  void AddRange(const std::vector<E*>& entities) {
    for (E* entity : entities) Add(*entity);
  }
  bool Remove(const E& entity) { return std::erase(m_entities, &entity) > 0; }
  void Clear() { m_entities.clear(); }

 private:
  std::vector<Weak<E>> m_entities;
};

}  // namespace mirrowen
