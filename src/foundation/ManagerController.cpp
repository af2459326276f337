/*
 * Keeps each manager once and ends them in three passes over the whole list, so none is destroyed
 * before all have stopped listening and unsubscribed.
 */
#include "foundation/ManagerController.h"

#include "foundation/CollectionUtil.h"

namespace mirrowen {

void ManagerController::AddManager(const Ref<IManager>& manager) {
  if (!contains(m_allManagers, manager)) m_allManagers.push_back(manager);
}

void ManagerController::Destroy() {
  // Managers added during the passes land in the emptied member.
  const std::vector<Ref<IManager>> managers = std::move(m_allManagers);
  m_allManagers.clear();
  for (const Ref<IManager>& manager : managers) manager->stopListening();
  for (const Ref<IManager>& manager : managers) manager->UnsubscribeFromEvents();
  for (const Ref<IManager>& manager : managers) manager->Destroy();
}

}  // namespace mirrowen
