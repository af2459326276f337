#include "save/CopyNotes.h"

#include "engine/Guid.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "services/ServiceManager.h"
#include "services/UserDataValue.h"

namespace mirrowen {

static constexpr const char *replacedKey = "Replaced", *sentKey = "Installation", *takenKey = "Taken",
                            *ownerKey = "Owner", *orderKey = "Order";

CopyNotes::CopyNotes() : m_storage(Injection::Need<ServiceManager>().storage().GetStorage("Saves")) {}

bool CopyNotes::isKnown(const std::string& copy, const std::string& game) const {
  const std::string sent = m_storage.GetString(sentKey), replaced = m_storage.GetString(replacedKey);
  return (copy == sent || copy == replaced) && (game == sent || game == replaced);
}

std::string CopyNotes::nextName() const { return m_storage.GetString(sentKey); }

void CopyNotes::drawNextName(const std::string& last) {
  m_storage.Set(replacedKey, last);
  m_storage.Set(sentKey, Guid::unique().toString());
  m_storage.Save();
}

bool CopyNotes::isTaken(const std::string& copy) const {
  return !copy.empty() && copy == m_storage.GetString(takenKey);
}

void CopyNotes::setTaken(const std::string& copy) { m_storage.Set(takenKey, copy); }

void CopyNotes::forgetTaken() { m_storage.Remove(takenKey); }

std::string CopyNotes::owner() const { return m_storage.GetString(ownerKey); }

void CopyNotes::setOwner(const std::string& account) {
  m_storage.Set(ownerKey, account);
  m_storage.Save();
}

bool CopyNotes::isDone(const UserDataValue& order) const {
  return toIsoText(order.LastUpdated) == m_storage.GetString(orderKey);
}

void CopyNotes::setDone(const UserDataValue& order) {
  m_storage.Set(orderKey, toIsoText(order.LastUpdated));
  m_storage.Save();
}

}  // namespace mirrowen
