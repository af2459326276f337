/*
 * Reads, writes and compares the identities of content rows. A guid match or an id match is
 * enough, and unknown parts never match each other, so two blank identities are not equal.
 */
#include "content/framework/CmsId.h"

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

CmsId::CmsId(const VeskIdentifiedItem& item) : m_Id(item.id()), m_Guid(item.guid()) {}

CmsId CmsId::parse(std::string_view text) {
  CmsId identity;
  if (text.find_first_not_of(" \t\r\n\v\f") == text.npos) return identity;
  const size_t bar = text.find('|');
  // Without a bar the text counts as an id only when it is no guid.
  if (bar == text.npos) {
    if (!Guid::parse(text, identity.m_Guid)) identity.m_Id = text;
    return identity;
  }
  identity.m_Id = text.substr(0, bar);
  text.remove_prefix(bar + 1);
  // Stops at a second bar: in "a|guid|b" the "b" is dropped.
  Guid::parse(text.substr(0, text.find('|')), identity.m_Guid);
  return identity;
}

std::string CmsId::ToString() const { return m_Id + "|" + m_Guid.toString(); }

bool CmsId::Equals(const CmsId& other) const {
  return Equals(other.m_Guid) || (!m_Id.empty() && m_Id == other.m_Id);
}

bool CmsId::Equals(const VeskIdentifiedItem& item) const {
  return Equals(item.guid()) || (!m_Id.empty() && m_Id == item.id());
}

// Takes a bare id or a bare guid; the text is not split at a bar as in parse.
bool CmsId::Equals(std::string_view text) const {
  if (!text.empty() && text == m_Id) return true;
  Guid guid;
  return Guid::parse(text, guid) && guid == m_Guid;
}

}  // namespace mirrowen
