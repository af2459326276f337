#pragma once

#include <vector>

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Holds the managers from one start of the meta game to the next, in the order in which they are initialised
// and end.
class ManagerController final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // One that is there already is not added again.
  void AddManager(const Ref<IManager>& manager);
  std::vector<Ref<IManager>> GetAllManagers() const { return m_allManagers; }
  // All who are a T, whatever else they are.
  template <class T>
  std::vector<T*> GetAllOfType() const {
    std::vector<T*> found;
    for (const Ref<IManager>& manager : m_allManagers) {
      if (T* wanted = dynamic_cast<T*>(manager.get())) found.push_back(wanted);
    }
    return found;
  }

  // First all stop listening, then all are destroyed.
  void Destroy();

 private:
  std::vector<Ref<IManager>> m_allManagers;
};

}  // namespace mirrowen
