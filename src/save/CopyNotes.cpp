/*
 * Keeps text notes in the provider storage "Saves", one for each key, and answers questions by
 * comparing a caller's text with a note. drawNextName() moves the names on: the caller's last name
 * becomes the replaced one and a fresh ID the one to send, which nextName() and isKnown() read
 * afterwards. Names, owner and order are saved at once, while the arrived and taken notes are
 * changed without a Save() here.
 */
#include "save/CopyNotes.h"

#include "engine/Guid.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "services/ServiceManager.h"
#include "services/UserDataValue.h"

namespace mirrowen {

static constexpr const char *replacedKey = "Replaced", *sentKey = "Installation", *takenKey = "Taken",
                            *ownerKey = "Owner", *orderKey = "Order", *arrivedKey = "Arrived";

CopyNotes::CopyNotes() : m_storage(Injection::Need<ServiceManager>().storage().GetStorage("Saves")) {}

bool CopyNotes::isKnown(const std::string& copy, const std::string& game) const {
  const std::string sent = m_storage.GetString(sentKey), replaced = m_storage.GetString(replacedKey);
  // With "A/" replaced and "B/" sent, copy "A/" passes with game "B/", and so does the reverse.
  return (copy == sent || copy == replaced) && (game == sent || game == replaced);
}

std::string CopyNotes::nextName() const { return m_storage.GetString(sentKey); }

void CopyNotes::drawNextName(const std::string& last, const std::string& origin) {
  m_storage.Set(replacedKey, last);
  // An empty origin still leaves the slash, as "ID/", so originOf() gives an empty text.
  m_storage.Set(sentKey, Guid::unique().toString() + '/' + origin);
  m_storage.Save();
}

std::string CopyNotes::idOf(const std::string& copy) { return copy.substr(0, copy.find('/')); }

// Without a slash, npos + 1 wraps to 0, so the whole name is its origin, just as idOf() takes it
// whole.
std::string CopyNotes::originOf(const std::string& copy) { return copy.substr(copy.find('/') + 1); }

bool CopyNotes::hasArrived(const std::string& state) const {
  return !state.empty() && state == m_storage.GetString(arrivedKey);
}

void CopyNotes::setArrived(const std::string& state) { m_storage.Set(arrivedKey, state); }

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
  // Orders are told apart by the time of their last update alone: one that is updated again counts
  // as not done.
  return toIsoText(order.LastUpdated) == m_storage.GetString(orderKey);
}

void CopyNotes::setDone(const UserDataValue& order) {
  m_storage.Set(orderKey, toIsoText(order.LastUpdated));
  m_storage.Save();
}

}  // namespace mirrowen
